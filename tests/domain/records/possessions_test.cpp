/*
 * Checks what the player owns: currencies, equipment, kits, runes, heroes, artifacts, picks and
 * gacha counters. The tests change records directly or through their methods, often relaunch to
 * read them back from disk, and then check that keys, slots and counts still agree. Items are tied
 * to slots by their unique key, so much of the code depends on keys staying distinct across
 * restarts, removals and repairs.
 */
#include <set>

#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/heroes/hero_collection.h"
#include "config/tables/random_item_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/item_select_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"
#include "foundation/datalab/data_lab.h"
#include "support/player_test.h"

namespace {

constexpr int kSword = 40000;
constexpr int kKatana = 40003;
constexpr int kArmor = 41007;

class PossessionsTest : public PlayerTest {
 protected:
  static InventoryRoammingData& Inventory() { return *Player().InventoryRoammingData; }
  // Being worn is recorded twice: the item holds its slot index and the slot holds the item's key.
  // Both are set here, as setting one alone would leave the two at odds.
  static void Equip(ItemState& item, int slot) {
    Inventory().GetItemEquiped(item.slotIndex = slot).value = item.uniqueKey;
  }
};

TEST_F(PossessionsTest, CurrencyChangesAreAnnouncedAndCounted) {
  CurrencyRoammingData& wallet = *Player().CurrencyRoammingData;
  std::vector<std::string> heard;
  Bus::Subscribe<ChangeCurrency>(
      [&](const auto& change) { heard.push_back(fmt::format("total {}", change.quantity)); });
  Bus::Subscribe<QuestChangeCurrency>(
      [&](const auto& change) { heard.push_back(fmt::format("quest {}", change.quantity)); });
  Bus::Subscribe<ChangeStamina>(
      [&](const auto& change) { heard.push_back(fmt::format("energy {}", change.quantity)); });

  // Goes past the 32-bit range, so a narrower type anywhere on the way would spoil the totals.
  wallet.AddCurrency(ItemType::Coin, 5'000'000'000);
  wallet.SetCurrency(ItemType::Coin, 5'000'000'470);
  wallet.SetEnergy(25);
  // Only the loss of 30 reaches the quests. Energy is announced as a difference, from 30 down to
  // 25.
  EXPECT_EQ(heard, (std::vector<std::string>{"total 5000000500", "total 5000000470", "quest -30", "energy -5"}));
  EXPECT_EQ(Saved(Player().AnalyticsRoamingData).At("ResourceStatistics"),
            Json::Parse(R"([{"itemType": 1, "id": 0, "spent": 30, "earn": 5000000500}])"));

  // Energy cannot be set as a currency: the call leaves it at 25.
  wallet.SetCurrency(ItemType::Energy, 99);
  EXPECT_EQ(wallet.GetQuantityCurrency(ItemType::Energy), 25);
  wallet.GetCurrency(ItemType::Gem).value = -7;
  // Reading a negative amount gives 0 and also repairs the stored value, as the next line shows.
  EXPECT_EQ(wallet.GetQuantityCurrency(ItemType::Gem), 0);
  EXPECT_EQ(wallet.GetCurrency(ItemType::Gem).value, 0);
}

TEST_F(PossessionsTest, ItemsThatADamagedSaveCannotTellApartGetNewKeys) {
  const auto sword = Inventory().AddItem(kSword), armor = Inventory().AddItem(kArmor);
  Equip(*sword, 0);
  armor->uniqueKey = sword->uniqueKey;
  Inventory().AddItem(kKatana)->uniqueKey = -7;
  // With the counter back at 0, new keys must be worked out from the items themselves, or they
  // would collide with those in use.
  Inventory().uniqueKeyMax = 0;
  Player().SaveAll();
  Relaunch();
  Inventory().AddItem(kKatana);

  // The sword comes first and keeps key 1, so the slot still points at it and not at the armor
  // that shared its key.
  EXPECT_EQ(Inventory().GetItem(EquipmentType::Weapon)->DbKey, kSword);
  std::set<int> keys;
  for (const auto& item : Inventory().Items) keys.insert(item->uniqueKey);
  // Four items and four different keys: the duplicate and the negative one were replaced, and the
  // katana added last got a free one.
  EXPECT_EQ(keys, (std::set{1, 2, 3, 4}));
}

TEST_F(PossessionsTest, UnknownEquipmentWaitsForAVersionThatKnowsIt) {
  Inventory().AddItem(kSword)->DbKey = 987654;
  Inventory().AddItem(kSword)->rarity = static_cast<ItemRarity>(99);
  Inventory().AddItem(kArmor);
  Player().SaveAll();
  Relaunch();
  // An unknown DbKey or an unknown rarity is enough to be set aside. Such items are not counted,
  // but they are saved along with the rest.
  Inventory().SetUnknownAside();
  EXPECT_EQ(Inventory().CountItems(), 1);
  Player().SaveAll();
  Relaunch();

  // Rewrites the waiting items in place as known ones with their old keys, so that the next call
  // has to bring them back.
  for (const auto& item : Inventory().UnknownItems) *item = ItemState(kKatana, 0, 1, item->uniqueKey);
  Inventory().SetUnknownAside();
  EXPECT_EQ(Inventory().CountItems(), 3);
  EXPECT_TRUE(Inventory().GetItem(1));
}

TEST_F(PossessionsTest, EquipmentIsFoundAgainAfterARestartAndKeysAreNotReused) {
  Equip(*Inventory().AddItem(kSword), 0);
  Equip(*Inventory().AddItem(kArmor), 1);
  Player().InventoryCacheNewRoammingData->TriggerEquipmentNew(kSword, ItemRarity::Common);
  Player().SaveAll();
  Relaunch();

  EXPECT_EQ(Inventory().GetEquipmentEquiped().size(), 2u);
  EXPECT_EQ(Inventory().GetItem(2)->DbKey, kArmor);
  EXPECT_TRUE(Inventory().HasNewItem());
  Inventory().RemoveItem(2);
  // The armor was the only new item left, since the sword had been marked through the cache
  // record. Removing it also empties its slot.
  EXPECT_FALSE(Inventory().HasNewItem());
  EXPECT_EQ(Inventory().GetEquipmentEquiped(), std::vector{Inventory().GetItem(EquipmentType::Weapon)});
  EXPECT_FALSE(Inventory().HasEquippableItem());
  // Key 2 was freed by the removal but is not given out again.
  EXPECT_EQ(Inventory().AddItem(kArmor)->uniqueKey, 3);
  EXPECT_TRUE(Inventory().HasEquippableItem());
}

TEST_F(PossessionsTest, FusingTakesThreeOfAKindOrTwoOfTheHighest) {
  for (const ItemRarity rarity : {ItemRarity::Epic, ItemRarity::Epic, ItemRarity::Mythic, ItemRarity::Mythic}) {
    Inventory().AddItem(kSword)->rarity = rarity;
  }
  Inventory().CheckAndInitCache();
  // Two Epic swords are one short of three, while the two Mythic ones suffice by themselves.
  // Removing key 4 leaves a single Mythic and no fuse.
  EXPECT_FALSE(Inventory().HasFuse(kSword, ItemRarity::Epic));
  EXPECT_TRUE(Inventory().HasFuse());
  Inventory().RemoveItem(4);
  EXPECT_FALSE(Inventory().HasFuse());
  EXPECT_EQ(Inventory().CountEquipment(kSword), 3);
}

TEST_F(PossessionsTest, KitsStackByCategoryAndRarity) {
  const auto kit = [](int quantity) { return std::make_shared<EquipmentKitItem>(0, quantity, ItemType::Kit, 3); };
  Inventory().AddEquipmentKit(kit(3));
  // The return value describes what was added, 2, and not the stack of 5 it went into.
  EXPECT_EQ(Inventory().AddEquipmentKit(kit(2))->Quantity, 2);
  // Pushed in past AddEquipmentKit to make a second stack of the same kind, which FixData must
  // merge: 3 + 2 + 4 = 9.
  Inventory().EquipmentKit.push_back(kit(4));
  Inventory().FixData();

  int64_t held = 0;
  EXPECT_TRUE(Inventory().HasEquipmentKit(KitCategory::Weapon, ItemRarity::Epic, held));
  EXPECT_EQ(held, 9);
  Inventory().RemoveItemKit(*kit(9));
  // A stack that reaches zero is removed, not kept as an empty entry.
  EXPECT_TRUE(Inventory().EquipmentKit.empty());
}

TEST_F(PossessionsTest, AnOldSaveMovesItsLevelsToTheSlotsAndIsRefundedTheRest) {
  const auto best = Inventory().AddItem(kSword), spare = Inventory().AddItem(kSword),
             armor = Inventory().AddItem(kArmor);
  best->level = 12;
  spare->level = 2;
  spare->rarity = ItemRarity::Divine;
  Equip(*best, 0);
  Equip(*armor, 1);

  const ItemList refund = Inventory().Convert().value();
  const auto& steps = Table<EquipmentUpgradeConfig>().levelUpItemsOld;
  ASSERT_EQ(refund.size(), 2u);
  // The spare had two levels, so the first two steps of the old table are paid back. The worn
  // sword's 12 levels are not refunded, because they move to the weapon slot.
  EXPECT_EQ(refund[0]->Quantity, steps[0].gold + steps[1].gold);
  EXPECT_EQ(Inventory().GetSlotUserData(EquipmentType::Weapon).value, 12);
  EXPECT_EQ(spare->rarity, ItemRarity::Mythic);
  EXPECT_FALSE(best->IsEquiped());
  EXPECT_EQ(Inventory().GetEquipmentEquiped(), std::vector{armor});
  EXPECT_EQ(armor->slotIndex, 1);
  // A second conversion finds nothing to do, so nothing is refunded twice.
  EXPECT_FALSE(Inventory().Convert());
}

TEST_F(PossessionsTest, RetiredEquipmentIsSwappedForOtherOfItsTier) {
  for (const ItemTier tier : {ItemTier::S, ItemTier::Basic}) {
    const auto item = Inventory().AddItem(kKatana);
    Equip(*item, 0);
    // This edits the preset, not just this item, so the katana is still retired in the second
    // round, where only its tier changes.
    item->Config()->isActive = 0;
    item->Config()->tier = tier;

    Inventory().FixData();
    EXPECT_EQ(item->Config()->tier, tier);
    EXPECT_FALSE(item->IsEquiped() || Inventory().IsEquipedSlot(EquipmentType::Weapon));
    // The item stays in the list under a new DbKey, and FixData has already saved it that way.
    EXPECT_EQ(Saved(Player().InventoryRoammingData).At("Items").Items().back().At("DbKey"), item->DbKey);
  }
}

TEST_F(PossessionsTest, ARuneIsWornOnceAndARemovedOneFreesItsSlot) {
  UseTable<RunesScriptableObject>(
      R"({"RuneData": [{"RuneId": 7, "RuneType": "Circle"}, {"RuneId": 8, "RuneType": "Circle"}]})");
  RuneInventoryRoammingData& runes = *Player().RuneInventoryRoammingData;
  const auto wear = [&](const auto& rune) {
    rune->slotIndex = runes.GetEmptySlot(ERune::Circle);
    runes.GetItemEquiped(ERune::Circle, rune->slotIndex)->value = rune->uniqueKey;
  };

  wear(runes.AddItem(7));
  runes.AddItem(7);
  // A slot is still free, but the only unworn rune has the same id as the worn one, and an id is
  // worn once.
  EXPECT_FALSE(runes.HasEquippableItem());
  const auto other = runes.AddItem(8);
  EXPECT_TRUE(runes.HasEquippableItem());
  wear(other);
  EXPECT_TRUE(runes.IsFull(ERune::Circle));
  EXPECT_EQ(runes.GetItem(ERune::Circle)->uniqueKey, 1);

  runes.RemoveItem(other->uniqueKey);
  EXPECT_FALSE(runes.IsFull(ERune::Circle));
  // The other rune sat in the second slot, index 1, so removing it must free that index and leave
  // the first rune in place.
  EXPECT_EQ(runes.GetEmptySlot(ERune::Circle), 1);
}

TEST_F(PossessionsTest, HeroesAndArtifactsStartFromTheirTables) {
  UseTable<HeroCollection>(R"({"heroes": [{"id": 0, "startingStar": 1}, {"id": 1, "startingStar": 3}]})");
  HeroRoammingData& heroes = *Player().HeroRoammingData;
  EXPECT_TRUE(heroes.GetCurrentHeroUserData().IsUnlock);
  EXPECT_EQ(heroes.GetHeroUserData(1).Star, 3);
  EXPECT_THROW(heroes.GetHeroUserData(2), std::out_of_range);
  // Looking up hero 1 created its entry with the table's three stars but did not unlock it.
  EXPECT_EQ(heroes.GetUnlockedHeroCount(), 1);

  Player().MasteryRoamingData->Artifact.AddItem(4);
  Player().MasteryRoamingData->Artifact.AddItem(4);
  Player().SaveAll();
  Relaunch();
  // Both artifacts are of the same type. Only the one with key 1 is promoted, so raising a type
  // must not touch its duplicates.
  Player().MasteryRoamingData->UpstarArtifact(ArtifactType{4});
  EXPECT_EQ(Player().MasteryRoamingData->GetArtifact(1)->Promote, 1);
  EXPECT_EQ(Player().MasteryRoamingData->GetArtifact(2)->Promote, 0);
}

TEST_F(PossessionsTest, PicksAreForgottenByWhatWasPicked) {
  ItemSelectRoamingData picks;
  for (const char* key : {"a", "b"}) picks.SetItem(key, MakeItem(ItemType::Gem, 5));
  picks.SetItem("c", MakeItem(ItemType::Gem, 6));
  // Removal goes by the item and not by the key: "a" and "b" both hold 5 gems and disappear
  // together, while the 6 gems under "c" stay.
  picks.RemoveDataSelect(*picks.GetItem("a"));
  EXPECT_EQ(picks.MapItems.size(), 1u);
  EXPECT_TRUE(picks.GetItem("c"));
}

TEST_F(PossessionsTest, GachaCountersPoolsAndScriptedOpenings) {
  GachaRoammingData gacha;
  constexpr GachaBoxType kBox = GachaBoxType::HeroBanner;
  PityGachaUserData& pity = gacha.GetPitySeason(4, kBox, 1);
  pity.QuantityPity = 8;
  // The opening in progress counts too: with 8 behind it this is the ninth and gives nothing, with
  // 9 it is the tenth. A hit sets the counter back to 0.
  EXPECT_FALSE(pity.GetGacha(10));
  ++pity.QuantityPity;
  EXPECT_TRUE(gacha.GetPitySeason(4, kBox, 1).GetGacha(10));
  // Read through the first reference, which shows that both lookups reached the same counter.
  EXPECT_EQ(pity.QuantityPity, 0);
  EXPECT_FALSE(gacha.GetPityWishlist(kBox, 1).CanClaimWishlist(0));

  float rate = 0;
  gacha.AddRateUpItemPool(9, 3, kBox, 100);
  EXPECT_TRUE(gacha.IsRateUpItem(100, 9, 3, kBox, rate));
  EXPECT_FALSE(gacha.IsRateUpItem(101, 9, 3, kBox, rate));
  // Called for its side effect: asking for the box under another number empties the pool filled
  // under 100.
  gacha.GetRateUpBox(5, kBox);
  EXPECT_FALSE(gacha.HasItemInRateUpPool(9, 3, kBox));

  Player().AnalyticsRoamingData->openChestSilver = 1;
  gacha.FixData();
  EXPECT_EQ(gacha.GetScenario(1010).openTime, 100);
  Player().GachaRoammingData->FixData();
  EXPECT_EQ(Player().GachaRoammingData->GetScenario(1010).openTime, 0) << "this player was new at the first check";
}

}  // namespace
