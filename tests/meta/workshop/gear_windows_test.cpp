/*
 * Plays the windows for upgrading, fusing, recycling and swapping gear and runes, and checks the
 * inventory behind them. Each test gives the player exact items and currencies, opens a popup or
 * screen, taps through it with a script and compares what was taken and given. Levels belong to
 * the equipment slot while rarity and stars belong to the item, and many of the expectations rest
 * on that split.
 */
#include "config/core/config_utils.h"
#include "config/equipment/equipment_recycle_table.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/equipment/passive_preset_table.h"
#include "domain/messages/item_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/equipment/popup_equipment_info.h"
#include "meta/equipment/rune_sockets.h"
#include "platform/assets/instantiate.h"
#include "platform/playtest/showing.h"
#include "platform/ui/inspect.h"
#include "support/add_template.h"
#include "support/app_test.h"
#include "support/own_gear.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using enum ItemRarity;

// Empties the inventory after the boot, so the items a test adds are the only ones and scripts can
// pick them by their place in the list.
class GearWindowsTest : public AppTest {
 protected:
  GearWindowsTest() {
    BootToMenu();
    OpenEveryFeature();
    Gear().Items.clear();
    Player().AccountRoamingData->level = 30;
  }

  static InventoryRoammingData& Gear() { return *Player().InventoryRoammingData; }
  static RuneInventoryRoammingData& Runes() { return *Player().RuneInventoryRoammingData; }

  /// The attack that the toast shows, and its gain.
  static std::pair<int, int> ShownPower() {
    // at(0) throws when no toast is showing, so callers wait for it first. The attack comes before
    // the gain in the text, and reading a number accepts a plus sign in front of it.
    std::istringstream text(UiInspect::TextOf(*Showing::Find("ToastPowerChange").at(0)));
    std::pair<int, int> shown;
    text >> shown.first >> shown.second;
    return shown;
  }

  Ref<PopupEquipmentInfo> OpenInfo(const std::shared_ptr<ItemState>& item) {
    OpenPopup("PopupEquipmentInfo_V2", {item});
    return ScreenNavigator::GetPopupLast().As<PopupEquipmentInfo>();
  }
};

TEST_F(GearWindowsTest, ASlotsLevelIsPaidWithOwnShardsFirstAndServesEveryWeapon) {
  const auto blade = Own(40000, Common);
  PlayerDataInventoryExtension::DoEquip(*blade);
  Gear().GetSlotUserData(EquipmentType::Weapon).value = 7;
  // Index 7 is the step from level 7 to 8. Coins are given with 110 to spare. The weapon's own
  // shards are 2 short, so 2 of the 10 general ones, id -1, must fill the gap and leave 8.
  const EquipmentLevelUpItem& price = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>()->levelUpItems.at(7);
  SetHeld(ItemType::Coin, price.gold + 110);
  SetHeld(ItemType::EquipmentShard, price.shard - 2, 0);
  SetHeld(ItemType::EquipmentShard, 10, -1);
  OpenInfo(blade);
  Play("tap ButtonUpgrade \n wait 1");
  EXPECT_EQ(Held(ItemType::Coin), 110);
  EXPECT_EQ(Held(ItemType::EquipmentShard, 0), 0);
  EXPECT_EQ(Held(ItemType::EquipmentShard, -1), 8);
  // This second weapon was never upgraded or worn; it reads 8 because the level is the slot's.
  EXPECT_EQ(Utils::GetItemLevelSlot(*Own(40003, Rare)), 8);
  Play("restart \n wait-for MainMenu");
  EXPECT_EQ(Utils::GetLevelSlot(EquipmentType::Weapon), 8);
}

