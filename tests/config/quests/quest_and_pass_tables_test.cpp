/*
 * Checks quests and the passes that reward progress. The quest tests cover the wording built from
 * type, value and count, and the choice of quests by category, day and lane. The pass tests cover
 * unlock days, level lists by season, the conversion of spreadsheet rows into groups and lanes,
 * and the summing of rewards. Several tests hinge on the fallback used when a season, set or level
 * has no entry of its own.
 */
#include <gmock/gmock.h>

#include "config/passes/account_pass_table.h"
#include "config/passes/battle_pass_table.h"
#include "config/passes/game_pass_table.h"
#include "config/quests/quest_table.h"
#include "support/config_test.h"
#include "support/own_texts.h"

namespace {

using testing::ElementsAre;

using QuestAndPassTablesTest = ConfigTest;

// Keeps the order of the quests, so the ElementsAre checks below also test their order.
std::vector<int> IdsOf(const auto& quests) {
  std::vector<int> ids;
  for (const BaseQuestConfig* quest : quests) ids.push_back(quest->questId);
  return ids;
}

TEST_F(QuestAndPassTablesTest, AQuestNamesItsTargetAndSubject) {
  UseTexts("quest", R"({"levelaccount_desc": "Reach account level {0}", "useheroelementid_desc": "Spend {0} {1}",
                        "equipequipmentrarityplus_desc": "Wear pieces that are {1} or better: {0}",
                        "levelupheroid_desc": "Level up {1}: {0}", "openequipmentbanerboxevent_desc": "Open the {1} or the {2}: {0}"})");
  UseTexts("shop", R"({"gacha_equipment_baner_title": "Royal Chest", "gacha_equipment_banner_title": "Royal Chest",
                       "gacha_equipment_event_banner_title": "Festival Chest", "equipmentbaner": "Royal Chest"})");
  UseTexts("common", R"({"epic": "Epic"})");
  UseTexts("item", R"({"hero_element_1": "Fire Essence"})");
  UseTexts("hero", R"({"hero_name_0001": "Nettle"})");
  // The count normally fills {0} and the subject drawn from the value fills {1}. LevelAccount
  // shows one more than its count, 9 + 1 = 10. A rarity value holds the rarity in its tens and the
  // plus signs in its units, so 32 reads as Epic++.
  const std::tuple<QuestType, int, const char*> cases[] = {
      {QuestType::LevelAccount, 0, "Reach account level 10"},
      {QuestType::EquipEquipmentRarityPlus, 32, "Wear pieces that are Epic++ or better: 9"},
      {QuestType::UseHeroElementId, 1, "Spend 9 Fire Essence"},
      {QuestType::LevelUpHeroId, 1, "Level up Nettle: 9"},
      {QuestType::OpenEquipmentBanerBoxEvent, 0, "Open the Royal Chest or the Festival Chest: 9"}};
  for (const auto& [type, value, text] : cases) {
    BaseQuestConfig quest;
    quest.questType = type;
    quest.value = value;
    quest.count = 9;
    // The key follows from the type's name in lower case, so the texts above have to use exactly
    // these spellings.
    quest.description = {"quest", EnumLowerName(type) + "_desc"};
    EXPECT_EQ(quest.GetDescription(), text);
  }
}

TEST_F(QuestAndPassTablesTest, QuestsAreChosenByCategoryDayAndLane) {
  const auto table = MakeTable<QuestScriptableObject>(R"({
    "seasonQuest": [{"questId": 1}, {"questId": 2, "slot": 3}, {"questId": 3, "slot": 4}, {"questId": 4, "isPremium": true}],
    "eventDiceQuest": [[5]], "eventDiceQuest1": [[6]],
    "eventStar": [["HeroStarEvent", [{"questId": 7, "category": "SevenDay"}, {"questId": 8}]]]})");
  // On day 3 the quest in slot 4 is still locked, quest 1 is excluded by the id passed in, and
  // quest 4 belongs to the premium lane.
  EXPECT_THAT(IdsOf(table->GetSeasonQuestNormalUnlock(3, {1})), ElementsAre(2));
  EXPECT_THAT(IdsOf(table->GetSeasonQuestPremiumUnlock(3, {})), ElementsAre(4));
  EXPECT_THAT(IdsOf(table->GetQuestConfig(QuestCategoryType::EventDice, 1)), ElementsAre(6));
  // Set 2 has no quests here, so the plain list answers for it.
  EXPECT_THAT(IdsOf(table->GetQuestConfig(QuestCategoryType::EventDice, 2)), ElementsAre(5));
  // Quest 7 is marked SevenDay and is left out of the daily list; quest 8 names no category and
  // counts as daily.
  EXPECT_THAT(IdsOf(table->GetQuestConfig(QuestCategoryType::EventStarDaily, 0)), ElementsAre(8));
}

