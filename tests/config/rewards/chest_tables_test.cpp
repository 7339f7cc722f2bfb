/*
 * Checks what the idle chest, the mega chest and the mega ad ladder pay out. Small JSON tables
 * leave one possible result for each draw, so random rewards can be compared as exact text. Listed
 * turns items into "quantity type:key" in list order, which makes the order of the rewards part of
 * each expectation.
 */
#include <gmock/gmock.h>

#include "config/ads/mega_ads_table.h"
#include "config/rewards/idle_chest_table.h"
#include "config/tables/random_item_table.h"
#include "support/config_test.h"

namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

using ChestTablesTest = ConfigTest;

std::string Listed(const ItemList& items) {
  std::string text;
  for (const ItemPtr& item : items) text += fmt::format("{} {}:{} ", item->Quantity, item->ItemType, item->DbKey);
  return text;
}

TEST_F(ChestTablesTest, TheIdleChestPaysIncomeThenItsRollsInOrder) {
  const auto chest = MakeTable<IdleChestConfig>(R"({
    "resourceDrops": [[0, 10, 1, 0, 0, 0, 0], [1, 0, 0, 1, 1, 1, 1]],
    "equipmentShardRandoms": [[2, "EquipmentShard", 0, 3, 3]], "elementalShardRandoms": [[1, "HeroElement", 0, 2, 2]],
    "itemRandoms": [[3, "Random", 0, 1, 1]], "runeRandoms": [[9, "Rune", 0, 1, 1]]})");
  // The coins are 10 * 3 = 30 with a fifth more for the true flag, which is 36. The experience is
  // 1 * 3 * 1.2 = 3.6, rounded to 4.
  EXPECT_EQ(Listed(chest->GenerateIdleChestRewards(0, 3, true)), "36 Coin:0 4 ExpAccount:0 ");
  EXPECT_EQ(Listed(chest->GenerateIdleChestRewards(0, 0, false)), "0 Coin:0 0 ExpAccount:0 ");
  // Shards and elements each finish their two rounds first, while the item and the rune take turns
  // within a round.
  EXPECT_EQ(
      Listed(chest->GenerateIdleChestRewards(1, 2, false)),
      "3 EquipmentShard:2 3 EquipmentShard:2 2 HeroElement:1 2 HeroElement:1 1 Random:3 1 Rune:9 1 Random:3 1 Rune:9 ");
  EXPECT_THAT([&] { chest->GenerateIdleChestRewards(5, 1, false); },
              ThrowsMessage<std::out_of_range>(HasSubstr("Resource Drop not found: 5")));
  // Reading the gold of a missing row gives 0, unlike generating its rewards, which throws.
  EXPECT_EQ(chest->GetDropGold(5), 0);
}

TEST_F(ChestTablesTest, RunesAreShownOnlyWhereTheyDrop) {
  const auto& chest = Table<IdleChestConfig>();
  EXPECT_EQ(chest.GetRandomItems(0).size() + 1, chest.GetRandomItems(3).size());
}

TEST_F(ChestTablesTest, TheMegaChestAndItsLadder) {
  // This is the table that "Random" rewards draw from: their id 1 selects this row, whose one
  // entry makes the draw certain.
  UseTable<RandomItemScriptableObject>(R"({"randomItem": [[1, "", [[40002, 6, "Equipment", 2, 0, 1]]]]})");
  const auto ads = MakeTable<MegaAdsConfig>(R"({
    "megaAdItems": [[0, [0, 1, "Gem"], true], [0, [1, 2, "Random"]], [1, [1, 0, "Random"]]],
    "megaChestRandomItems": [["Equipment", [1, 1, "Random"], 1, 1, 1], ["Currency", [0, 1, "Coin"], 1, 7, 8],
                             ["Shard", [4, 1, "HeroShard"], 1, 2, 2]],
    "megaChestRarityRates": [["Common", 0], ["Epic", 1]]})");
  const ItemList chest = ads->GenerateMegaChestRewards();
  // The order is shard, currency, equipment, whatever the order of the rows in the JSON.
  EXPECT_EQ(Listed(chest), "2 HeroShard:4 7 Coin:0 1 Equipment:40002 ");
  EXPECT_EQ(chest.back()->BranchType, 3);

  // The Gem row marked true is not part of this list. The quantity 2 of the Random reward means
  // two draws, each giving the full 6.
  EXPECT_EQ(Listed(ads->GetMineStonesRewards(0)), "6 Equipment:40002 6 Equipment:40002 ");
  // Row 1 exists but points to random item 0, which does not; ladder row 2 is itself absent. The
  // two messages tell these cases apart.
  EXPECT_THAT([&] { ads->GetMineStonesRewards(1); }, ThrowsMessage<std::out_of_range>(HasSubstr("Random Item not")));
  EXPECT_THAT([&] { ads->GetMineStonesRewards(2); }, ThrowsMessage<std::out_of_range>(HasSubstr("not found: 2")));
}

}  // namespace
