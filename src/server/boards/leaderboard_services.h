/*
 * Declares one interface for the boards of the game's modes and a base that implements it over
 * cloud routes. A mode's class adds little more than its score type and its set of routes, which
 * it hands to the base constructor. Callers await a ResponsePtr and must read it as the type that
 * the call's comment names, since the signature does not show it.
 */
#pragma once

#include "server/boards/leaderboard_models.h"
#include "server/cloud/cloud_routes.h"

/// The boards of one mode. Each call's comment names what its reply carries.
template <class TScore>
class ILeaderboardServices {
 public:
  virtual ~ILeaderboardServices() = default;

  // The key of the route that GetRanksAsync uses.
  virtual std::string API_KEY() const = 0;
  /// `LeaderboardModels<TScore>`: the player's board afterwards.
  virtual Task<ResponsePtr> InsertScoreAsync(TScore score) = 0;
  /// `RankModelsResponse<TScore>`.
  virtual Task<ResponsePtr> GetUserRankAsync(std::string userId, int groupId, int season) = 0;
  // Here `userId` is the numeric UID. The argument's type picks the overload, and this one also
  // names the tier.
  virtual Task<ResponsePtr> GetUserRankAsync(int userId, int groupId, int season, RankTier rank) = 0;
  /// `GetLeaderboardResponseModels<TScore>`. The server decides how many it lists, not `topN`.
  virtual Task<ResponsePtr> GetRanksAsync(int topN, int groupId, int season, RankTier rank,
                                          std::optional<std::vector<ArenaBotModels>> bots = {},
                                          std::optional<ArenaRequestModifyBot> requestModifyBot = {}) = 0;
  /// `UserModels`; in the boss raid, `BossRaidUserServerData`.
  virtual Task<ResponsePtr> Register(UserRegisterRequestModels request) = 0;
  /// `RankServerUser`. Fails for the tower, which has no seasons.
  virtual Task<ResponsePtr> UpdateRankModels(RankServerUser rank) = 0;
  // Takes the text id, not the numeric UID.
  virtual Task<ResponsePtr> RemoveLeaderboard(std::string userId) = 0;
};

// The bodies are compiled in the .cpp for the three score types below, so another type has to be
// instantiated there.
template <class TScore>
class BaseLeaderboardServices : public Object, public ILeaderboardServices<TScore> {
 public:
  std::string API_KEY() const override;
  Task<ResponsePtr> InsertScoreAsync(TScore score) override;
  Task<ResponsePtr> GetUserRankAsync(std::string userId, int groupId, int season) override;
  Task<ResponsePtr> GetUserRankAsync(int userId, int groupId, int season, RankTier rank) override;
  // Defaults follow the static type of the caller's pointer, not the override, so these have to
  // match those of the interface.
  Task<ResponsePtr> GetRanksAsync(int topN, int groupId, int season, RankTier rank,
                                  std::optional<std::vector<ArenaBotModels>> bots = {},
                                  std::optional<ArenaRequestModifyBot> requestModifyBot = {}) override;
  Task<ResponsePtr> Register(UserRegisterRequestModels request) override;
  Task<ResponsePtr> UpdateRankModels(RankServerUser rank) override;
  Task<ResponsePtr> RemoveLeaderboard(std::string userId) override;
  /// `RankServerUser`. Fails for the tower.
  Task<ResponsePtr> CheckAndResetRank(UserModels user);

 protected:
  // Protected, as a board makes sense only with the routes of a mode.
  explicit BaseLeaderboardServices(const BoardRoutes& routes) : routes(routes) {}

  // A reference, not a copy: the routes must outlive the service, so a temporary must not be
  // passed.
  const BoardRoutes& routes;
};

class ArenaModeLeaderboardService : public BaseLeaderboardServices<ArenaLeaderboardScoreModel> {
 public:
  ArenaModeLeaderboardService() : BaseLeaderboardServices(CloudRoutes::Arena::kBoard) {}
};

class BossRaidModeLeaderboardServices : public BaseLeaderboardServices<BossRaidLeaderboardScoreModel> {
 public:
  BossRaidModeLeaderboardServices() : BaseLeaderboardServices(CloudRoutes::BossRaid::kBoard) {}

  // Differs from the base in the reply: the player's raid record instead of the profile. It may be
  // null.
  Task<ResponsePtr> Register(UserRegisterRequestModels request) override;
};

// Inherits the season calls too, but they throw when the routes leave them out.
class TowerModeLeaderboardServices : public BaseLeaderboardServices<TowerLeaderboardScoreModel> {
 public:
  TowerModeLeaderboardServices() : BaseLeaderboardServices(CloudRoutes::Tower::kBoard) {}
};
