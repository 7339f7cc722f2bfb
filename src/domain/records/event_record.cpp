/*
 * Manages the progress in the weekly events: entries are made on first request and wiped or
 * exchanged when the season changes, and special drops and the chosen reward are worked out from
 * them. `FixData` starts a task that waits for the synced clock and then converts old cards and
 * wins in the record.
 */
#include "domain/records/event_record.h"

#include <algorithm>

#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/wait.h"

REGISTER_TYPE(EventRoammingData)

namespace {

/// The store keeps even a replaced record, and tasks end before the store and the clock do.
Task<> MigrateWhenSynced(EventRoammingData* record, TimeManager* clock) {
  co_await WaitUntil([clock] { return clock->IsSyncedTimeWithServer; });

  const DateTime now = clock->Now();
  const auto isRunning = [&](const auto& card) { return card && card->IsAvailable(DungeonSweepCard::kDuration, now); };
  // One running card is enough to start the new one, which counts from now whatever the old ones
  // had left. Clearing both keeps a later `FixData` from starting it again.
  if (isRunning(record->weaponDungeonSweepCard) || isRunning(record->heroDungeonSweepCard)) {
    record->weaponDungeonSweepCard.reset();
    record->heroDungeonSweepCard.reset();
    record->dungeonSweepCard.lastTimeEnabled = now;
  }

  for (const WeeklyEventUserData& event : record->WeeklyEvent) {
    for (const WeeklyEventDifficultyUserData& result : event.Achievement) {
      if (result.maxDifficultyWin == WorldDifficultyType::None) continue;
      auto& sweepable = record->GetSweepEventUserData(event.EventId).Difficulties;
      if (std::ranges::count(sweepable, result.Difficulty) == 0) sweepable.push_back(result.Difficulty);
    }
  }
}

}  // namespace

// `GetDifficulty` adds a missing entry, so even asking can make `Achievement` grow.
bool WeeklyEventUserData::IsDropedSpecialItem(WorldDifficultyType difficultyType) {
  using enum WorldDifficultyType;
  const bool lower = difficultyType == Easy || difficultyType == Medium;
  return GetDifficulty(lower ? Easy : Hard).IsDropedSpecialItem ||
         GetDifficulty(lower ? Medium : Nightmare).IsDropedSpecialItem;
}

void WeeklyEventUserData::ValidateEquipmentReward(ItemPtr& reward) const {
  if (EquipmentReward && reward && reward->ItemType == ItemType::Equipment) reward = EquipmentReward;
}

void EventRoammingData::FixData(TimeManager& instanceTime) { MigrateWhenSynced(this, &instanceTime).Forget(); }

WeeklyEventUserData& EventRoammingData::GetWeeklyEvent(int eventId) {
  // Each call makes another blank, so nothing written to one shows up in the next.
  if (eventId == -1) return blanks.push_back({.EventId = eventId});
  return WeeklyEvent.FindOrAdd(&WeeklyEventUserData::EventId, eventId);
}

void EventRoammingData::CheckAndResetWeeklyEvent(int64_t seasionId) {
  if (weeklyEventSeason == seasionId) return;
  // `Enter` is given the number of the season being left, so this comes before the assignment
  // below.
  if (!Periods::Enter("weekly_events", weeklyEventSeason, seasionId, WeeklyEvent)) WeeklyEvent.clear();
  weeklyEventSeason = seasionId;
}

bool EventRoammingData::IsNew(int eventId) const {
  return std::ranges::any_of(WeeklyEvent, [&](const WeeklyEventUserData& event) {
    return event.IsNew && (eventId == -1 || event.EventId == eventId);
  });
}
