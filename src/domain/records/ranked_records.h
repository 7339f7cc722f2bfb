#pragma once

#include <cstdint>

#include "config/enums/rank_tier.h"
#include "platform/data/fields.h"

/// A league, and a group within it.
struct RankUserData {
  RankTier Rank = RankTier::Silver;
  int RankGroup = 0;
  FIELDS(RankUserData, Rank, RankGroup)
};

/// The boss-raid season that the player is in.
struct BossRaidSeasonUserData {
  int64_t SeasonId = 0;
  int64_t EndTimeSeason = 0;
  bool CanSkip = false;
  FIELDS(BossRaidSeasonUserData, SeasonId, EndTimeSeason, CanSkip)
};

/// The player's state in the boss raid. The scores are the server's.
struct BossRaidRoammingData {
  /// No older form of this record needs repair.
  void FixData() {}

  BossRaidSeasonUserData UserData;
  int64_t timeRefreshDay = 0;
  bool isFirstUpdateScore = false;
  FIELDS(BossRaidRoammingData, UserData, timeRefreshDay, isFirstUpdateScore)
};

/// The arena season that the player is in.
struct ArenaSeasonUserData : BossRaidSeasonUserData {
  bool IsPlayBattleToday = false;
  int64_t TimeRefreshRewardToday = 0;  // the end of that day
  bool OwesLastDay = false;            // only in older saves: the last day of the season before is still to be paid
  FIELDS(ArenaSeasonUserData, IsPlayBattleToday, TimeRefreshRewardToday, OwesLastDay)
};

/// The player's state in the arena. The scores are the server's.
struct ArenaRoammingData {
  int64_t refreshNewDay = 0;
  ArenaSeasonUserData UserData{{.SeasonId = -1}};
  int64_t timeStartSeason = 0;
  int64_t timeRefreshLeaderboard = 0;  // from when the leaderboard may be fetched again
  bool HasPaidBattle = false;          // that has not begun
  FIELDS(ArenaRoammingData, refreshNewDay, UserData, timeStartSeason, timeRefreshLeaderboard, HasPaidBattle)
};

/// The player's best results. The store does not load this record of itself.
struct LeaderboardRoamingData {
  int towerHighFloor = 0;
  int64_t BossRaidDamage = 0;
  FIELDS(LeaderboardRoamingData, towerHighFloor, BossRaidDamage)
};
