#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "domain/records/battle_record_item.h"
#include "server/boards/rank_models.h"

/// A player's fights of one season, in the order in which they were added.
struct BossRaidRecordUserData {
  int Count() const { return static_cast<int>(Records.size()); }
  void AddRecord(const BattleRecordItem& fight) { Records.push_back(fight); }
  BattleRecordItem& CreateNewRecords(DateTime now) { return Records.emplace_back(BattleRecordItem{now}); }
  int64_t GetTotalDamage() const;
  /// By the day of the year alone, as no season is that long.
  std::vector<BattleRecordItem> GetRecordsInDay(DateTime now) const;

  std::vector<BattleRecordItem> Records;
  FIELDS(BossRaidRecordUserData, Records)
  DERIVED_MEMBERS(BossRaidRecordUserData, {"Count", self.Count()})
};

/// The treasures for playing often that a player has taken.
struct BossRaidTreasurePlayUserData {
  bool IsClaimedBossRaidTreasure(int id) const;
  void ClaimBossRaidTreasure(int id);

  std::vector<int> TreasurePlayIdClaimed;
  FIELDS(BossRaidTreasurePlayUserData, TreasurePlayIdClaimed)
};

/// What the server keeps of a player in the boss raid.
struct BossRaidUserServerData : BaseUserSeverData {
  /// Without a standing, -1 and the lowest tier.
  int SeasonId() const { return UserRankBossRaid ? UserRankBossRaid->CurrentSeason : -1; }
  RankTier RankCurrent() const;

  void AddRecord(const BattleRecordItem& fight);
  int64_t GetTotalDealDamage() const { return UserHistoryBattle ? UserHistoryBattle->GetTotalDamage() : 0; }
  std::vector<BattleRecordItem> GetRecordsInDay(DateTime now) const;
  bool IsClaimedBossRaidTreasure(int id) { return Treasures().IsClaimedBossRaidTreasure(id); }
  void ClaimBossRaidTreasure(int id) { Treasures().ClaimBossRaidTreasure(id); }

  std::optional<BossRaidRecordUserData> UserHistoryBattle;
  std::optional<RankServerUser> UserRankBossRaid;
  std::optional<BossRaidTreasurePlayUserData> TreasurePlayTimes;
  bool IsJoined = false;
  FIELDS(BossRaidUserServerData, UserHistoryBattle, UserRankBossRaid, TreasurePlayTimes, IsJoined)

 private:
  BossRaidTreasurePlayUserData& Treasures() {
    return TreasurePlayTimes ? *TreasurePlayTimes : TreasurePlayTimes.emplace();
  }
};

using BossRaidCheckAndResetRankRequestModels = CheckAndResetRankRequest<BossRaidUserServerData>;
using BossRaidUpdateUserDataRequestModels = UpdateUserDataRequest<BossRaidUserServerData>;

/// For developers: moves a player's boss-raid standing to a tier.
struct BringMeToRankRequest {
  RankTier Rank = RankTier::Silver;
  int UID = 0;
  FIELDS(BringMeToRankRequest, Rank, UID)
};

/// For developers: adds made-up players to boards.
struct FillBotBossRaidRequest {
  int Count = 0;
  int Season = 0;
  RankTier Rank = RankTier::Silver;
  bool BossRaid = false;
  bool Tower = false;
  int Point = 0;  // in the arena
  FIELDS(FillBotBossRaidRequest, Count, Season, Rank, BossRaid, Tower, Point)
};