TEST_F(GearWindowsTest, AQuickUpgradeStopsAtWhatCanBePaidAndAtTheTop) {
  const auto blade = Own(40000, Common);
  PlayerDataInventoryExtension::DoEquip(*blade);
  // Coins are plentiful and shards are scarce, so the 11 shards are what stops the upgrade. The
  // level must rise, but stay below 12.
  SetHeld(ItemType::Coin, 100'000'000);
  SetHeld(ItemType::EquipmentShard, 11, 0);
  OpenInfo(blade);
  Play("tap QuickUpgrade \n wait-for toast_message \n wait 1");
  const int reached = Utils::GetLevelSlot(EquipmentType::Weapon);
  EXPECT_GT(reached, 1);
  EXPECT_LT(reached, 12);
  SetHeld(ItemType::EquipmentShard, 10'000'000, 0);
  Play("back \n wait 1");
  OpenInfo(blade);
  // Where it was, whoever taps on must not take off what he has upgraded.
  Play("hammer QuickUpgrade 6 \n wait 1 \n expect Level Lv.120 \n wait-gone ButtonUpgrade \n wait-gone QuickUpgrade");
  // The window shows one more than the slot's level, so 119 here goes with Lv.120 above.
  EXPECT_EQ(Utils::GetLevelSlot(EquipmentType::Weapon), 119);

  const Ref<PopupEquipmentInfo> popup = ScreenNavigator::GetPopupLast().As<PopupEquipmentInfo>();
  // Calls the popup's method directly, with the slot already at its top. The same item object
  // rises from Common to Uncommon.
  popup->FuseEquipment();
  EXPECT_EQ(blade->rarity, Uncommon);
}

TEST_F(GearWindowsTest, AnItemTellsItsPassiveAtEachRarity) {
  OpenInfo(Own(40005, Legendary));
  // The popup of a single Legendary item must list the passive's text with the bonus of every
  // configured rarity, not only its own.
  for (const auto& at : ConfigUtils::GetDatabase<PassivePresetScriptableObject>()->Get(40005)->config) {
    playtest->Expect("PopupEquipmentInfo_V2",
                     fmt::format("passive/passive_40005_desc {}", at.GetValue("damage_bonus")));
  }
}

TEST_F(GearWindowsTest, WhatIsBetterGoesByTheFirstLevel) {
  PlayerDataInventoryExtension::DoEquip(*Own(40003, Epic));
  const auto blade = Own(40000, Epic, 1);  // It starts higher, but gains less with each level.
  // At slot level 30 the worn weapon's larger gain per level would count in its favour. The badge
  // must appear all the same, which shows that the slot's level is left out of the comparison.
  Gear().UpgradeSlot(EquipmentType::Weapon, 30);
  OpenInfo(blade);
  Play("wait-for Switch/Badge");
}

TEST_F(GearWindowsTest, AChangeOfPowerAddsUp) {
  const auto blade = Own(40000, Epic);
  PlayerDataInventoryExtension::DoEquip(*blade);
  Player().MasteryRoamingData->GetMasteryItemUserData(MasteryType::WeaponATK).Level = 3;
  // Lets the toast for the equipping and the mastery come and go first, so that the loop only sees
  // the changes from its own upgrades.
  Bus::Publish(CheckNotiChangePower{});
  Play("wait 1 \n wait-gone ToastPowerChange");
  for (int level = 1; level <= 4; ++level) {  // Fractions of attack come and go on the way.
    Gear().UpgradeSlot(EquipmentType::Weapon, level);
    Bus::Publish(CheckNotiChangePower{});
    Play("wait-for ToastPowerChange");
    // The toast starts with the old attack and its gain, then counts up: 100 with a gain of 5 must
    // end as 105 with 5. Both are shown as whole numbers, so rounding each by itself could leave
    // the sum off by one.
    const auto [attack, gain] = ShownPower();
    Play("wait 1");
    EXPECT_EQ(ShownPower(), std::pair(attack + gain, gain));
    Play("wait-gone ToastPowerChange");
  }
}

TEST_F(GearWindowsTest, AStarredWeaponTakesTwoKits) {
  const auto spear = Own(40004, Epic, 1);
  // One stack of two kits. The same entry is tapped twice, because each tap lays one kit into the
  // fusion.
  Gear().AddEquipmentKit(std::make_shared<EquipmentKitItem>(0, 2, ItemType::Kit, static_cast<int>(Epic)));
  OpenScreen("ScreenFuse");
  Play("tap Inventory/UIBaseEquipment \n wait 0.3 \n tap Inventory/UIBaseEquipmentKit \n wait 0.3");
  Play("tap Inventory/UIBaseEquipmentKit \n wait 0.3");
  Play("tap ButtonFuse \n wait-for PopupUpgradeEquipmentComplete \n wait 1 \n tap \"Button (Tap to close)\" \n wait 2");
  EXPECT_EQ(std::pair(spear->rarity, spear->star), std::pair(Epic, 2));
  // Either form of "used up" is accepted: the stack removed, or left behind with a quantity of 0.
  EXPECT_TRUE(Gear().EquipmentKit.empty() || Gear().EquipmentKit[0]->Quantity == 0);
}

