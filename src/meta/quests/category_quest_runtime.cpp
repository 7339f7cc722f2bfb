/*
 * Turns the table rows and saved progress of one category into runtime quests and passes game
 * events on to them. A filled list is not built again, so a rebuild needs Clear first. Progress
 * lives in the player's record, which is why dropping the runtime quests loses none of it. Trigger
 * leaves out battle pass quests that are not on offer.
 */
#include "meta/quests/category_quest_runtime.h"

#include "config/core/config_utils.h"
#include "config/core/row_queries.h"
#include "config/quests/quest_table.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/quest_record.h"

QuestCategoryUserData& CategoryQuestRuntime::Record() const {
  return PlayerData::Manager().QuestRoammingData->GetQuestCategory(Category, Id);
}

std::vector<const BaseQuestConfig*> CategoryQuestRuntime::ReadRows() const {
  const auto table = ConfigUtils::GetDatabase<QuestScriptableObject>();
  const bool hasNormalPass = PlayerData::Manager().GamePassRoamingData->timeStartBattlePassNormal > 0;
  // A started normal pass swaps the table of the daily quests alone, and that table is taken
  // whole, without regard to Id.
  if (Category != QuestCategoryType::DailyQuest || !hasNormalPass) return table->GetQuestConfig(Category, Id);

  std::vector<const BaseQuestConfig*> rows;
  // Points into the table instead of copying, so the table has to outlive the quests that are
  // built from these rows.
  for (const BaseQuestConfig& row : table->dailyQuestNormalNew) rows.push_back(&row);
  return rows;
}

void CategoryQuestRuntime::SetData(bool canTrigger, int value) {
  Id = value;
  CanTrigger = canTrigger;
  Init(canTrigger, value);
}

void CategoryQuestRuntime::Init(bool canTrigger, int value) {
  // A filled list keeps its quests and their CanTrigger, even when value names another list.
  if (!quests.empty()) return;
  Id = value;
  _sortQuest.clear();
  QuestCategoryUserData& record = Record();
  Config = ReadRows();
  for (const BaseQuestConfig* row : Config) {
    const auto quest = std::make_shared<QuestRuntime>(record.GetQuestUserData(row->questId), row, Category);
    quest->CanTrigger = canTrigger;
    quests.push_back(quest);
    GetSortQuest(row->questType).Add(quest);
  }
  for (SortQuest& chain : _sortQuest) chain.Sort();
}

void CategoryQuestRuntime::SetTrigger(bool canTrigger, int value) {
  Id = value;
  // Passing false never stops a list from counting. A list that already counts and has quests
  // needs nothing more.
  if (!canTrigger || (CanTrigger && !quests.empty())) return;
  SetData(true, value);
  // SetData leaves a filled list alone, so quests that were built while counting was off have to
  // be switched on one by one.
  for (const QuestPtr& quest : quests) quest->CanTrigger = true;
}

void CategoryQuestRuntime::Clear() {
  quests.clear();
  _sortQuest.clear();
}

QuestPtr CategoryQuestRuntime::GetQuest(int id) {
  const auto found = std::ranges::find(quests, id, &QuestRuntime::QuestId);
  if (found != quests.end()) return *found;
  // The added quest joins no chain. It also makes the list non-empty, after which Init builds
  // nothing, so build the list before asking for an id.
  return quests.emplace_back(
      std::make_shared<QuestRuntime>(Record().GetQuestUserData(id), GetQuestConfig(id), Category));
}

const BaseQuestConfig* CategoryQuestRuntime::GetQuestConfig(int questId) const {
  const auto found = std::ranges::find(Config, questId, &BaseQuestConfig::questId);
  return found == Config.end() ? nullptr : *found;
}

SortQuest& CategoryQuestRuntime::GetSortQuest(QuestType questType) {
  return FindOrAddRow(_sortQuest, &SortQuest::questType, questType);
}

std::vector<QuestPtr> CategoryQuestRuntime::GetQuestsSort() const {
  std::vector<QuestPtr> current;
  for (const SortQuest& chain : _sortQuest) {
    if (QuestPtr quest = chain.GetQuest()) current.push_back(std::move(quest));
  }
  return current;
}

bool CategoryQuestRuntime::CanClaim() const {
  if (std::ranges::any_of(quests, &QuestRuntime::CanReceive)) return true;
  return Category == QuestCategoryType::DailyQuest && PlayerData::Manager().DailyQuestRoammingData->CanClaimChest();
}

bool CategoryQuestRuntime::CanClaimAchievement() const {
  return std::ranges::any_of(GetQuestsSort(), &QuestRuntime::CanReceive);
}

// An empty list counts as fully claimed.
bool CategoryQuestRuntime::IsClaimedAllQuest() const { return std::ranges::all_of(quests, &QuestRuntime::Received); }

bool CategoryQuestRuntime::IsOnOffer(const QuestRuntime& quest) const {
  const auto& pass = PlayerData::Manager().BattlePassRoammingData;
  switch (Category) {
    case QuestCategoryType::BattlePassDaily:
      return std::ranges::count(pass->dailyQuests, quest.QuestId()) > 0;
    case QuestCategoryType::BattlePassSeason: {
      const auto* row = dynamic_cast<const BattlePassQuestConfig*>(quest.Config);
      // A premium quest without IsPremiumPlus makes no progress, although its id is in the
      // season's list. A row of another type fails the cast and is not on offer either.
      return row && std::ranges::count(pass->seasonQuestAll, row->questId) > 0 &&
             (!row->isPremium || pass->IsPremiumPlus);
    }
    default:
      return true;
  }
}

// The loops below run over a copy, because whoever hears of a quest's progress may rebuild the list.

void CategoryQuestRuntime::Trigger(QuestType questType, int count, const QuestCallback& onComplete, int value) {
  for (const QuestPtr& quest : std::vector(quests)) {
    if (IsOnOffer(*quest)) quest->TriggerQuest(questType, count, onComplete, value);
  }
}

void CategoryQuestRuntime::TriggerQuestEquipEquipmentRarityPlus(const std::vector<int>& currentRarityPluses,
                                                                const QuestCallback& onComplete) {
  for (const QuestPtr& quest : std::vector(quests)) {
    if (!quest->Config) continue;
    const int least = quest->Config->value;
    // Each quest sets its own threshold, so the items are counted anew for each. With codes 31, 40
    // and 42 and a threshold of 40, the count is 2.
    const auto worn = std::ranges::count_if(currentRarityPluses, [least](int code) { return code >= least; });
    quest->TriggerQuest(QuestType::EquipEquipmentRarityPlus, static_cast<int>(worn), onComplete, least);
  }
}

void CategoryQuestRuntime::ResetQuests() {
  for (const QuestPtr& quest : std::vector(quests)) quest->ResetQuest();
  // Works on an unbuilt list too: the loop above then has nothing to do, and the saved entries
  // under the current Id are still reset.
  for (QuestUserData& saved : Record().quests) saved.Reset();
  PlayerData::Manager().QuestRoammingData.Save();
}
