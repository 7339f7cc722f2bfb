/*
 * Checks the tables of the game modes and the map modifiers. The tests show where a table refuses
 * bad rows: repeated ids already fail in MakeTable, while impossible waves are only reported by
 * CheckRules. Most of the others pin down lookups by rank, room or time, in particular what comes
 * back before the first row, between rows and past the last one. Missing rows give null in some
 * lookups and throw in others, so callers need to know which they use.
 */
#include <gmock/gmock.h>

#include "config/core/table_rules.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "config/modes/arena_table.h"
#include "config/modes/boss_raid_table.h"
#include "config/modes/gold_mine_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "config/modes/weekly_event_table.h"
#include "support/config_test.h"
#include "support/own_texts.h"

namespace {

using namespace testing;
using ModeTablesTest = ConfigTest;

TEST_F(ModeTablesTest, RepeatedIdsFailTheInit) {
  // The two rooms differ in type and share only the number 1, which is enough to fail.
  EXPECT_ANY_THROW(MakeTable<TowerScriptableObject>(R"({"RoomConfigs": [["Hall", 1], ["Stair", 1]]})"));
  EXPECT_ANY_THROW(MakeTable<GoldMineScriptableObject>(R"({"TowerWorlds": [[1], [1]]})"));
  EXPECT_ANY_THROW(MakeTable<BossRaidScriptableObject>(R"({"EnemyPool": [["a"], ["a"]]})"));
  EXPECT_ANY_THROW(MakeTable<SurvivalCampaignScriptableObject>(R"({"CapEnemies": [[0], [0]]})"));
  // The id is used once in each list, so ids must be unique across both kinds of modifier.
  EXPECT_ANY_THROW(MakeTable<MapModifierScriptableObject>(R"({"AttributeBuff": [["a"]], "ModBuff": [["a"]]})"));
}

TEST_F(ModeTablesTest, TheRulesCatchWavesThatCannotBeBuilt) {
  const auto mine = MakeTable<GoldMineScriptableObject>(R"({
    "RoomConfigs": [["Shaft", 1, 0, "A", [0, [[0, [["rats", 1, 3], ["bats", 2, 0, 5, true, "Kill", "1;3"]]]]]]],
    "EnemyPool": [["rats", ["1001"]]]
  })");
  TableRules rules;
  // Problems are collected instead of thrown, so one run reports both, in the order in which they
  // are found.
  mine->CheckRules(rules);
  EXPECT_THAT(rules.problems, ElementsAre(HasSubstr("unknown pool bats"), HasSubstr("waits in vain for 3")));
}

TEST_F(ModeTablesTest, TheTowerListsEachTeamsModifiersOnce) {
  const auto tower = MakeTable<TowerScriptableObject>(R"({
    "BuffConfig": [[0, [[0, [[1, "a"], [0, "x"], [1, "b"]]], [1, [[1, "b"], [1, "c"]]]]]],
    "EnemyPostureConfigs": [[1001, 1.25], [1001, 1.5]],
    "CostCurrencyDatas": [[4, 2]]
  })");
  // Team 1 is gathered over both groups of the entry: "b" occurs twice but is listed once, in the
  // order of first appearance, and "x" of team 0 is left out.
  EXPECT_THAT(tower->GetBuffConfig(0)->GetTeam(1), ElementsAre("a", "b", "c"));
  // With one argument a missing entry gives null; with two it throws.
  EXPECT_FALSE(tower->GetBuffConfig(1));
  EXPECT_THROW(tower->GetBuffConfig(1, 0), std::out_of_range);
  // For an enemy listed twice the first scale holds.
  EXPECT_EQ(tower->GetEnemyScaleConfig().at(1001), 1.25f);
  EXPECT_EQ(tower->GetCostCurrency(4)->Quantity, 2);
  EXPECT_FALSE(tower->GetCostCurrency(5));
}