TEST_F(QuestAndPassTablesTest, QuestUnlocksFollowTheDay) {
  const auto pass = MakeTable<BattlePassScriptableObject>(R"({"unlockQuestBattlePassConfig": [[1], [5]]})");
  EXPECT_EQ(pass->GetUnlockQuest(0), nullptr);
  EXPECT_EQ(pass->GetUnlockQuest(5)->day, 5);
  // The next unlock lies strictly after the given day, so day 5 does not find itself and gives
  // null.
  EXPECT_EQ(pass->GetNextUnlockQuest(1)->day, 5);
  EXPECT_EQ(pass->GetNextUnlockQuest(5), nullptr);
}

TEST_F(QuestAndPassTablesTest, OnlyTheFirstTwoSeasonsHaveLevelsOfTheirOwn) {
  const auto pass = MakeTable<BattlePassScriptableObject>("{}");
  // Addresses are compared because both lists are empty and would look equal by content. Season 7
  // has no list of its own and gets the common one.
  EXPECT_EQ(&pass->GetBattlePassConfig(2), &pass->battlePassLevelConfig2);
  EXPECT_EQ(&pass->GetBattlePassConfig(7), &pass->battlePassLevelConfig0);
}

TEST_F(QuestAndPassTablesTest, SpreadsheetRowsFillTheLanesOfAGamePass) {
  const auto table = MakeTable<GamePassScriptableObject>("{}");
  const auto pass = table->GetOrCreate(GamePassCategoryType::BattlePassNormal);
  // Both rows describe the same level. The second adds a free reward and the other product id, and
  // its 0 does not overwrite the 50 experience points. The three rewards of a row belong to the
  // free, premium and second premium lanes, and a quantity of 0 adds nothing to its lane.
  for (const char* row : {R"(["EventLottery", 1, 2, 50, "a", "", [[0, 5], [0, 0], [0, 7]]])",
                          R"(["EventLottery", 1, 2, 0, "", "b", [[0, 6]]])"}) {
    pass->Convert(FromJson<GamePassLevelConfigCsv>(Json::ParseStrict(row), JsonStyle::Asset));
  }
  const GamePassLevelConfig& level = pass->group.at(0).levels.at(0);
  // The pass keeps the category it was created for, although the rows name EventLottery.
  EXPECT_EQ(pass->categoryType, GamePassCategoryType::BattlePassNormal);
  EXPECT_EQ(pass->group.at(0).productId + pass->group.at(0).productId2, "ab");
  EXPECT_EQ(std::tuple(level.exp, level.rewardsFree.size(), level.rewardsPremium.size(), level.rewardsPremium2.size()),
            std::tuple(50, 2u, 0u, 1u));
  // A pass made by GetOrCreate is not found by GetCategory, so the caller has to keep the returned
  // pointer.
  EXPECT_EQ(table->GetCategory(GamePassCategoryType::BattlePassNormal), nullptr);
}

TEST_F(QuestAndPassTablesTest, ALevelPassSumsItsLanesWithoutChangingThem) {
  const auto pass = MakeTable<AccountPassScriptableObject>(
      R"({"Config": {"Groups": [[7, 0, 9, [["", [[1, [0, 5]], [2, [0, 6]]]], ["paid", [[1, [0, 9]]]]]], [8, 10, 19]]}})");
  // A group covers its levels with both ends included: 9 is the last level of group 7 and 10 the
  // first of group 8. A level past every group gets the last one.
  EXPECT_THAT((std::array{pass->FindGroup(9), pass->FindGroup(10), pass->FindGroup(99)}), ElementsAre(7, 8, 8));
  AccountPassGroupConfigData& group = pass->Config.GetOrCreate(7);
  EXPECT_EQ(group.GetTotalReward().at(0)->Quantity, 20);
  // Runs after the group total of 5 + 6 + 9 = 20 on purpose: the lane must still give 5 + 6 = 11,
  // which it would not if summing had added to the stored items.
  EXPECT_EQ(group.GetOrCreateCol("").GetTotalReward().at(0)->Quantity, 11);
}

}  // namespace
