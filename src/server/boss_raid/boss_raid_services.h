#pragma once

#include "server/boards/leaderboard_models.h"
#include "server/boss_raid/boss_raid_models.h"

/// A player's boss-raid record on the server. Unless a call says otherwise its reply carries the
/// `BossRaidUserServerData` as it then stands.
class IBossRaidServices {
 public:
  virtual ~IBossRaidServices() = default;

  virtual Task<ResponsePtr> GetBossRaidUserData(UIDAndUserIDPacket request) = 0;
  virtual Task<ResponsePtr> CheckAndResetRank(BossRaidCheckAndResetRankRequestModels request) = 0;
  /// The reply may be the ban command.
  virtual Task<ResponsePtr> UpdateUserData(BossRaidUpdateUserDataRequestModels request) = 0;
  /// Carries the player's board, as a `GetLeaderboardResponseModels`, or is the ban command.
  virtual Task<ResponsePtr> SweepBattle(BossRaidUpdateUserDataRequestModels request) = 0;
  /// Carries the text of a `BaseEventSeasonConfigServer`.
  virtual Task<ResponsePtr> GetConfigServer() = 0;
};

class BossRaidServerServices : public Object, public IBossRaidServices {
 public:
  Task<ResponsePtr> GetBossRaidUserData(UIDAndUserIDPacket request) override;
  Task<ResponsePtr> CheckAndResetRank(BossRaidCheckAndResetRankRequestModels request) override;
  Task<ResponsePtr> UpdateUserData(BossRaidUpdateUserDataRequestModels request) override;
  Task<ResponsePtr> SweepBattle(BossRaidUpdateUserDataRequestModels request) override;
  Task<ResponsePtr> GetConfigServer() override;
};
