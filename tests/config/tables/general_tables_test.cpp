/*
 * Checks the smaller tables: account rewards, feature unlocks, actors, analytics names, item
 * backgrounds, rules and random items. The lookups are tried with present, repeated and absent
 * keys, since some answer with null, some with a default and some by throwing. Small tables built
 * in place serve where a test needs exact rows, and the shipped tables serve elsewhere.
 */
#include <gmock/gmock.h>

#include "config/tables/account_table.h"
#include "config/tables/actor_information_table.h"
#include "config/tables/analytics_name_table.h"
#include "config/tables/feature_unlock_table.h"
#include "config/tables/item_background_table.h"
#include "config/tables/random_item_table.h"
#include "config/tables/rule_table.h"
#include "support/config_test.h"
#include "support/own_texts.h"

namespace {

using testing::HasSubstr;

using GeneralTablesTest = ConfigTest;

TEST_F(GeneralTablesTest, LevelsPastTheLastRewardRowRepeatIt) {
  AccountScriptableObject table;
  table.accountRewardCfDatas = {AccountRewardConfigCsv{0, {0}, {ItemType::Gem}, {1}}.ToRow(),
                                AccountRewardConfigCsv{1, {0, 0}, {ItemType::Gem, ItemType::Coin}, {2, 3}}.ToRow()};
  std::vector<int64_t> amounts;
  for (const ItemPtr& item : table.GetItemClaim(0, 3)) amounts.push_back(item->Quantity);
  // There are three levels from 0 to 3. The first pays row 0, which is 1, the second pays row 1,
  // which is 2 and 3, and the third has no row and pays row 1 again.
  EXPECT_THAT(amounts, testing::ElementsAre(1, 2, 3, 2, 3));
  EXPECT_TRUE(table.GetItemClaim(5, 5).empty());
}

TEST_F(GeneralTablesTest, ALockedFeatureSaysWhatOpensIt) {
  UseTexts("common", R"({"feature_unlock_requirement_clear_campaign": "Clear room {1} of world {0} to unlock.",
                         "comming_soon": "Coming Soon"})");
  // The lists run in parallel: the values at one index together make one feature. The first
  // feature's "2;10" is split at the semicolon into world 2 and room 10.
  const FeatureUnlockGroup group = FeatureUnlockConfigCsv{
      .feature_group = "Event",
      .features = {EFeature::Tower, EFeature::Arena},
      .unlock_type = {EUnlockFunction::Clear_Campaign, {}},
      .params = {"2;10", "5"},
      .show_popup = {1, 1},
      .is_active = {1, 0},
      .is_show_menu_not_unlock = {0, 0},
      .flyTo = {EFeature::Event,
                EFeature::Event}}.ToGroup();
  EXPECT_EQ(group.Features[0].Localized(), "Clear room 10 of world 2 to unlock.");
  // This feature has is_active 0, so the player is told that it is coming and not what its
  // parameter asks for.
  EXPECT_EQ(group.Features[1].Localized(), "Coming Soon");

  EXPECT_TRUE(Table<FeatureUnlockScriptableObject>().GetFeatureRequirement(EFeature::Campaign)->is_active);
  EXPECT_FALSE(Table<FeatureUnlockScriptableObject>().GetFeatureRequirement(EFeature::None));
  // A feature may belong to one group only. A repetition is refused while the table loads, before
  // any lookup could meet it.
  EXPECT_THROW(MakeTable<FeatureUnlockScriptableObject>(
                   R"({"FeatureUnlocks": [{"features": [{"feature": "Shop"}]}, {"features": [{"feature": "Shop"}]}]})"),
               std::invalid_argument);
}

TEST_F(GeneralTablesTest, LookupsGiveTheFirstRowOrTheirDefault) {
  UseTexts("item", R"({"ticket_5": "Arena Ticket"})");
  const auto actors = MakeTable<ActorInformationScriptableObject>(
      R"({"actorInformation": [{"actorId": 7, "world": 1}, {"actorId": 7, "world": 2}]})");
  // Both rows have id 7, and the first one wins.
  EXPECT_EQ(actors->HasActor(7)->world, 1);
  EXPECT_FALSE(actors->HasActor(8));

  // The id -1 has a name of its own, while 4 falls back to the general name of the type.
  EXPECT_EQ(Table<AnalyticsScriptableObject>().GetName(ItemType::HeroShard, -1), "hero_shard_wild");
  EXPECT_EQ(Table<AnalyticsScriptableObject>().GetName(ItemType::HeroShard, 4), "hero_shard");
  // The two overloads are not interchangeable: the same type and number give Epic in this form and
  // Common in the next.
  EXPECT_EQ(Table<UIScriptableObject>().GetBackground({1, ItemType::Gem}), ItemRarity::Epic);
  EXPECT_EQ(Table<UIScriptableObject>().GetBackground(ItemType::Gem, 1), ItemRarity::Common);
  EXPECT_THAT(Table<RuleScriptableObject>().GetRule(RuleType::Arena)->PageText(1), HasSubstr("Arena Ticket"));
  EXPECT_FALSE(Table<RuleScriptableObject>().GetRule(RuleType::None));
}

TEST_F(GeneralTablesTest, RandomItemsAreDrawnByWeight) {
  const auto table = MakeTable<RandomItemScriptableObject>(
      R"({"randomItem": [{"randomId": 1, "itemRates": [{"id": 1}, {"id": 2, "rate": 5}]}, {"randomId": 2}]})");
  // The first entry has no rate and so is not drawn. The results are pointers into the table and
  // are compared by address, and one entry may come up several times.
  const auto* likely = &table->GetRandomItem(1)->itemRates[1];
  EXPECT_THAT(table->GetRandom(1, 3), testing::ElementsAre(likely, likely, likely));
  // An entry without items and a missing entry both throw, so a caller does not get an empty list
  // to mistake for a result.
  EXPECT_THROW(table->GetRandom(2), std::out_of_range);
  EXPECT_THROW(table->GetRandom(3), std::out_of_range);
}

}  // namespace
