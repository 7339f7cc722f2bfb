/*
 * Works out which day of the newcomers' event it is, and from that which quests can be claimed and
 * whether the event still runs. IsInitialized sorts the quests into one page per day, and Refresh
 * compares the login day with the last known one, enables the quests of the days reached and tells
 * its listeners. The start time, the days looked at and the claimed chests are kept in the
 * player's record, while the pages and the current day live only in memory.
 */
#include "meta/seven_days/seven_day_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/quest_chest_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "ui/framework/features/feature_checks.h"

namespace {

constexpr int64_t kDaySeconds = TimeManager::TIME_SECONDS_OF_DAY;

SevenDayRoammingData& Record() { return *PlayerData::Manager().SevenDayRoammingData; }
const std::vector<ChestMilestoneConfig>& Chests() {
  return ConfigUtils::GetDatabase<SevenDayScriptableObject>()->chest;
}
int64_t SinceStart() { return TimeManager::Instance().NowInSeconds() - Record().timeStart; }
// The cast throws for a config of another type, and Config must not be null, so callers test it
// first.
int DayOf(const QuestRuntime& quest) { return dynamic_cast<const SevenDayQuestConfig&>(*quest.Config).day; }

}  // namespace

void DayQuestRuntime::InitQuest(QuestManager& questManager) {
  // Lets the popup call this at each redraw without adding quests twice. A page that is still
  // empty is searched for again.
  if (!quests.empty()) return;
  isInitQuests = true;
  for (const QuestPtr& quest : questManager.GetCategoryQuestRuntime(QuestCategoryType::SevenDay)->GetQuests()) {
    if (quest->Config && DayOf(*quest) == day) quests.push_back(quest);
  }
}

bool DayQuestRuntime::CanShowNotiQuest() const {
  return std::ranges::any_of(quests, [](const QuestPtr& quest) { return quest->CanReceive(); });
}

void SevenDayController::IsInitialized(const std::vector<QuestPtr>& data) {
  if (!TimeManager::Instance().IsSyncedTimeWithServer) return;
  if (IsInit) return Refresh();
  for (const QuestPtr& quest : data) {
    // Pages that InitQuest has filled are passed over, or their quests would be listed twice.
    if (quest->Config && !GetDay(DayOf(*quest)).isInitQuests) GetDay(DayOf(*quest)).quests.push_back(quest);
  }
  // Set only after the loop above, because a flag set at a day's first quest would shut out the
  // rest of that day.
  for (int day = 0; day < kDays; ++day) GetDay(day).isInitQuests = true;
  Refresh();
  IsInit = true;
}

void SevenDayController::Refresh() {
  const int day = GetDayLogin();
  if (day == CurrentDay) return;
  CurrentDay = day;
  // Starts from 0 to include days on which the player stayed away, and stops at 6, so on login day
  // 9 all seven pages are covered.
  for (int open = 0; open <= std::min(CurrentDay, kDays - 1); ++open) {
    for (const QuestPtr& quest : GetDay(open).quests) quest->CanTrigger = true;
  }
  onRefresh();
}

DayQuestRuntime& SevenDayController::GetDay(int day) {
  const auto found = std::ranges::find(days, day, &DayQuestRuntime::day);
  if (found != days.end()) return *found;
  // Pages are made on demand, and adding one can move the others, so a reference from an earlier
  // GetDay must not be kept across a call for a new day.
  return days.emplace_back(DayQuestRuntime{.day = day});
}

int SevenDayController::GetDayLogin() const {
  // Whole days, rounded down: with days of 86400 seconds, 200000 seconds give 2. A start of 0
  // means that none is set and counts as the first day.
  return Record().timeStart == 0 ? 0 : static_cast<int>(SinceStart() / kDaySeconds);
}

const ChestMilestoneConfig& SevenDayController::GetSevenDayConfig(int index) {
  // An index out of range falls back to the nearest chest, -1 to the first and 99 to the last. The
  // list must not be empty.
  return Chests().at(std::clamp<int>(index, 0, std::ssize(Chests()) - 1));
}

const ChestMilestoneConfig& SevenDayController::LastConfig() { return Chests().back(); }

bool SevenDayController::CanShowNotiQuest() {
  // Leaves out days still to come, whose quests may be done but cannot be claimed yet.
  for (int day = 0; day <= std::min(CurrentDay, kDays - 1); ++day) {
    if (CanShowNotiQuest(day)) return true;
  }
  return false;
}

bool SevenDayController::UnlockNewDay() const {
  for (int day = 0; day < kDays; ++day) {
    if (UnlockNewDay(day)) return true;
  }
  return false;
}

bool SevenDayController::UnlockNewDay(int day) const {
  return IsInit && IsUnlockDay(day) && Record().GetNewDay(day).value == 0;
}

void SevenDayController::OpenDay(int day) {
  // The popup calls this at each redraw, so the record is saved only the first time a day is
  // looked at.
  if (Record().GetNewDay(day).value != 0) return;
  Record().GetNewDay(day).value = 1;
  PlayerData::Manager().SevenDayRoammingData.Save();
}

bool SevenDayController::IsUnlock() { return Utils::IsUnlockFeature(EFeature::Seven_Day); }

bool SevenDayController::IsEnd() { return SinceStart() >= kSeconds; }

bool SevenDayController::CanShowButtonInMainMenu() const {
  if (!IsUnlock() || IsEnd()) return false;
  // The button stays while either a chest or a quest is left to claim.
  return !Record().ClaimedAll() ||
         !questManager->GetCategoryQuestRuntime(QuestCategoryType::SevenDay)->IsClaimedAllQuest();
}

int64_t SevenDayController::GetTimeRemain() {
  // Falls below zero once the event has ended, while 0 can also mean that the clock is not synced.
  return TimeManager::Instance().IsSyncedTimeWithServer ? kSeconds - SinceStart() : 0;
}

ItemList SevenDayController::GetClaimAll() {
  ItemList items;
  for (int day = 0; day <= std::min(CurrentDay, kDays - 1); ++day)
    std::ranges::move(GetClaimAll(day), std::back_inserter(items));
  return items;
}

ItemList SevenDayController::GetClaimAll(int day) {
  ItemList items;
  for (const QuestPtr& quest : GetDay(day).quests) {
    if (!quest->CanReceive()) continue;
    std::ranges::move(Utils::ConvertBaseItem(quest->Config->rewards), std::back_inserter(items));
    quest->Claim();
  }
  return items;
}
