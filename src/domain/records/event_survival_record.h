#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "domain/records/battle_record_item.h"
#include "domain/records/entry_list.h"

/// The survival runs since the best score was last claimed.
struct EventSurvivalRecordUserData {
  /// Tells whether it is a new best.
  bool AddRecord(const BattleRecordItem& record);
  /// The longest run, of equals the earliest; null when there is none.
  const BattleRecordItem* MaximumTime() const;
  /// The longest of the runs on this day of the year, in whatever year. Null when there is none.
  const BattleRecordItem* MaximumTimeInDay(DateTime now) const;

  EntryList<BattleRecordItem> BattleRecords;
  FIELDS(EventSurvivalRecordUserData, BattleRecords)
};

/// The keys of today's modifiers. Those of the player are empty before the first day.
struct EventSurvivalBuffUserData {
  std::string UserDebuffYesterday;
  std::string UserDebuffToday;
  std::vector<std::string> EnemiesBuff;
  FIELDS(EventSurvivalBuffUserData, UserDebuffYesterday, UserDebuffToday, EnemiesBuff)
};

/// One season's progress in the survival event.
struct EventSurvivalUserData {
  bool AddRecord(const BattleRecordItem& record) { return Records.AddRecord(record); }
  void ClaimBestScoreRewards() {
    IsClaimedBesScoreRewards = true;
    Records = {};
  }

  EventSurvivalBuffUserData BuffGen;
  EventSurvivalRecordUserData Records;
  bool IsClaimedBesScoreRewards = false;  // today
  int CountPlay = 0;                      // today
  FIELDS(EventSurvivalUserData, BuffGen, Records, IsClaimedBesScoreRewards, CountPlay)
};

/// The player's progress in the survival event.
struct EventSurvivalRoammingData {
  int SeasonId = 0;
  EventSurvivalUserData UserData;
  int64_t timeRefreshDay = 0;
  FIELDS(EventSurvivalRoammingData, SeasonId, UserData, timeRefreshDay)
};
