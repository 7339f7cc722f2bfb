#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/services/game_backend_client.h"

/// A board in the game back end's own store. An entry has two columns: the score, and "1" for a banned player.
class BackendLeaderboardService : public Object {
 public:
  using Page = GetEntityLeaderboardResponse;

  static constexpr char LEADERBOARD_BAN_COLUMN[] = "ban";
  static constexpr char COMPRESSED_DATA_KEY[] = "compressed";
  static constexpr float FETCH_INTERVAL = 300;  // seconds for which callers may go by the held page

  /// Once the score is in, both publish `customData` in the player's data. The outcome is only logged.
  void UpdateLeaderboardForPlayer(std::string leaderboardName, std::string entityId, int64_t score,
                                  std::string metadata, std::string customData, bool isBanned);
  void UpdatePlayerStatistic(std::string statisticName, int value, EntityKey entity, std::string metadata,
                             std::string customData, bool isBanned);

  /// Holds on to the page.
  void GetLeaderboard(std::string leaderboardName, uint32_t startPosition, uint32_t maxResultsCount,
                      GameBackendClient::On<Page> completed, BackendErrorCallback failed);
  void GetLeaderboardForPlayer(std::string leaderboardName, std::string entityId, GameBackendClient::On<Page> completed,
                               BackendErrorCallback failed);

  bool IsLeaderboardLoaded() const { return LeaderboardResponse.has_value(); }
  /// The held page without banned players.
  std::optional<std::vector<EntityLeaderboardEntry>> GetRankings() const;

  std::optional<Page> LeaderboardResponse;
  DateTime LastFetchTime;
  Event<Page> OnLeaderboardLoaded;

 protected:
  BackendLeaderboardService(const char* customDataKey, const char* completedLine)
      : customDataKey(customDataKey), completedLine(completedLine) {}

 private:
  GameBackendClient::On<EmptyResult> ThenPublish(std::string customData) const;

  const char* customDataKey;
  const char* completedLine;
};

class TowerLeaderboardService : public BackendLeaderboardService {
 public:
  static constexpr char TOWER_LEADER_BOARD_CUSTOM_DATA_KEY[] = "TowerLeaderBoard";
  static constexpr char TOWER_LEADERBOARD_NAME[] = "TowerLeaderboard";
  static constexpr char LEADERBOARD_STATISTIC_NAME[] = "TowerLeaderboard";

  TowerLeaderboardService()
      : BackendLeaderboardService(TOWER_LEADER_BOARD_CUSTOM_DATA_KEY, "Update tower leaderboard user data completed") {}
};

class BossRaidLeaderboardService : public BackendLeaderboardService {
 public:
  static constexpr char BossRaid_LEADER_BOARD_CUSTOM_DATA_KEY[] = "BossRaid";
  static constexpr char BossRaid_LEADERBOARD_NAME[] = "BossRaid";
  static constexpr char LEADERBOARD_STATISTIC_NAME[] = "BossRaid";

  BossRaidLeaderboardService()
      : BackendLeaderboardService(BossRaid_LEADER_BOARD_CUSTOM_DATA_KEY,
                                  "Update boss raid leaderboard user data completed") {}
};
