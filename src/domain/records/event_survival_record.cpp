/*
 * Stores survival runs and finds the longest, overall or of one day, through one filtered scan
 * that gives null when no run counts. Of equally long runs the earliest stored wins.
 */
#include "domain/records/event_survival_record.h"

REGISTER_TYPE(EventSurvivalRoammingData)

namespace {

const BattleRecordItem* Longest(const EntryList<BattleRecordItem>& runs, auto counts) {
  const BattleRecordItem* longest = nullptr;
  for (const BattleRecordItem& run : runs) {
    if (counts(run) && (!longest || run.Duration > longest->Duration)) longest = &run;
  }
  return longest;
}

}  // namespace

bool EventSurvivalRecordUserData::AddRecord(const BattleRecordItem& record) {
  // Looked up before the new run is added, which would otherwise compete with itself. Entries keep
  // their address while the list grows, so `best` stays valid.
  const BattleRecordItem* best = MaximumTime();
  BattleRecords.push_back(record);
  return !best || record.Duration > best->Duration;
}

const BattleRecordItem* EventSurvivalRecordUserData::MaximumTime() const {
  return Longest(BattleRecords, [](const BattleRecordItem&) { return true; });
}

const BattleRecordItem* EventSurvivalRecordUserData::MaximumTimeInDay(DateTime now) const {
  return Longest(BattleRecords, [&](const BattleRecordItem& run) { return run.Time.DayOfYear() == now.DayOfYear(); });
}
