/*
 * Checks product lookup, starter pack variants, condition rules and the merging of spreadsheet
 * rows on small tables, then audits the value marks of the shipped shop. The audit prices a pack's
 * items in gems with WorthInGems and divides by the gems that the same money would buy. The check
 * lambda compares this percentage with the mark, and the loops feed it each kind of pack with its
 * rewards flattened into one list. Marks are counted along the way, so that an audit which met too
 * few of them fails.
 */
#include "config/shop/shop_table.h"

#include <gmock/gmock.h>

#include "config/core/table_rules.h"
#include "config/shop/continuous_bundle_table.h"
#include "config/summons/summon_table.h"
#include "support/config_test.h"

namespace {

using ShopTableTest = ConfigTest;

TEST_F(ShopTableTest, AnIdentifierKeepsItsFirstProductAndKind) {
  const auto shop = MakeTable<ShopScriptableObject>(R"({
    "gems": [["twice", 1]], "bundle": [["twice", 2], ["bundle"]], "coins": [["coins"]], "common": [["plain"]],
    "rune_Offer": [["rune"]], "eventDice": [["dice"]], "eventStar": [["RuneStarEvent", ["star"]]]})");
  EXPECT_EQ(shop->GetProduct("twice")->price, 1);
  // "twice" is in two lists and keeps the gem entry, with price 1. "coins" and "dice" are not
  // found as products, while "plain" is found but has no kind. "star" is found although its pack
  // sits inside an event row.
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
  // Pack 2 has no variants, so the result is empty and does not fall back to its own id.
  EXPECT_EQ(shop->GetStarterPackProductId(2, "cheap"), std::nullopt);
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant(0), "cheap");
  // An index past the variants falls back to the pack's own id.
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant(5), "a");
  // A pack with variants returns the given id unchanged even if it is not in its list; a pack
  // without them returns its own id.
  EXPECT_EQ(shop->GetStarterPack(1)->GetProductIdVariant("other"), "other");
  EXPECT_EQ(shop->GetStarterPack(2)->GetProductIdVariant("other"), "b");
  EXPECT_EQ(shop->GetProduct("m")->RewardItems().at(0)->CustomPathIcon, "moon");
}

TEST_F(ShopTableTest, TheRulesRefuseConditionsThatWouldNotParse) {
  const auto shop = MakeTable<ShopScriptableObject>(
      R"({"offer": [{"productId": "gems_80", "limit": 1, "availableCondition": ["ClearCampaign", "2"]}]})");
  TableRules rules;
  shop->CheckRules(rules);
  // One value is too few for this condition. The rules must report that as a problem, and may
  // report others beside it.
  EXPECT_THAT(rules.problems, testing::Contains(testing::HasSubstr("no values for ClearCampaign")));
}

TEST_F(ShopTableTest, SpreadsheetRowsAddUpToAStep) {
  const auto table = MakeTable<ContinuousBundleScriptableObject>("{}");
  // This reference is kept while the loop below asks for the step again and adds another bundle.
  // Stored steps must therefore stay where they are in memory.
  ContinuousBundleLevelConfig& step = table->GetConfig(3).GetOrCreateLevelConfig(1);
  for (const char* row :
       {R"([3, 1, "Left", "IAP", "id", [[0, 5]]])", R"([3, 1, "None", "Free", "", [[0, 0], [0, 6]]])"}) {
    table->GetConfig(3).GetOrCreateLevelConfig(1).Convert(
        FromJson<ContinuousBundleLevelConfigCsv>(Json::ParseStrict(row), JsonStyle::Asset));
    // Asking for bundle 4 creates it, which would move bundle 3 if the bundles lay in a container
    // that relocates its elements.
    table->GetConfig(4);
  }
  // The second row adds its reward but does not overwrite: "Free", "None" and the empty id leave
  // the first row's values. The [0, 0] reward is dropped, so 5 and 6 make two.
  EXPECT_EQ(std::tuple(step.rewardType, step.arrowType, step.productId, step.rewards.size()),
            std::tuple(RewardType::IAP, ArrowType::Left, "id", 2u));
}

