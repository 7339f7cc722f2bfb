#pragma once

#include <optional>

#include "config/core/base_item.h"
#include "platform/core/task.h"
#include "server/sync/user_models_services.h"
#include "server/title/schedules.h"

class BossRaidScriptableObject;
class HeroController;
class IAPController;
class IAdsRuntime;
class IGameData;
class ServerClaims;
struct BossRaidSeasonUserData;
struct BossRaidTreasurePlayConfig;
template <class TScore>
class ILeaderboardServices;

/// The boss raid between the fights: its seasons with a boss for each half, the day's tickets, the treasures for
/// playing often, the rewards of the last season, and the ladder.
class BossRaidModeController : public Object {
 public:
  static constexpr int TicketFreePerDay = 2;
  static constexpr const char* kSeasonClaim = "raid_season";
  static constexpr const char* kTreasureClaim = "raid_treasure";
  static constexpr const char* kSweepClaim = "raid_sweep";
  static constexpr const char* kFightClaim = "raid_fight";
  static constexpr int kUnranked = LeaderboardModels<LeaderboardScoreModel>::kUnranked;

  using Board = UserModelsServices::BossRaidBoard;

  void Inject(Scope& scope) override;
  /// Has the player's profile and the seasons loaded. Throws when that cannot be done.
  Task<> Connect();
  /// Loads the seasons. It waits for them 10 s at most; they may still arrive later.
  Task<> Initialize();
  /// Renews the tickets, once a day.
  void CheckNewDay();
  /// Brings the player's records into the present season, and pays what the last one owes. Needs a connection.
  Task<> CalculateSeason();

  // The season's row of the table, and the present boss within it.
  int Season() const;
  int BossIndex() const;
  const std::string& Boss() const;
  /// Until the second boss comes, or else until the season rests.
  int64_t TimeRemainBossChange() const;
  bool IsRestTime() const;
  /// Until the season rests, or else until the next one starts.
  int64_t GetTimeRemain() const;
  int64_t GetTimeRemainRest() const;

  /// Null until it has been fetched.
  UserModelsServices::BossRaidRecord UserServerData() const;
  bool IsConnected() const { return UserServerData() != nullptr; }
  /// The record, which may have been fetched anew during a request; null if that season is over by then.
  UserModelsServices::BossRaidRecord RecordOf(int season) const;
  /// This season's fights, and the damage that they did.
  int PlayTimes() const;
  int64_t GetTotalDamageSeason() const;
  void AddRecord(const BattleRecordItem& item) const;

  ItemPtr GetCostPlay() const;
  /// The ad that a fight may cost in place of a ticket.
  std::shared_ptr<IAdsRuntime> GetAdsCostPlay() const;
  bool CanSkip() const;
  /// Pays for a sweep.
  void SkipBattle() const;
  /// What a sweep by that fight brings.
  ItemList SweepRewards(const BattleRecordItem& fight) const;

  // The treasures for playing often.
  bool HasRewards() const { return HasRewardsTreasurePlay(); }
  bool HasRewardsTreasurePlay() const;
  /// The first that can be claimed, or null.
  const BossRaidTreasurePlayConfig* DueTreasure() const;
  bool IsClaimedBossRaidTreasure(int id) const;
  /// Brings its rewards, at once or when the server answers.
  Task<> ClaimBossRaidTreasure(int id);

  // An operator's own record is neither saved nor uploaded.
  void SaveData() const;
  Task<> UpdateBossRaidUserData(bool isChangeScore) const;
  /// Pays for a sweep, which counts as that fight once more and brings its rewards. Gives the ladder as it then stands.
  Task<std::shared_ptr<Board>> SweepBossRaidUserData(BattleRecordItem fight);
  /// What follows a fight, which may outlast the battle: it goes on the player's record and counts on the ladder, if
  /// need be once there is a connection again.
  Task<> EndFight(BattleRecordItem fight, std::string runId, bool wasQuit);

  /// Null when there is no ladder to be had.
  Task<std::shared_ptr<Board>> RequestRank(int topN);
  /// -1 when there is none, and `kUnranked` for a player who is not on it.
  Task<int> RequestMyRank();

  /// The seasons, which the first call fetches. None when that fails.
  Task<std::optional<BaseEventSeasonConfigServer>> GetDataConfig();
  std::optional<BaseEventSeasonConfigServer> ConfigData;
  Ref<BossRaidScriptableObject> Database;
  /// The last that was read.
  std::optional<LeaderboardModels<BossRaidLeaderboardScoreModel>> _leaderboardCache;

  /// Marks the placement as claimed, and gives what it is worth.
  ItemList GetRewardModelsRank(RankServerUserTopNData& model) const;

 private:
  int64_t BossChangeTime() const;
  bool IsOperator() const;

  Task<> FetchConfig();
  Task<> CalculateLastSeasonReward(int64_t seasonId);
  /// Gives the player's place on the ladder.
  Task<int> UploadRecord(BattleRecordItem fight);
  /// Puts the season's damage on the game back end's own board too, and beside it the hero and his gear.
  void PublishScore() const;

  Ref<IGameData> gameData;
  Ref<HeroController> heroController;
  Ref<UserModelsServices> users;
  Ref<IAPController> iapController;
  Ref<IBossRaidServices> server;
  Ref<ServerClaims> claims;
  Ref<ILeaderboardServices<BossRaidLeaderboardScoreModel>> _leaderboard;
};
