/*
 * Checks the inventory screen and the sorters behind it against the player's records. The fixture
 * boots to the menu, unlocks the features that the page needs and then publishes a refresh. A test
 * adds gear with `Own`, opens the page with `Open` and reads the grid back with `Listed`, so that
 * it compares what was put into the records with what is shown. The sorter test works on loose
 * items and opens no page.
 */
#include "config/enums/feature.h"
#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/equipment/item_sorters.h"
#include "meta/equipment/ui_inventory.h"
#include "platform/core/bus.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using enum ItemRarity;

constexpr int kSword = 40000;
constexpr int kKatana = 40003;
constexpr int kArmor = 41007;
constexpr int kGlove = 42011;
constexpr int kShoe = 45000;

// Makes an item outside the player's inventory, so that a sorter can be given an exact mix of
// rarities and stars.
std::shared_ptr<ItemState> Gear(int key, ItemRarity rarity, int star = 0) {
  const auto item = std::make_shared<ItemState>(key, -1, 1);
  item->rarity = rarity;
  item->star = star;
  return item;
}

class InventoryTest : public AppTest {
 protected:
  InventoryTest() {
    BootToMenu();
    for (const EFeature feature : {EFeature::Upgrade, EFeature::Equipment, EFeature::Hero})
      Player().FeatureUnlockRoamingData->UnlockFeature(feature);
    Bus::Publish(OnRefreshMainMenu{});
  }

  // `AddItem` takes only the key, so the rarity is set on the item it returns. `AddItemCache` has
  // to come after that, because it is given the item by its final rarity.
  static std::shared_ptr<ItemState> Own(int key, ItemRarity rarity = Common) {
    const auto item = Player().InventoryRoammingData->AddItem(key);
    item->rarity = rarity;
    Player().InventoryRoammingData->AddItemCache(*item);
    return item;
  }
  void Open() { Play("tap UpgradeTab \n wait-for ScreenInventory \n wait 1"); }
  /// What the grid shows, without its empty slots.
  static std::vector<int> Listed() {
    std::vector<int> keys;
    // Reads the last screen row by row and slot by slot, so the order of the keys is the order on
    // the page and can be compared as such.
    for (const auto& row : ScreenNavigator::GetScreenLast()->GetComponentsInChildren<UIInventoryItem>()) {
      for (const auto& slot : row->Slots()) {
        if (slot->Data()) keys.push_back(slot->Data()->DbKey);
      }
    }
    return keys;
  }
};

TEST_F(InventoryTest, GearIsListedBestFirst) {
  SortEquipment sorter;
  // Rarity counts before stars: the Legendary shoe without a star beats the Epic katana with two.
  // The armor and the sword tie at Epic with one star, and the armor is added first although the
  // sword must end up ahead of it.
  sorter.AddEquipment({Gear(kArmor, Epic, 1), Gear(kSword, Epic, 1), Gear(kKatana, Epic, 2), Gear(kShoe, Legendary)});
  sorter.AddEquipment(Gear(kSword, Ascended));
  SortEquipmentType byRarity(EquipmentType::Weapon);
  for (const auto& item : sorter.GetItem()) byRarity.DoAdd(item);
  // Adding does not sort: the first item added is still in front until `DoSort` runs.
  EXPECT_EQ(sorter.GetItem().front()->DbKey, kArmor);
  sorter.DoSort();
  byRarity.DoSort();
  std::vector<int> keys;
  for (const auto& item : sorter.GetItem()) keys.push_back(item->DbKey);
  EXPECT_EQ(keys, (std::vector{kSword, kShoe, kKatana, kSword, kArmor}));
  EXPECT_EQ(sorter.GetItem(), byRarity.GetItem());

  SortRune runes;
  // The rune with a star is added last, so it can only come to the front by sorting.
  for (const auto& [id, star] : {std::pair(5, 0), {1, 0}, {14, 1}}) {
    const auto rune = std::make_shared<RuneState>(id, -1, 1);
    rune->star = star;
    runes.AddRune(rune);
  }
  runes.DoSort();
  EXPECT_EQ(runes.GetItem().front()->DbKey, 14);
}

TEST_F(InventoryTest, TheGridHoldsWhatIsNotWornAndItsFilterKeepsOneKind) {
  PlayerDataInventoryExtension::DoEquip(*Own(kKatana, Epic));
  Own(kGlove);
  Own(kArmor, Rare);
  Open();
  // The test never adds the sword. It was worn from the start, and came into the grid when the
  // katana took its place.
  EXPECT_EQ(Listed(), (std::vector{kArmor, kSword, kGlove}));
  Play("tap Filters/Glove \n wait 0.5");
  EXPECT_EQ(Listed(), (std::vector{kGlove}));
  Play("back \n wait-gone ScreenInventory");
  Open();
  // The filter does not outlive the page: opened again, it lists all three items.
  EXPECT_EQ(Listed().size(), 3u);
}

TEST_F(InventoryTest, AfterAVisitToTheShopThePageIsUpToDateAndAtItsFirstTab) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Shop);
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::HeroStarUp);
  Open();
  EXPECT_EQ(Listed(), std::vector<int>());
  Play("tap Plus \n wait-for ScreenShop \n wait 0.5");
  // The armor arrives while the shop covers the inventory, so the page has to catch up when it is
  // shown again.
  Own(kArmor);
  Play("back \n wait-gone ScreenShop");
  EXPECT_EQ(Listed(), (std::vector{kArmor}));
  // Leaves for the shop from the second tab of the hero page. Coming back must show `LevelPage`,
  // not the tab that was left.
  Play("tap HeroTab \n wait 0.5 \n tap StarTab \n wait 0.5 \n tap Plus \n wait-for ScreenShop \n wait 0.5");
  Play("back \n wait-gone ScreenShop \n expect LevelPage");
}

TEST_F(InventoryTest, WhatTheFirstPageShowedCountsAsSeen) {
  Own(kArmor, Rare);
  // Asks by key and rarity together, so the armor has to be registered as Rare to be found.
  const auto isNew = [] { return Player().InventoryCacheNewRoammingData->HasEquipmentNew(kArmor, Rare); };
  ASSERT_TRUE(isNew());
  Open();
  // Neither of these tabs opens a page here, each answers with a toast. The armor counts as seen
  // from the first page alone.
  Play("tap RuneTab \n wait 0.2 \n expect toast_message \n tap PetTab \n wait 0.2");
  Play("expect toast_message common/comming_soon \n back \n wait-gone ScreenInventory");
  EXPECT_FALSE(isNew());
}

TEST_F(InventoryTest, RefundsForOldLevelsArriveOnceHoweverLateThePlayerLooks) {
  const int64_t before = Held(ItemType::Coin);
  Own(kKatana)->level = 3;
  Own(kKatana)->level = 5;
  // With the flag cleared, the conversion runs over the two levelled katanas. The restart that
  // follows proves that a refund still owed survives in the save.
  Player().InventoryRoammingData->IsConvert = false;
  Root().ConvertEquipment();
  Play("restart \n wait-for MainMenu \n wait-gone TapToPlay");
  EXPECT_EQ(Held(ItemType::Coin), before);
  OpenScreen("ScreenInventory");
  Play("wait-for PopupRewardItem");
  const int64_t after = Held(ItemType::Coin);
  EXPECT_GT(after, before);
  // A second restart and visit must leave the coins as they are, or the refund would be paid on
  // every visit.
  Play("restart \n wait-for MainMenu \n wait-gone TapToPlay");
  OpenScreen("ScreenInventory");
  EXPECT_EQ(Held(ItemType::Coin), after);
}

}  // namespace