TEST_F(GearWindowsTest, AMythicWeaponEatsItsLegendaryCopyAndNotTheOtherWayRound) {
  const auto mythic = Own(40003, Mythic);
  Own(40003, Legendary);
  OpenScreen("ScreenFuse");
  // The first tap chooses the weapon that rises and the second its material. The Mythic one must
  // remain as the same object, now Divine, and the Legendary copy must be gone.
  Play("tap Inventory/UIBaseEquipment \n wait 0.3 \n tap Inventory/UIBaseEquipment#2 \n wait 0.3 \n tap ButtonFuse");
  Play("wait-for PopupUpgradeEquipmentComplete \n wait 1");
  EXPECT_EQ(Gear().Items, std::vector{mythic});
  EXPECT_EQ(mythic->rarity, Divine);
}

TEST_F(GearWindowsTest, RecyclingTakesTheStarsAndGivesKits) {
  const auto spear = Own(40004, Legendary, 2);
  PlayerDataInventoryExtension::DoEquip(*spear);
  Own(40003, Rare);
  SetHeld(ItemType::Gem, 50);
  OpenScreen("ScreenRecycle");
  // Recycling costs 20 of the 50 gems and also works on a worn item, which it takes off. The
  // rarity stays Legendary, only the two stars are lost, and the kits returned follow the rule for
  // Legendary with 2 stars.
  Play("tap Inventory/Slot1 \n wait 0.3 \n tap ButtonRecycle \n wait 2");
  EXPECT_EQ(Held(ItemType::Gem), 30);
  EXPECT_FALSE(spear->IsEquiped());
  EXPECT_EQ(std::pair(spear->rarity, spear->star), std::pair(Legendary, 0));
  int64_t kits = 0;
  EXPECT_TRUE(Gear().HasEquipmentKit(KitCategory::Weapon, Legendary, kits));
  EXPECT_EQ(kits, ConfigUtils::GetDatabase<EquipmentRecycleRuleScriptableObject>()->GetRule(Legendary, 2)->quantity);
}

TEST_F(GearWindowsTest, AFifthHexagonTakesTheSocketThatThePlayerChooses) {
  std::vector<std::shared_ptr<RuneState>> runes;
  for (const RuneData& rune : ConfigUtils::GetDatabase<RunesScriptableObject>()->RuneData) {
    // Collects five different hexagon runes and wears the first four, which fill sockets 0 to 3 in
    // that order. The table must hold at least five, since runes[4] is used below.
    if (rune.RuneType != ERune::Hexagon || runes.size() == 5) continue;
    runes.push_back(OwnRune(rune.RuneId, Rare));
    if (runes.size() < 5) PlayerDataInventoryExtension::DoEquipRune(*runes.back());
  }
  OpenScreen("ScreenInventory");
  Play(
      "tap RuneTab \n wait 1 \n tap Inventory/UIBaseRune \n wait 1 \n wait-for PopupRuneInfor \n wait 1 \n tap Switch "
      "\n wait 1");
  // With no socket free, Switch asks which one to give up. Socket 2 holds runes[2], so that rune
  // must come off and the fifth take its place.
  Play("tap Holders/Hexagon/2 \n wait 1");
  EXPECT_EQ(Runes().GetRuneEquipped(ERune::Hexagon, 2), runes[4]);
  EXPECT_FALSE(runes[2]->IsEquipped());

  // A copy of a rune that is worn takes its place without a question.
  const auto copy = OwnRune(runes[0]->DbKey, Rare);
  // The copy is raised to Epic, so it differs from the worn Rare rune in rarity alone. It must go
  // to socket 0, where runes[0] sits, without a socket being tapped.
  copy->SetData(Epic, 0);
  OpenPopup("PopupRuneInfor", {copy});
  Play("tap Switch \n wait 1");
  EXPECT_EQ(Runes().GetRuneEquipped(ERune::Hexagon, 0), copy);
}

TEST_F(GearWindowsTest, AnItemToChooseIsHandedToItsView) {
  AddTemplate("Choice", R"({"RuneEquipChangeSlotItem": {"baseItem": "Item"}, "children": {"Item": "UIBaseItem"}})");
  const auto choice = Instantiate<RuneEquipChangeSlotItem>("Choice");
  const auto rune = OwnRune(7, Rare);
  // Only the child has a view for items, so its Data() shows whether the rune was passed on.
  choice->SetData(rune, {});
  EXPECT_EQ(choice->GetComponentInChildren<UIBaseItem>()->Data(), rune);
}

}  // namespace
