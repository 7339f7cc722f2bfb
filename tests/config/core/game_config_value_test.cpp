/*
 * Checks how a setting is found by key and parsed, and how the table behind it answers for the
 * costs and boons of a mode. The first test installs its own table with UseTable and reads it
 * through handles, while the others parse text directly or ask a table that MakeTable returns.
 */
#include "config/core/game_config_value.h"

#include <gmock/gmock.h>

#include "config/tables/game_config_table.h"
#include "support/config_test.h"

namespace {

using GameSettingsTest = ConfigTest;

TEST_F(GameSettingsTest, AHandleFallsBackOnlyWhenTheRowIsMissingOrEmpty) {
  UseTable<GameConfigScriptableObject>(R"({"valueConfig": [
    {"key_str": "letters", "value": "many"}, {"key_str": "blank", "value": ""}, {"key_str": "list_3", "value": "1.5;2"}]})");
  EXPECT_EQ(GameConfigValue("missing", 60).IntValue(), 60);
  EXPECT_EQ(GameConfigValue("blank", 60).IntValue(), 60);
  EXPECT_EQ(GameConfigValue("blank", 60).StringValue(), "");
  // Text that is present but not numeric reads as 0 and does not fall back. A fallback that is not
  // a number itself throws once it is needed.
  EXPECT_EQ(GameConfigValue("letters", 60).IntValue(), 0);
  EXPECT_THROW(GameConfigValue("blank", "sixty").IntValue(), std::invalid_argument);
  EXPECT_EQ(GameConfigValue("missing").Vector3Value(), Vec3(0));
  EXPECT_TRUE(GameConfigValue("missing").FloatsArray().empty());

  GameConfigValue list("list_{0}");
  // The first id wins: SetId("3") makes the key list_3 and SetId("4") no longer changes it. A key
  // of list_4 has no row and would give an empty list.
  EXPECT_THAT(list.SetId("3").SetId("4").FloatsArray(), testing::ElementsAre(1.5f, 2));
  UseTable<GameConfigScriptableObject>("{}");
  // The handle keeps the list it has already parsed when the table is replaced. A clone starts
  // without that list and reads the new, empty table.
  EXPECT_EQ(list.FloatsArray().size(), 2);
  EXPECT_EQ(list.Clone().FloatsArray().size(), 0);
}

TEST(GameSettings, VectorsAreReadLeniently) {
  // Only exactly three parts set z, so a fourth part drops it to 0. A single part, or one
  // unreadable part, zeroes the whole vector.
  const std::pair<const char*, Vec3> cases[] = {
      {"1;2;3", {1, 2, 3}}, {"1;2", {1, 2, 0}}, {"1;2;3;4", {1, 2, 0}}, {"1;2;z", {0, 0, 0}}, {"1", {0, 0, 0}}};
  for (const auto& [text, vector] : cases) EXPECT_EQ(GeneralClassTryGetValue::TryGetVector3(text), vector) << text;
}

TEST(GameSettings, ModesHaveTheirCostsAndBoons) {
  const auto table = MakeTable<GameConfigScriptableObject>(R"({
    "gameModeCostConfigs": [{"gameMode": "Tower", "cost": {"quantity": 1}}, {"gameMode": "Tower", "cost": {"quantity": 2}}],
    "gameModeBoon": [{"gameMode": "Tower", "boonIds": [4]}, {"gameMode": "Tower", "boonIds": [5]}]})");
  EXPECT_EQ(table->GetGameModeCost(GameMode::Tower)->Quantity, 1);
  EXPECT_EQ(table->GetGameModeCost(GameMode::Tower), table->GetGameModeCost(GameMode::Tower));
  // Tower has two rows, yet index 1 is out of range: a repeated mode adds no second cost.
  EXPECT_THROW(table->GetGameModeCost(GameMode::Tower, 1), std::out_of_range);
  // Boon 5 stands in the second Tower row, so the rows of a mode are joined. A mode without a row,
  // such as Campaign below, admits a boon that no row lists.
  EXPECT_TRUE(table->IsBoonAvaible(GameMode::Tower, 5));
  EXPECT_FALSE(table->IsBoonAvaible(GameMode::Tower, 6));
  EXPECT_TRUE(table->IsBoonAvaible(GameMode::Campaign, 6));

  for (const char* twice :
       {R"({"valueConfig": [{"key_str": "a"}, {"key_str": "a"}]})", R"({"gameModeBoon": [{"boonIds": [1, 1]}]})"}) {
    EXPECT_THROW(MakeTable<GameConfigScriptableObject>(twice), std::invalid_argument);
  }
}

}  // namespace
