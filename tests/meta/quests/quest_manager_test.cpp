#include "meta/quests/quest_manager.h"

#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/items/item_state.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_record.h"
#include "domain/records/season_event_records.h"
#include "domain/time/time_manager.h"
#include "support/player_test.h"

namespace {

using enum QuestType;

class QuestManagerTest : public PlayerTest {
 protected:
  struct Row {
    QuestType type;
    int count;
    // Narrows the quest to one hero, element or shard id, or gives a threshold, depending on the
    // type.
    int value = 0;
  };

  // Both answers are empty at first, so no event runs until a test fills in a field.
  struct Events : Object, IQuestEvents {
    std::optional<int> EventConfigId(QuestCategoryType) override { return configId; }
    std::optional<EventStarConfig> RunningStarEvent() override { return star; }

    std::optional<int> configId;
    std::optional<EventStarConfig> star;
  };

  QuestManagerTest() { quests.gameData = events; }

  static QuestScriptableObject& Table() { return *ConfigUtils::GetDatabase<QuestScriptableObject>(); }

  /// Their ids are their positions.
  CategoryQuestRuntime& Weekly(std::initializer_list<Row> rows) {
    auto& list = Table().weeklyQuestNormal;
    // The shared table is changed in place, and the runtime is asked for last so that it is built
    // from these rows.
    list.clear();
    for (const Row& row : rows) {
      GotoableQuestConfig& quest = list.emplace_back();
      // The row is already in the list, so the first one gets 1 - 1 = 0.
      quest.questId = static_cast<int>(list.size()) - 1;
      quest.questType = row.type;
      quest.count = row.count;
      quest.value = row.value;
    }
    return *quests.GetCategoryQuestRuntime(QuestCategoryType::WeeklyQuest);
  }

  static std::vector<int> Counts(const CategoryQuestRuntime& list) {
    std::vector<int> counts;
    for (const QuestPtr& quest : list.GetQuests()) counts.push_back(quest->Count());
    return counts;
  }

