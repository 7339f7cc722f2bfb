#include "config/shop/shop_table.h"

#include <gmock/gmock.h>

#include "config/core/table_rules.h"
#include "config/shop/continuous_bundle_table.h"
#include "support/config_test.h"

namespace {

using ShopTableTest = ConfigTest;

TEST_F(ShopTableTest, AnIdentifierKeepsItsFirstProductAndKind) {
  const auto shop = MakeTable<ShopScriptableObject>(R"({
    "gems": [["twice", 1]], "bundle": [["twice", 2], ["bundle"]], "coins": [["coins"]], "common": [["plain"]],
    "rune_Offer": [["rune"]], "eventDice": [["dice"]], "eventStar": [["RuneStarEvent", ["star"]]]})");
  EXPECT_EQ(shop->GetProduct("twice")->price, 1);
  const std::tuple<const char*, bool, ShopIAPType> cases[] = {
      {"twice", true, ShopIAPType::Gem},  {"coins", false, ShopIAPType::None}, {"plain", true, ShopIAPType::None},
      {"rune", true, ShopIAPType::Offer}, {"dice", false, ShopIAPType::None},  {"star", true, ShopIAPType::Event}};
  for (const auto& [id, isFound, kind] : cases) {
    EXPECT_EQ(shop->GetProduct(id) != nullptr, isFound) << id;
    EXPECT_EQ(shop->GetShopIAPType(id), kind) << id;
  }
  EXPECT_TRUE(shop->GetOffer("rune"));
  EXPECT_FALSE(shop->GetOffer("bundle"));
}

TEST_F(ShopTableTest, StarterVariantsAndMonthlyIcons) {
  const auto shop = MakeTable<ShopScriptableObject>(R"({
    "starterPack": [{"productId": "a", "packId": 1, "priceVariants": [["cheap", 1]]}, {"productId": "b", "packId": 2}],
    "monthly": [{"productId": "m", "InstantRewards": [{"quantity": 5, "customIcon": "moon"}]}]})");
  EXPECT_EQ(shop->GetStarterPackProductId(1, "cheap"), "cheap");
  EXPECT_EQ(shop->GetStarterPackProductId(2, "cheap"), std::nullopt);
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant(0), "cheap");
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant(5), "a");
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant("other"), "other");
  EXPECT_EQ(shop->GetStarterPack(2)->GetProductIdVariant("other"), "b");
  EXPECT_EQ(shop->GetProduct("m")->RewardItems().at(0)->CustomPathIcon, "moon");
}

TEST_F(ShopTableTest, TheRulesRefuseConditionsThatWouldNotParse) {
  const auto shop = MakeTable<ShopScriptableObject>(
      R"({"offer": [{"productId": "gems_80", "limit": 1, "availableCondition": ["ClearCampaign", "2"]}]})");
  TableRules rules;
  shop->CheckRules(rules);
  EXPECT_THAT(rules.problems, testing::Contains(testing::HasSubstr("no values for ClearCampaign")));
}

TEST_F(ShopTableTest, SpreadsheetRowsAddUpToAStep) {
  const auto table = MakeTable<ContinuousBundleScriptableObject>("{}");
  ContinuousBundleLevelConfig& step = table->GetConfig(3).GetOrCreateLevelConfig(1);
  for (const char* row :
       {R"([3, 1, "Left", "IAP", "id", [[0, 5]]])", R"([3, 1, "None", "Free", "", [[0, 0], [0, 6]]])"}) {
    table->GetConfig(3).GetOrCreateLevelConfig(1).Convert(
        FromJson<ContinuousBundleLevelConfigCsv>(Json::ParseStrict(row), JsonStyle::Asset));
    table->GetConfig(4);
  }
  EXPECT_EQ(std::tuple(step.rewardType, step.arrowType, step.productId, step.rewards.size()),
            std::tuple(RewardType::IAP, ArrowType::Left, "id", 2u));
}

}  // namespace
