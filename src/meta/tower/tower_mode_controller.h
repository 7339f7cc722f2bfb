#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/rank_tier.h"
#include "platform/core/task.h"
#include "server/boards/leaderboard_models.h"

class UserModelsServices;
struct RemoteRoomLayoutConfigIdentify;
struct TowerChestRewardsConfig;
struct TowerUserData;
struct TowerWorldUserData;
struct WorldMapBuffConfig;
template <class TScore>
class ILeaderboardServices;

/// The tower between the climbs: its daily tickets, how far the player has come, what that pays, and the ladder. The
/// score on the ladder is the number of worlds cleared.
class TowerModeController : public Object {
 public:
  static constexpr int TicketFreePerDay = 3;
  // What `UpdateScore` gives where there is no place to give.
  static constexpr int kNotSent = -1;
  static constexpr int kOperator = -2;
  static constexpr int kBanned = -100;
  static constexpr int kUnranked = LeaderboardModels<LeaderboardScoreModel>::kUnranked;

  using Board = GetLeaderboardResponseModels<TowerLeaderboardScoreModel>;

  void Inject(Scope& scope) override;
  /// Fills up the tickets, once a day. More than the free ones are kept.
  void Initialize();

  int64_t GetUserCurrencyQuantity() const;
  void RefillTicket() const;
  ItemPtr GetCurrencyCost() const;
  /// The steps below that change the record do not save it by themselves.
  void SaveData() const;

  void PassFloor(int worldId, int roomId) const;
  void PassWorld(int worldId) const;
  /// Saves.
  void LoseWorld(int worldId) const;

  /// The first that is not cleared, or else the last.
  TowerWorldUserData& GetCurrentWorld() const;
  int GetCurrentWorldId() const;
  TowerWorldUserData& GetUserWorldData(int worldId) const;
  int GetCurrentFloorPass() const;
  int GetTotalFloorPass() const;
  const std::vector<RemoteRoomLayoutConfigIdentify>& GetCurrentFloors() const;
  /// Whether the player has climbed all that is open, which is the worlds below `worldLimited`.
  bool IsPassWorldLimit(int worldLimited) const;
  /// The modifiers of the current world's floors; null when it has none.
  const WorldMapBuffConfig* GetAllWorldChallenged() const;

  /// Different enemies of the current world, for show.
  std::vector<std::string> GetEnemyIds(int capacity) const;
  /// The sizes of the enemies, by their ids.
  const std::map<int, float>& GetEnemyPostureScale() const;

  /// The first chest that is still to be reached or to be claimed. Null when there is none.
  const TowerChestRewardsConfig* GetTargetChestMilestone() const;
  /// The first milestone above that floor, or 0.
  int GetCurrentMilestoneID(int currentFloorId) const;
  std::vector<int> GetMilestonesPass(int curMilestoneID) const;
  /// The milestones below this one whose chest has not been claimed.
  std::vector<int> GetMilestoneIdClaimed(int currentMilestoneId) const;
  bool HasClaimedMilestoneReward(int id) const;
  void MarkMilestone(int id) const;
  ItemList GetMilestoneReward(int id) const;
  bool HasClaimedWorldReward(int worldId) const;
  ItemList GetWorldReward(int worldId) const;
  /// Grants the rewards, with their popup.
  void ClaimReward(const ItemList& rewardItems) const;

  /// Puts the player's score on the ladder. Gives their place from 1, or one of the codes above.
  Task<int> UpdateScore();
  /// What follows a climb, which may outlast the battle: brings the profile and the score up to date, behind the small
  /// loading overlay.
  Task<> UploadScore(std::string runId);
  /// Null when there is no ladder to be had.
  Task<std::shared_ptr<Board>> RequestRank(int topN);
  /// Whether the player's climb belongs on a ladder that lacks it.
  bool IsMissingFrom(const LeaderboardModels<TowerLeaderboardScoreModel>& ladder) const;
  /// With the rank 9999 for a player who is not on the ladder.
  Task<std::optional<TowerLeaderboardScoreModel>> RequestMyRank();

 private:
  static TowerUserData& Climb();
  bool HasLadder() const;

  Ref<ILeaderboardServices<TowerLeaderboardScoreModel>> _leaderboardService;
  Ref<UserModelsServices> users;
};
