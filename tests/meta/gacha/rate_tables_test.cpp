/*
 * Checks the odds listed for each summon: that they add up to one, that the sections agree with
 * the pools behind them, and that asking for them leaves shared data unchanged. A test asks `odds`
 * for a list of tables, then reads them through the fixture's helpers, as base tables for sums or
 * as equipment tables for single lines. The hero tests also depend on the list of active heroes
 * that the fixture sets.
 */
#include "meta/gacha/rate_tables.h"
#include "config/ads/mega_ads_table.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "support/player_test.h"
#include "ui/framework/utils/item_rules.h"

namespace {

using enum GachaBoxType;
using Tables = PopupGachaRateData::Tables;

class RateTablesTest : public PlayerTest {
 protected:
  RateTablesTest() { GameSetup::Instance()->ListHeroActive = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}; }

  // at() throws when a section is missing, but the static cast is unchecked, so every table passed
  // in must derive from BaseRateDataTable.
  static const BaseRateDataTable& At(const Tables& tables, size_t index) {
    return static_cast<const BaseRateDataTable&>(*tables.at(index));
  }
  /// Of the equipment, the heroes and the like, and then of each list of currencies.
  static std::vector<float> Totals(const Tables& tables) {
    // Entry 0 gathers every table that holds no currency, and each currency table appends its own
    // sum. A mega chest with two currency lists therefore gives three totals.
    std::vector<float> totals{0};
    for (const auto& table : tables) {
      const float total = static_cast<const BaseRateDataTable&>(*table).Total();
      // push_back returns void, so the other arm is cast to void to give both arms of the
      // conditional one type.
      dynamic_cast<const CurrencyRateDataTable*>(table.get()) ? totals.push_back(total) : void(totals[0] += total);
    }
    return totals;
  }

  PopupGachaRateData odds;
};

TEST_F(RateTablesTest, TheOddsOfEverySummonAddUp) {
  struct Case {
    const char* name;
    Tables tables;
    size_t lists;
  };
  std::vector<Case> cases{{"the mega chest", odds.GetDataMegaAds(), 3}};
  for (const GachaBoxType summon :
       {EquipmentNormal, EquipmentSilver, EquipmentBanner, EquipmentEventBanner, Rune, Artifact}) {
    cases.push_back({"a chest", odds.GetData(summon, 1), 1});
  }
  for (const GachaBoxType summon : {HeroNormal, HeroBanner}) cases.push_back({"heroes", odds.GetData(summon), 3});
  for (const auto& [name, tables, lists] : cases) {
    const std::vector<float> totals = Totals(tables);
    EXPECT_EQ(totals.size(), lists) << name;
    for (const float total : totals) EXPECT_NEAR(total, 1, 0.001f) << name;
  }
  EXPECT_TRUE(odds.GetData(Pet).empty());
  // Comparing addresses shows that a repeated request returns the same list, while the event
  // banner keeps a separate list for each id.
  EXPECT_EQ(&odds.GetData(Rune), &odds.GetData(Rune));
  EXPECT_NE(&odds.GetData(EquipmentEventBanner, 1), &odds.GetData(EquipmentEventBanner, 2));
}

TEST_F(RateTablesTest, EachHeroHasTheOddsOfHisOwnRarity) {
  const Tables& tables = odds.GetData(HeroNormal);
  const BaseRateDataTable& tierA = At(tables, 0);
  EXPECT_EQ(tierA.tier, ItemTier::A);
  ASSERT_EQ(tierA.Count(), 6);
  std::set<ItemRarity> rarities;
  for (const auto& hero : tierA.datas) {
    EXPECT_NEAR(hero->rate, 1 / 6.0f, 0.001f);
    rarities.insert(hero->rarity);
  }
  EXPECT_EQ(rarities.size(), 2);
}

TEST_F(RateTablesTest, EachPoolOfArtifactsHasASectionOfItsOwn) {
  const auto& pools = ConfigUtils::GetDatabase<GachaScriptableObject>()->artifactTypePool;
  const Tables& tables = odds.GetData(Artifact);
  ASSERT_EQ(tables.size(), pools.size());
  for (size_t i = 0; i < pools.size(); ++i) {
    EXPECT_EQ(At(tables, i).rarity, pools[i].rarity);
    // The lines of one section add up to the share of its rarity, not to one; only the sections
    // together reach one.
    EXPECT_NEAR(At(tables, i).Total(), At(tables, i).rateRarity, 0.001f);
  }
}

TEST_F(RateTablesTest, TheMegaChestLeavesTheSharedListOfEquipmentAlone) {
  const auto before = Utils::GetBaseEquipments().size();
  const Tables tables = odds.GetDataMegaAds();
  EXPECT_EQ(At(tables, 0).rarity, ItemRarity::Epic);
  EXPECT_EQ(Utils::GetBaseEquipments().size(), before);
}

TEST_F(RateTablesTest, ThePoolsCanBeReadWithTheirOwnWeights) {
  int sections = 0;
  for (const auto& section : odds.GetData(EquipmentBanner)) {
    const auto* shown = dynamic_cast<const EquipmentRateDataTable*>(section.get());
    if (!shown || shown->rarity != ItemRarity::Epic) continue;
    ++sections;
    // Raw weights are not scaled to one, so only ratios to the first line can be compared: weights
    // 2 and 4 match shares 0.1 and 0.2, as both give 2. Both lists must be in the same order.
    const auto raw = PopupGachaRateData::GetEquipmentRateAllRaw(EquipmentBanner, ItemRarity::Epic, shown->tier, 0);
    ASSERT_EQ(raw.size(), shown->datas.size());
    for (size_t i = 0; i < raw.size(); ++i) {
      EXPECT_NEAR(raw[i].rate / raw[0].rate, shown->datas[i]->rate / shown->datas[0]->rate, 0.001f) << i;
    }
  }
  // Without this check the test would pass even if the loop had skipped every section.
  EXPECT_GT(sections, 0);
}

TEST_F(RateTablesTest, ASectionIsAsHighAsItsLines) {
  EquipmentRateDataTable table;
  EXPECT_EQ(table.GetSize(0), 120);
  // Both heights fit 120 plus 190 for each started row of nine: nine lines give 310, ten give 500.
  for (const auto& [count, height] : {std::pair{9, 310.0f}, {10, 500.0f}}) {
    table.datas.resize(count);
    EXPECT_EQ(table.GetSize(0), height);
  }
  EXPECT_EQ(odds.GetDataMegaAdsTexts().front()->GetSize(0), 170);
}

}  // namespace
