/*
 * Checks the summon tables: the way from a menu to its boxes and rates, the weighted draws, the
 * caps during a run and the shipped artifact pools. ShareOf repeats a draw and returns how often a
 * condition held. Small tables with known weights give each share an expected value, exact where
 * one outcome is left and approximate elsewhere.
 */
#include "config/summons/summon_table.h"

#include <gmock/gmock.h>

#include "config/artifacts/artifact_table.h"
#include "support/config_test.h"

namespace {

using SummonTableTest = ConfigTest;

/// How often `happens` does, from 0 to 1.
double ShareOf(const std::function<bool()>& happens) {
  // With 4000 trials a share near one half has a standard error of about 0.008. The tolerance of
  // 0.04 is about five times that, so chance alone hardly ever fails a test.
  constexpr int kTrials = 4000;
  int count = 0;
  for (int trial = 0; trial < kTrials; ++trial) count += happens();
  return static_cast<double>(count) / kTrials;
}

TEST_F(SummonTableTest, MenusLeadToTheirBoxesAndRates) {
  const auto table = MakeTable<GachaScriptableObject>(R"({
    "gachaMenu": [[0, [9, 1, 2, 3]]],
    "boxsMenu": [[1, []], [2, [["Orb", 1]]], [3, [["Glove", 1]]]],
    "boxEquipmentRaritys": [[2, [["Rare", "A", 5], ["Epic", "A", 4], ["Rare", "A", 1]]]],
    "heroSummonBanners": [[0, 0, 1], [1, 0, 3], [2, 1, 50]],
    "scenarioOpen": [[2, [[1, [0, 7, "Coin"]]]]]})");
  // Box 9 is in the menu but has no row of its own. It keeps its place as a null entry, so callers
  // must check for it.
  EXPECT_EQ(table->GetBoxMenu(0).at(0), nullptr);
  // With -1 the search passes over the unknown box 9 and the empty box 1 and ends at box 2.
  EXPECT_EQ(table->GetBoxIdEquimentInGacha(0, -1), 2);
  EXPECT_EQ(table->GetBoxIdEquimentInGacha(0, 3), 3);
  EXPECT_EQ(table->GetBoxIdEquimentInGacha(0, 1), -1);
  EXPECT_THROW(table->GetBoxMenu(1), std::out_of_range);
  EXPECT_EQ(table->GetRateRarity(ItemRarity::Rare, ItemTier::A, 0), 10);
  // Entry 1 has weight 3 of the 1 + 3 in its group, which is 75 percent. The 50 belongs to another
  // group and does not count.
  EXPECT_EQ(table->GetRateHeroSummonData(1, 0), 75);
  EXPECT_EQ(table->GetItemScenarioGacha(2, 1)->Quantity, 7);
  EXPECT_EQ(table->GetItemScenarioGacha(2, 2), nullptr);
  EXPECT_EQ(table->GetCost(GachaBoxType::Pet), 0);
  EXPECT_ANY_THROW(MakeTable<GachaScriptableObject>(R"({"gachaPityRarity": [[10, [[1], [1]]]]})"));
}

TEST_F(SummonTableTest, BonusesAndExclusionsShiftTheDraw) {
  const auto box = FromJson<GachaBoxMenuConfig>(
      Json::ParseStrict(R"([1, [["Item", 1, 1, 3], ["Item", 1, 5, 5], ["Item", 0, 10, 10]]])"), JsonStyle::Asset);
  // With entry 1 excluded and entry 2 at rate 0, the first entry is the one left.
  EXPECT_EQ(ShareOf([&] { return box.GetRandom(1).minAmount == 1; }), 1);
  // The last entry has rate 0, so its half comes wholly from the arguments: they must give it
  // weight 2 against 1 + 1.
  EXPECT_NEAR(ShareOf([&] { return box.GetRandomHeroNormal(2, 4, false).minAmount == 10; }), 0.5, 0.04);
  // Both ends of the range 1 to 3 are included, so each quantity comes up a third of the time.
  EXPECT_NEAR(ShareOf([&] { return box.gachaTypes[0].RandomQuantity() == 3; }), 0.33, 0.04);
  EXPECT_THROW(GachaBoxMenuConfig().GetRandom(), std::out_of_range);
}

TEST_F(SummonTableTest, RunDropsRespectCapsAndSpecialItems) {
  const auto& table = UseTable<GachaScriptableObject>(R"({
    "gachasIngame": [[0, [[1, 1, 5], [2, 2, 1]]]],
    "boxsIngame": [
      [1, [["Item", 1, 1, 1, [40000, 1, "Equipment"]], ["Item", 1, 1, 1, [-1, 1, "EquipmentShard"]]]],
      [2, [["Item", 1, 1, 1, [0, 1, "Coin"]]]]]})");
  const GachaConfig& summon = *table.GetGachaConfig(0);
  EXPECT_TRUE(summon.CanGacha({1, 1}));
  // The entries have caps of 1 and 2. Once both counts have reached them, no summon is possible.
  EXPECT_FALSE(summon.CanGacha({1, 2}));
  EXPECT_EQ(ShareOf([&] { return summon.GetRandom({1, 0}, true) == 1; }), 1);
  // With false the second entry is taken although the first still has room. The first gets its
  // turn when the second has reached its cap, as in the last case.
  EXPECT_EQ(ShareOf([&] { return summon.GetRandom({0, 0}, false) == 1; }), 1);
  EXPECT_EQ(summon.GetRandom({0, 2}, false), 0);

  const GachaBoxConfig& box = *table.GetBox(1);
  EXPECT_EQ(ShareOf([&] { return box.GetRandomDungeon(false).reward.id == -1; }), 1);
  // The first argument adds 2 to this entry's rate of 1, so it weighs 3 against 1 and gets 0.75.
  // The second argument favours the equipment instead and leaves it 0.25.
  EXPECT_NEAR(ShareOf([&] { return box.GetRandom(2, 0).reward.id == -1; }), 0.75, 0.04);
  EXPECT_NEAR(ShareOf([&] { return box.GetRandom(0, 2).reward.id == -1; }), 0.25, 0.04);
}

TEST_F(SummonTableTest, TheShippedArtifactPoolsHoldWhatThePityPromises) {
  const auto& summons = Table<GachaScriptableObject>();
  for (const PoolRateGachaType& pool : summons.artifactTypePool) {
    for (const GachaTypeConfig& drop : summons.GetGachaBoxMenuConfig(pool.pool)->gachaTypes) {
      // A pool may also hold other items, which the promised rarity does not concern.
      if (drop.reward.itemType != ItemType::Artifact) continue;
      EXPECT_EQ(Table<ArtifactScriptableObject>().GetArtifact(static_cast<ArtifactType>(drop.reward.id))->Rarity,
                pool.rarity);
    }
  }
  EXPECT_EQ(ShareOf([&] { return summons.GetRandomArtifactGachaTypeInclude({2001, 2002}).pool <= 2002; }), 1);
  // An empty list of pools leaves nothing to draw from, which is an error and not a draw from all
  // pools.
  EXPECT_THROW(summons.GetRandomArtifactGachaTypeInclude({}), std::out_of_range);
}

}  // namespace