/// The gems that the items cost in the game. What gems do not buy counts for nothing.
double WorthInGems(const ItemList& items, int world) {
  double worth = 0;
  for (const ItemPtr& item : items) {
    // In world 0 a coin is worth 0.05 gems, so 20 coins make a gem. Each world divides that by
    // 1.31, which makes it about 26 coins in world 1.
    const double each = item->ItemType == ItemType::Gem      ? 1
                        : item->ItemType == ItemType::Coin   ? 0.05 / std::pow(1.31, world)
                        : item->ItemType == ItemType::Energy ? 15
                        : item->ItemType == ItemType::GachaKey
                            ? ConfigUtils::GetDatabase<GachaScriptableObject>()->GetCost(GachaBoxType(item->DbKey))
                            : 0;
    worth += each * item->Quantity;
  }
  return worth;
}

TEST_F(ShopTableTest, AMarkPromisesNoMoreThanThePackGives) {
  const auto& shop = Table<ShopScriptableObject>();
  const auto gemsFor = [&](double price) {
    // The rate never falls below 100 gems per unit of price. A gem pack raises it if it costs no
    // more than the given price: 600 gems for 5 would make the rate 120, and a price of 10 would
    // then stand for 1200 gems.
    double rate = 100;
    for (const auto& pack : shop.gems) {
      if (pack.price <= price) rate = std::max<double>(rate, std::round(pack.rewards[0].quantity / pack.price));
    }
    return rate * price;
  };
  int marks = 0;
  const auto check = [&](const std::string& id, double gems, const std::string& mark, const ItemList& items,
                         int world = 0) {
    // The value is a percentage: items worth 1500 gems in a pack whose price buys 500 give 300.
    const double value = 100 * WorthInGems(items, world) / gems;
    marks += !mark.empty() && mark != "0";
    if (mark.empty() || mark == "0") return;
    // A mark of 300 passes for values from 299.9 up to just under 326, so it may understate the
    // value a little but not overstate it.
    EXPECT_LE(std::stoi(mark), value + 0.1) << id;
    EXPECT_GT(std::stoi(mark), value - 26) << id;
  };
  const auto checkAll = [&](const auto& packs) {
    for (const auto& pack : packs) {
      constexpr std::string_view kSpoils = "bundle_world_";
      // The rest of such an id is the world whose coin price applies, so "bundle_world_3" is
      // priced for world 3. It has to be a number, or stoi throws.
      const bool isOfWorld = pack.productId.starts_with(kSpoils);
      check(pack.productId, gemsFor(pack.price), pack.profit, pack.RewardItems(),
            isOfWorld ? std::stoi(pack.productId.substr(kSpoils.size())) : 0);
    }
  };
  checkAll(shop.bundle);
  checkAll(shop.offer);
  checkAll(shop.rune_Offer);
  for (const auto& [event, pack] : shop.eventStar) {
    check(pack.productId, gemsFor(pack.price), std::to_string(pack.profit), pack.RewardItems());
  }
  for (const MonthlyBundleConfigItem& pack : shop.monthly) {
    ItemList items = GetBaseItems(pack.InstantRewards);
    // The daily rewards count for 30 days, on top of what is given at once.
    for (int day = 0; day < 30; ++day) std::ranges::copy(GetBaseItems(pack.DailyRewards), std::back_inserter(items));
    check(pack.productId, gemsFor(pack.price), pack.profit, items);
  }
  for (const StarterPackItemConfig& pack : shop.starterPack) {
    ItemList items;
    for (const auto& day : pack.dayRewards) std::ranges::copy(day.GetTotalItems(), std::back_inserter(items));
    check(pack.productId, gemsFor(pack.price), std::to_string(pack.profit), items);
  }
  auto& trails = Table<ContinuousBundleScriptableObject>();
  for (const ContinuousBundleTriggerConfig& trail : trails.triggerConfigs) {
    ItemList items;
    double gems = 0;
    for (const ContinuousBundleLevelConfig& step : trails.GetConfig(trail.bundleId).levelConfigs) {
      std::ranges::copy(GetBaseItems(step.rewards), std::back_inserter(items));
      // A step without a product is free: its rewards count, but it adds nothing to the price. A
      // paid step must have its product in the common list.
      if (!step.productId.empty()) gems += gemsFor(shop.GetCommon(step.productId)->price);
    }
    check(trail.productId, gems, trail.profit, items);
  }
  // Without this the audit would also pass if the tables were empty or had lost their marks.
  EXPECT_GT(marks, 60);
}

}  // namespace