TEST_F(ModeTablesTest, ARoomOfTheMineGetsTheFirstWheelThatCoversIt) {
  GoldMineScriptableObject mine;
  // The last two numbers are the first and last room. The first and third rows both cover rooms 1
  // to 3 and so share a wheel, while the second row opens another for rooms 2 to 5.
  for (const char* text : {R"([0, [], 1, 1, 1, 3])", R"([1, [], 1, 1, 2, 5])", R"([2, [], 1, 1, 1, 3])"}) {
    const auto row = FromJson<GoldMineLuckyWheelItemCsv>(Json::ParseStrict(text), JsonStyle::Asset);
    mine.GetGoldMineLuckyWheel(row).ConvertItem(row);
  }
  // Room 2 lies in both ranges. The size of 2 shows that the earlier wheel is taken, as the other
  // holds a single item.
  EXPECT_EQ(mine.GetGoldMineLuckyWheel(1, 2)->itemRates.size(), 2);
  EXPECT_EQ(mine.GetGoldMineLuckyWheel(1, 5)->GetRandom().itemId, 1);
  EXPECT_FALSE(mine.GetGoldMineLuckyWheel(1, 6));
  EXPECT_FALSE(mine.GetGoldMineLuckyWheel(0, 2));
}

TEST_F(ModeTablesTest, PastTheEndComeTheLastBracketAndTheLastBoss) {
  const auto raid = MakeTable<BossRaidScriptableObject>(R"({
    "RankSeasonRewards": [["Gold", [[1, 1], [2, 10]]], ["Gold", [[11, 100]]]],
    "SeasonConfig": [[0, ["a", "b", "c"]]]
  })");
  EXPECT_EQ(raid->GetRankSeasonRewards(RankTier::Gold, 10).rankFrom, 2);
  // Rank 500 lies past every bracket and gets the last one, which stands in the second Gold row.
  EXPECT_EQ(raid->GetRankSeasonRewards(RankTier::Gold, 500).rankFrom, 11);
  // With the tier alone, only the first Gold row is returned. It ends at rank 10 and has no such
  // fallback, so 11 gives nothing.
  EXPECT_FALSE(raid->GetRankSeasonRewards(RankTier::Gold)->GetRankSeasonRewards(11));
  EXPECT_THROW(raid->GetRankSeasonRewards(RankTier::Silver, 1), std::out_of_range);
  // An index past the list stays on the last boss, but a negative one throws.
  EXPECT_EQ(raid->GetSeason(0).GetEnemyIndex(7), "c");
  EXPECT_THROW(raid->GetSeason(0).GetEnemyIndex(-1), std::out_of_range);
}

TEST_F(ModeTablesTest, SurvivalReadsItsSchedulesByTime) {
  const auto survival = MakeTable<SurvivalScriptableObject>(R"({
    "ExpTimes": [[0, 1], [60, 2], [120, 3]],
    "CapEnemies": [[60, 12.7, 20.2]],
    "HighscoreTreasures": [[0, 120], [1, 240], [2, 600]]
  })");
  // The row with the latest start not after the time applies, so 59 still reads row 0 and 60
  // already reads row 60. Times before the start use the first row.
  for (const auto& [time, start] : {std::pair(-5, 0), {59, 0}, {60, 60}, {500, 120}}) {
    EXPECT_EQ(survival->GetValueExpTime(time).time, start);
  }
  EXPECT_THROW(survival->GetValueHpTime(0), std::out_of_range);
  // The highest treasure time reached counts: 300 lies between 240 and 600 and gives 240. Below
  // the lowest, 120, there is none.
  EXPECT_EQ(survival->GetHighscoreTreasure(300)->time, 240);
  EXPECT_FALSE(survival->GetHighscoreTreasure(100));

  int min = 0, max = 0;
  EXPECT_TRUE(survival->TryGetCrewPointThreshold(60, min, max));
  // The limits are cut, not rounded: 12.7 becomes 12 and 20.2 becomes 20.
  EXPECT_EQ(std::pair(min, max), std::pair(12, 20));
  // The time has to match a row exactly. A miss overwrites both outputs with -1, so earlier values
  // do not survive it.
  EXPECT_FALSE(survival->TryGetCrewPointThreshold(61, min, max));
  EXPECT_EQ(std::pair(min, max), std::pair(-1, -1));

  ExpectError("Enemy pool with id bats not found");
  const EnemyPoolConfig* pool = nullptr;
  EXPECT_FALSE(survival->TryGetEnemyPool("bats", pool));
}

