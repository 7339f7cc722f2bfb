/*
 * Carries out operators' actions and fetches leaderboards, bans and cheating reports. The boards,
 * ban queries and reports are single cloud calls, while banning and unbanning have two stages:
 * first the cloud through userService, then the account through GameBackendClient, whose callbacks
 * a TaskSource turns into an awaitable bool. The cloud's response is returned only if the account
 * stage succeeds; if that stage reports failure, the caller gets BadResponse. The callbacks also
 * report their outcome through Log.
 */
#include "server/live_ops/live_ops_service.h"

#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/services/game_backend_client.h"
#include "server/cloud/cloud_call.h"

namespace Routes = CloudRoutes::LiveOps;

namespace {

constexpr float kCloudBanSeconds = 5;
constexpr float kAccountBanSeconds = 3;

void ReportSuccess(const Ref<LiveOpsService>& service, const std::string& line) {
  if (service) service->Log(line, Color(0, 1, 0, 1));
}

void ReportFailure(const Ref<LiveOpsService>& service, const std::string& line) {
  if (service) service->Log(line, Color(1, 0, 0, 1));
}

// Everything is captured by value, because the callback can run after the locals of the function
// that asked for it are gone. Setting false ends the caller's wait at once instead of leaving it
// to the timeout.
BackendErrorCallback FailureOf(Ref<LiveOpsService> service, std::string what, TaskSource<bool> outcome) {
  return [=](const BackendError& error) {
    ReportFailure(service, what + ", error: " + error.GenerateErrorReport());
    outcome.SetResult(false);
  };
}

// Sends only the ids of active bans: of one active and two inactive bans, a single id goes out.
// With no active ban nothing is sent and the outcome is true, since the account is already free.
void RevokeActiveBans(Ref<LiveOpsService> service, std::string userId, const std::vector<BanInfo>& bans,
                      TaskSource<bool> outcome) {
  const auto succeed = [=](const char* how) {
    ReportSuccess(service, "User " + userId + how);
    outcome.SetResult(true);
  };
  std::vector<std::string> banIds;
  for (const BanInfo& ban : bans) {
    if (ban.Active) banIds.push_back(ban.BanId);
  }
  if (banIds.empty()) return succeed(" is not banned");
  GameBackendClient::Instance().RevokeBans(
      banIds, [=](const EmptyResult&) { succeed(" unbanned"); },
      FailureOf(service, "Failed to unban user " + userId, outcome));
}

}  // namespace

void LiveOpsService::Inject(Scope& scope) { userService = scope.Resolve<IUserServices>(); }

Task<ResponsePtr> LiveOpsService::GetBossRaidLeaderboards(int season, RankTier rank) {
  return Cloud::Call<std::vector<LeaderboardModels<BossRaidLeaderboardScoreModel>>>(
      Routes::url_get_bossraid, CloudRequest::Of(SeasonBoardsQuery{season, rank}));
}

Task<ResponsePtr> LiveOpsService::GetArenaLeaderboards(int season, RankTier rank) {
  return Cloud::Call<std::vector<LeaderboardModels<ArenaLeaderboardScoreModel>>>(
      Routes::url_get_arena, CloudRequest::Of(SeasonBoardsQuery{season, rank}));
}

Task<ResponsePtr> LiveOpsService::GetTowerLeaderboards() {
  return Cloud::Call<LeaderboardModels<TowerLeaderboardScoreModel>>(Routes::url_get_tower);
}

Task<ResponsePtr> LiveOpsService::BanUser(std::string userId, std::string reason) {
  if (reason.empty()) reason = "No reason provided";
  // A timeout here throws, so the account ban below is not sent unless the cloud has answered in
  // time. What it answered is not examined, only kept for the return.
  const ResponsePtr cloudBan =
      co_await WithTimeout(userService->BanUser({-1, userId, reason}), kCloudBanSeconds, TimeKind::Scaled);

  const TaskSource<bool> banned;
  const Ref self(this);
  GameBackendClient::Instance().BanUsers(
      {{userId, reason}}, {{"banned", userId}},
      [=](const EmptyResult&) {
        ReportSuccess(self, "User " + userId + " banned");
        banned.SetResult(true);
      },
      FailureOf(self, "Failed to ban user " + userId, banned));
  // The callbacks hold their own copies of the source, so one that comes after the timeout still
  // has something to set.
  const bool accountBanned = co_await WithTimeout(banned.GetTask(), kAccountBanSeconds, TimeKind::Scaled);
  co_return accountBanned ? cloudBan : SimpleResponse::BadResponse();
}

Task<ResponsePtr> LiveOpsService::UnBanUser(std::string userId) {
  const Ref self(this);
  // Stops before anything is sent, so neither service gets an empty id.
  if (userId.empty()) {
    ReportFailure(self, "Please enter a user ID");
    co_return SimpleResponse::BadResponse();
  }
  const ResponsePtr cloudUnban = co_await userService->UnBanUser(-1, userId);
  const TaskSource<bool> lifted;
  // Bans are revoked by their ids, so they have to be listed first. The one source covers both
  // requests, and the time limit below is for the two together.
  GameBackendClient::Instance().GetUserBans(
      userId, [=](const GetUserBansResult& result) { RevokeActiveBans(self, userId, result.BanData, lifted); },
      FailureOf(self, "Failed to get ban reason for user " + userId, lifted));
  const bool accountFree = co_await WithTimeout(lifted.GetTask(), kAccountBanSeconds, TimeKind::Scaled);
  co_return accountFree ? cloudUnban : SimpleResponse::BadResponse();
}

void LiveOpsService::SetLog(AdminLogOps adminLogs, Object* owner) {
  // Without an owner the sink is tied to the service itself and lasts as long as it does.
  sinks.Subscribe(owner ? owner : this, std::move(adminLogs));
}

// The game's log gets the colour as a tag around the text, while the sinks get the plain text and
// the colour apart. The leading :: is needed because a bare Log names this method here.
void LiveOpsService::Log(const std::string& message, Color color) {
  ::Log::Info("<color=#{}>{}</color>", color.ToHexRgb(), message);
  sinks(message, color);
}

Task<ResponsePtr> LiveOpsService::BanInfoUser(std::string userId) {
  return Cloud::Call<BanUserRequest>(Routes::url_banInfo, {userId});
}

Task<ResponsePtr> LiveOpsService::FetchAllBan(int size) {
  return Cloud::Call<std::vector<BanUserRequest>>(Routes::url_getbans, {std::to_string(size)});
}

Task<ResponsePtr> LiveOpsService::GetHackReports() {
  return Cloud::Call<std::vector<HackReportRequest>>(Routes::url_get_hack_report);
}

Task<ResponsePtr> LiveOpsService::SendHackReport(HackReportRequest request) {
  return Cloud::Command(Routes::url_send_hack_report, CloudRequest::Of(request));
}

Task<ResponsePtr> LiveOpsService::DeleteHackReport(std::string userHackId) {
  return Cloud::Command(Routes::url_delete_hack_report, {userHackId});
}