  // Declared before the manager that uses it, so that it is destroyed after it.
  Events events;
  QuestManager quests;
};

TEST_F(QuestManagerTest, ReportsAddUpOrKeepTheHighestAndCompleteOnce) {
  const auto& list = Weekly({{PlayTower, 6}, {LevelAccount, 9}, {LevelUpHeroId, 5, 2}});
  int completions = 0;
  for (const int amount : {3, -1, 5, 2}) {
    // Other categories may hold quests of the same type, so completions are counted for the weekly
    // list alone.
    quests.Trigger(PlayTower, amount, [&](QuestRuntime& quest) { completions += quest.Category == list.Category; });
    quests.Trigger(LevelAccount, amount);
  }
  quests.Trigger(LevelUpHeroId, 1, {}, true, 2);
  quests.Trigger(LevelUpHeroId, 1, {}, true, 3);
  // PlayTower adds up and stops at 6. LevelAccount keeps the highest report, 5, where a sum would
  // have given 9. Of the two hero reports, the one for hero 2 counts.
  EXPECT_EQ(Counts(list), (std::vector{6, 5, 1}));
  // The third report completes PlayTower. The fourth arrives at a full quest and must not complete
  // it again.
  EXPECT_EQ(completions, 1);
  // Levels are stored from 0 and shown from 1, so a count of 5 reads "6".
  EXPECT_EQ(list.GetQuests()[1]->GetCountUI(), "6");
}

TEST_F(QuestManagerTest, ChangesOfCurrencyCountByTheirDirection) {
  const auto& list = Weekly({{GetGem, 99},
                             {UseGem, 99},
                             {GetCoin, 99},
                             {UseHeroElementId, 99, 1},
                             {UseAnyHeroElement, 99},
                             {GetHeroShardId, 99, 1},
                             {GetAnyHeroShard, 99}});
  // Gains are 7 and 10, the loss is 3. The Get quests count 7 + 10 = 17, the Use quests 3. Quests
  // with id 1 leave out the gain of 10, which has id 2.
  for (const ItemType type : {ItemType::Gem, ItemType::HeroElement, ItemType::HeroShard}) {
    quests.HandleQuestChangeCurrency({type, 7, 1});
    quests.HandleQuestChangeCurrency({type, -3, 1});
    quests.HandleQuestChangeCurrency({type, 10, 2});
  }
  // An amount beyond 32 bits must fill the quest to 99. Cut down to 32 bits it would be 0.
  quests.HandleQuestChangeCurrency({ItemType::Coin, int64_t{1} << 32, 0});
  EXPECT_EQ(Counts(list), (std::vector{17, 3, 99, 3, 3, 7, 17}));
}

TEST_F(QuestManagerTest, AChainShowsOneQuestAtATime) {
  auto& list = Weekly({{PlayTower, 10}, {PlayTower, 5}, {PlayTower, 20}});
  // One report fills all three quests, whose targets are out of order in the table. The sorted
  // list must still offer 5, then 10, then 20.
  quests.Trigger(PlayTower, 20);
  for (const int target : {5, 10, 20}) {
    EXPECT_TRUE(list.CanClaimAchievement());
    EXPECT_EQ(list.GetQuestsSort().at(0)->Config->count, target);
    list.GetQuestsSort().at(0)->Claim();
  }
  // Once everything is claimed, the last quest of the chain stays in view.
  EXPECT_EQ(list.GetQuestsSort().at(0)->Config->count, 20);
  EXPECT_TRUE(list.IsClaimedAllQuest());

  // Id 77 has no row in the table, but its saved count must be reset with the others.
  QuestUserData& retired = Player().QuestRoammingData->GetQuestCategory(list.Category, 0).GetQuestUserData(77);
  retired.Count = 4;
  list.ResetQuests();
  EXPECT_EQ(Counts(list), (std::vector{0, 0, 0}));
  EXPECT_EQ(retired.Count, 0);
}

TEST_F(QuestManagerTest, ReportsSaveOnceASecondAtMost) {
  Weekly({{PlayTower, 99}});
  // Compares the saved text of the record before and after one report, so it notices a write and
  // not just a changed count.
  const auto saves = [&](bool canSave) {
    const std::string before = Saved(Player().QuestRoammingData).Dump();
    quests.Trigger(PlayTower, 1, {}, canSave);
    return Saved(Player().QuestRoammingData).Dump() != before;
  };
  // More than a second has to pass before a save is allowed. The third report falls within a
  // second of the saved one, and is not written until time has passed again.
  Run(1.1);
  EXPECT_FALSE(saves(false));
  EXPECT_TRUE(saves(true));
  EXPECT_FALSE(saves(true));
  Run(1.1);
  EXPECT_TRUE(saves(true));
}

TEST_F(QuestManagerTest, WornEquipmentCountsFromARarityUp) {
  auto& list = Weekly({{EquipEquipmentRarityPlus, 6, 31}});
  list.TriggerQuestEquipEquipmentRarityPlus({30, 31, 40}, {});
  list.TriggerQuestEquipEquipmentRarityPlus({40}, {});
  // Of 30, 31 and 40, two reach the threshold of 31. The later report of one item neither lowers
  // this count nor adds to it.
  EXPECT_EQ(Counts(list), std::vector{2});
}

TEST_F(QuestManagerTest, ThePassCountsOnlyWhatItOffers) {
  const BattlePassQuestConfig& premium = *Table().GetSeasonQuestPremiumUnlock(99, {}).at(0);
  CategoryQuestRuntime& season = *quests.GetCategoryQuestRuntime(QuestCategoryType::BattlePassSeason);
  const auto report = [&] {
    quests.Trigger(premium.questType, 1, {}, false, premium.value);
    return season.GetQuest(premium.questId)->Count();
  };
  auto& pass = *Player().BattlePassRoammingData;
  pass.IsPremiumPlus = true;
  EXPECT_EQ(report(), 0);
  // The quest counts when it is both offered and its paid lane is open. The three reports try the
  // lane alone, the offer alone, and both.
  pass.seasonQuestAll = {premium.questId, 987654};
  pass.IsPremiumPlus = false;
  EXPECT_EQ(report(), 0);

  // An id without a row still yields a quest object, which must never become claimable.
  const QuestPtr retired = season.GetQuest(987654);
  pass.IsPremiumPlus = true;
  EXPECT_EQ(report(), 1);
  EXPECT_FALSE(retired->CanReceive());
}

TEST_F(QuestManagerTest, TheDailySetChangesOnceTheNormalPassHasBegun) {
  const auto firstRow = [&] {
    // The manager keeps the runtimes it has built. Without Clear the list from before the pass
    // began would be returned again.
    quests.Clear();
    return quests.GetCategoryQuestRuntime(QuestCategoryType::DailyQuest)->GetQuests().at(0)->Config;
  };
  EXPECT_EQ(firstRow(), &Table().dailyQuestNormal[0]);
  Player().GamePassRoamingData->timeStartBattlePassNormal = 1;
  EXPECT_EQ(firstRow(), &Table().dailyQuestNormalNew[0]);
}

TEST_F(QuestManagerTest, AnEventCountsOnceItRunsAndIsArmed) {
  EXPECT_TRUE(quests.GetCategoryQuestRuntime(QuestCategoryType::EventDice)->GetQuests().empty());
  events.configId = 1;
  const QuestPtr quest = quests.GetCategoryQuestRuntime(QuestCategoryType::EventDice)->GetQuests().at(0);
  EXPECT_EQ(quest->Config, &Table().eventDiceQuest1[0]);
  // This arms the event according to its feature, which is locked, so the report is ignored. The
  // direct SetTrigger afterwards arms it regardless.
  quests.SetTriggerEventDice();
  quests.Trigger(quest->Config->questType, 1);
  EXPECT_EQ(quest->Count(), 0) << "its feature is locked";
  quests.EventDice.SetTrigger(true, 1);
  quests.Trigger(quest->Config->questType, 1);
  EXPECT_EQ(quest->Count(), 1);
}

TEST_F(QuestManagerTest, AStarEventThatTheTableLacksHasNoQuests) {
  const DateTime now = TimeManager::Instance().Now();
  for (const int id : {1, 9, -1}) {
    // The event runs from yesterday to tomorrow in each round, so the id alone decides. Ids 9 and
    // -1 give an empty list, not an error.
    events.star = EventStarConfig{{0, now.AddDays(-1), now.AddDays(1), true}, id};
    EXPECT_EQ(quests.GetCategoryQuestRuntime(QuestCategoryType::EventStarDaily)->GetQuests().empty(), id != 1);
  }
}

}  // namespace