TEST_F(ModeTablesTest, ArenaTopRewardsGoToTheTightestRow) {
  auto& arena = Table<ArenaPvPConfig>();
  EXPECT_FALSE(arena.GetTodayRewards(RankTier::Gold, 1).first);
  arena.todayTopRewards[RankTier::Gold] = FromJson<std::vector<RankItemRewards>>(
      Json::ParseStrict("[[10, [[0, 5]]], [3, [[0, 30]]], [3, [[0, 31]]], [50, [[0, 1]]]]"), JsonStyle::Asset);
  const auto amount = [](int quantity) { return Pointee(Field(&BaseItem::Quantity, quantity)); };
  // Rank 2 fits the limits 10, 3 and 50. The smallest wins although it is not listed first, and
  // both rows with limit 3 pay out together.
  EXPECT_THAT(arena.GetTodayRewards(RankTier::Gold, 2), Pair(true, ElementsAre(amount(30), amount(31))));
  // A rank beyond every limit gets the rewards of the widest row, 50.
  EXPECT_THAT(arena.GetTodayRewards(RankTier::Gold, 99), Pair(true, ElementsAre(amount(1))));
  EXPECT_THAT([&] { arena.GetBoonGenWeight(77); }, ThrowsMessage<std::out_of_range>(HasSubstr("boonTypeTag 77")));
}

TEST_F(ModeTablesTest, AWeeklyBonusNeedsTheElementOrTheWeapon) {
  const WeeklyEventConfig fire{.bonusId = 1, .bonusValue = 30}, any{.bonusId = -1, .bonusValue = 15};
  const WeeklyEventConfig weapon{.dungeonType = DungeonType::Equipment, .bonusId = 1, .bonusValue = 20};
  EXPECT_EQ(fire.BonusFor(HeroElementalType::Fire, {}), 30);
  // A default dungeon looks only at the element, so the matching weapon 1 does not help an Ice
  // hero. An id of -1 accepts any element.
  EXPECT_EQ(fire.BonusFor(HeroElementalType::Ice, 1), 0);
  EXPECT_EQ(any.BonusFor(HeroElementalType::Ice, {}), 15);
  // With the Equipment type only the weapon counts, and having none earns nothing even with a Fire
  // hero.
  EXPECT_EQ(weapon.BonusFor(HeroElementalType::Ice, 1), 20);
  EXPECT_EQ(weapon.BonusFor(HeroElementalType::Fire, {}), 0);
}

TEST_F(ModeTablesTest, MapModifiersDescribeThemselves) {
  UseTexts("mapmod", R"({"enrage": "Attack rises by {0}% every {1} seconds."})");
  const auto table = MakeTable<MapModifierScriptableObject>(R"({
    "AttributeBuff": [["up", "", ["Attack", 15, "AddPercent"]], ["down", "", ["Attack", -10, "Add"]]],
    "ModBuff": [{"id": "rage", "localize": "enrage", "prefabPath": "Rage",
                 "buffConfig": [["damage", 2.5, true], ["hidden", 4, false], ["time", 1.333, true]]}]
  })");
  EXPECT_THAT(table->GetMapModConfig("up")->GetLocalize(), AllOf(HasSubstr("+15%"), HasSubstr("4EC734")));
  // The number brings its own minus sign, and a plain Add shows no percent sign, so the markup
  // follows the 10 directly.
  EXPECT_THAT(table->GetMapModConfig("down")->GetLocalize(), AllOf(HasSubstr("-10<"), Not(HasSubstr("--"))));
  // The value flagged false takes no placeholder, so "time" becomes {1}, shown with two decimals
  // at most.
  EXPECT_EQ(table->GetMapModConfig("rage")->GetLocalize(), "Attack rises by 2.5% every 1.33 seconds.");
  EXPECT_EQ(table->GetMapModConfig("rage")->GetPrefabPath(), "MapMod/Rage.prefab");
}

}  // namespace
