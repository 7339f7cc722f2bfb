/*
 * Writes scores to the game back end's boards and reads pages back. A write goes in two steps: the
 * entry first, then, from its success callback, the custom data through ThenPublish.
 * GetLeaderboard keeps the latest page with its time in the service, and GetRankings filters that
 * page without a new request.
 */
#include "server/boards/backend_leaderboards.h"

#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"

namespace {

// A banned player's 1500 becomes {"1500", "1"}. GetRankings relies on the ban being at index 1.
std::vector<std::string> Columns(int64_t score, bool isBanned) { return {std::to_string(score), isBanned ? "1" : "0"}; }

BackendErrorCallback LogFailure(std::string lead) {
  return [lead](const BackendError& error) { Debug::LogError(lead + error.message); };
}

}  // namespace

void BackendLeaderboardService::UpdateLeaderboardForPlayer(std::string leaderboardName, std::string entityId,
                                                           int64_t score, std::string metadata, std::string customData,
                                                           bool isBanned) {
  GameBackendClient& client = GameBackendClient::Instance();
  client.UpdateLeaderboardEntry(leaderboardName, {{entityId}, Columns(score, isBanned), metadata},
                                ThenPublish(customData), LogFailure("Update leaderboard entries failed with error: "));
  Debug::Log("entity id: " + client.PlayerId());
}

void BackendLeaderboardService::UpdatePlayerStatistic(std::string statisticName, int value, EntityKey entity,
                                                      std::string metadata, std::string customData, bool isBanned) {
  GameBackendClient::Instance().UpdateStatistic(statisticName, {entity, Columns(value, isBanned), metadata},
                                                ThenPublish(customData),
                                                LogFailure("Update player statistics failed with error: "));
}

GameBackendClient::On<EmptyResult> BackendLeaderboardService::ThenPublish(std::string customData) const {
  // Copies the key and the line instead of capturing `this`, so the callback does not need the
  // service to be alive when the reply comes.
  return [key = customDataKey, line = completedLine, customData](const EmptyResult&) {
    GameBackendClient::Instance().UpdatePublicUserData(
        {{key, customData}}, [line](const UpdateUserDataResult&) { Debug::Log(line); },
        LogFailure("Update user data failed with error: "));
  };
}

void BackendLeaderboardService::GetLeaderboard(std::string leaderboardName, uint32_t startPosition,
                                               uint32_t maxResultsCount, GameBackendClient::On<Page> completed,
                                               BackendErrorCallback failed) {
  // The service may be gone when the page arrives, hence the checks of `self`. The caller's
  // callback runs either way.
  const auto keep = [self = Ref(this), completed](const Page& page) {
    if (self) {
      // Stored before the callbacks run, so that they can already use GetRankings. A failed
      // request leaves the former page and time in place.
      self->LastFetchTime = TimeManager::Instance().Now();
      self->LeaderboardResponse = page;
    }
    if (completed) completed(page);
    // Checked again, since `completed` may have ended the service.
    if (self) self->OnLeaderboardLoaded(page);
  };
  GameBackendClient::Instance().GetLeaderboard(leaderboardName, startPosition, maxResultsCount, keep, failed);
}

void BackendLeaderboardService::GetLeaderboardForPlayer(std::string leaderboardName, std::string entityId,
                                                        GameBackendClient::On<Page> completed,
                                                        BackendErrorCallback failed) {
  // One entry around the player is the player's own. It is not held, so GetRankings does not
  // change.
  GameBackendClient::Instance().GetLeaderboardAroundEntity(leaderboardName, {entityId}, 1, completed, failed);
}

std::optional<std::vector<EntityLeaderboardEntry>> BackendLeaderboardService::GetRankings() const {
  // None means that no page has been loaded; an empty list means that the page has nobody to show.
  if (!LeaderboardResponse) return std::nullopt;
  // A copy, so the held page keeps its banned entries.
  std::vector<EntityLeaderboardEntry> entries = LeaderboardResponse->Rankings;
  // The size is tested first, as an entry with a single column has no index 1. {"1500", "0"}
  // stays, while {"1500", "1"} and {"1500"} go.
  std::erase_if(entries, [](const auto& entry) { return entry.Scores.size() < 2 || entry.Scores[1] == "1"; });
  return entries;
}
