/*
 * Holds one quest's progress against its row of the table and picks the quest that a chain shows.
 * The count and the received mark live in the player's record, which is reached by pointer and so
 * must outlive the quest. A report passes the filters of TriggerQuest, goes through SetCount,
 * which tells the views, and on reaching the target calls the reporter back. Claim then closes the
 * quest until ResetQuest opens it again.
 */
#include "meta/quests/quest_runtime.h"

#include "config/quests/quest_config.h"
#include "domain/player/player_data.h"
#include "domain/records/quest_record.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/utils/item_rules.h"

namespace {

using enum QuestType;

/// Progress in quests of these types is reported as a state that was reached, and not as so many deeds.
constexpr QuestType kTypesThatKeepTheHighest[] = {
    DailyLogin,           CleanWorldCampaing,     LevelAccount,
    EventDiceDailyLogin,  EventLotteryDailyLogin, EventSummerDailyLogin,
    AnyLevelEquipment,    CleanFloorTower,        EquipEquipmentRarityPlus,
    ReachDailyQuestPoint, EventStarDailyLogin};

}  // namespace

void QuestRuntime::SetData(QuestUserData& userData, const BaseQuestConfig* config, QuestCategoryType category) {
  UserData = &userData;
  Config = config;
  Category = category;
  CanTrigger = false;
}

int QuestRuntime::QuestId() const { return UserData->Id; }
int QuestRuntime::Count() const { return UserData->Count; }
bool QuestRuntime::Received() const { return UserData->Received; }
bool QuestRuntime::IsComplete() const { return Config && Count() >= Config->count; }
float QuestRuntime::ProgressQuest() const { return Config ? static_cast<float>(Count()) / Config->count : 0; }

void QuestRuntime::SetCount(int count) {
  UserData->Count = count;
  OnRefresh(*this);
}

std::string QuestRuntime::GetCountUI() const { return std::to_string(Config ? Config->ShownCount(Count()) : Count()); }

QuestCalculatorType QuestRuntime::GetQuestCalculatorType() const {
  const bool keepsHighest = Config && std::ranges::count(kTypesThatKeepTheHighest, Config->questType) > 0;
  return keepsHighest ? QuestCalculatorType::Max : QuestCalculatorType::Count;
}

// A report that passes either adds up or raises the highest. With a target of 10 and a count of 8,
// a report of 5 gives 13, held at 10. In a quest that keeps the highest, a count of 3 becomes 5 on
// a report of 5, and a report of 2 is dropped.
void QuestRuntime::TriggerQuest(QuestType questType, int quantity, const QuestCallback& onComplete, int value) {
  if (!CanTrigger || !Config || questType != Config->questType) return;
  if (quantity < 1 || value != Config->value || IsComplete()) return;

  const bool keepsHighest = GetQuestCalculatorType() == QuestCalculatorType::Max;
  if (keepsHighest && Count() >= quantity) return;
  // The sum is taken in 64 bits, so that a huge report cannot overflow before it is cut to the
  // target.
  const int64_t reached = keepsHighest ? quantity : int64_t{Count()} + quantity;
  SetCount(static_cast<int>(std::min<int64_t>(reached, Config->count)));
  if (!IsComplete()) return;

  // Views have already heard OnRefresh by now. A complete quest refuses further reports, so this
  // runs once until the count is lowered.
  if (onComplete) onComplete(*this);
  ZQAnalyticsService::achievement(std::to_string(QuestId()), EnumName(Category));
}

void QuestRuntime::Claim() {
  if (!CanReceive()) return;
  UserData->Received = true;
  PlayerData::Manager().QuestRoammingData.Save();
}

void QuestRuntime::ResetQuest() {
  // Cleared before SetCount, whose OnRefresh would otherwise show listeners a quest still marked
  // as received.
  UserData->Received = false;
  SetCount(0);
}

void SortQuest::Sort() {
  // Reads Config unchecked, so a chain may hold only quests that have a row.
  Utils::ExchangeSortBy(quests, [](const QuestPtr& quest) { return quest->Config->count; });
}

QuestPtr SortQuest::GetQuest() const {
  if (quests.empty()) return nullptr;
  // Relies on Sort having run: with targets 5, 10 and 20, of which 5 is received, this gives the
  // quest for 10.
  const auto open = std::ranges::find(quests, false, &QuestRuntime::Received);
  return open == quests.end() ? quests.back() : *open;
}
