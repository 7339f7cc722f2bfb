#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/math/color.h"
#include "server/boards/leaderboard_models.h"

/// Takes the lines that operators' actions report.
using AdminLogOps = std::function<void(const std::string& message, Color color)>;

/// What operators do on the server, and the players' reports of cheating. The server checks who may.
class ILiveOpsService {
 public:
  virtual ~ILiveOpsService() = default;

  /// The first two carry a vector of `LeaderboardModels`, the third a single one.
  virtual Task<ResponsePtr> GetBossRaidLeaderboards(int season, RankTier rank) = 0;
  virtual Task<ResponsePtr> GetArenaLeaderboards(int season, RankTier rank) = 0;
  virtual Task<ResponsePtr> GetTowerLeaderboards() = 0;

  /// Bans from the boards and from signing in. Fails with TimeoutError when either takes too long.
  virtual Task<ResponsePtr> BanUser(std::string userId, std::string reason) = 0;
  /// Lifts both, likewise.
  virtual Task<ResponsePtr> UnBanUser(std::string userId) = 0;
  /// Adds a sink, which goes with its owner.
  virtual void SetLog(AdminLogOps adminLogs, Object* owner = nullptr) = 0;
  /// To the sinks, and to the game's own log.
  virtual void Log(const std::string& message, Color color) = 0;

  /// The reply carries a `BanUserRequest`, and that of `FetchAllBan` a vector of them.
  virtual Task<ResponsePtr> BanInfoUser(std::string userId) = 0;
  virtual Task<ResponsePtr> FetchAllBan(int size) = 0;

  /// Carries a vector of `HackReportRequest`.
  virtual Task<ResponsePtr> GetHackReports() = 0;
  virtual Task<ResponsePtr> SendHackReport(HackReportRequest request) = 0;
  virtual Task<ResponsePtr> DeleteHackReport(std::string userHackId) = 0;
};

class LiveOpsService : public Object, public ILiveOpsService {
 public:
  void Inject(Scope& scope) override;

  Task<ResponsePtr> GetBossRaidLeaderboards(int season, RankTier rank) override;
  Task<ResponsePtr> GetArenaLeaderboards(int season, RankTier rank) override;
  Task<ResponsePtr> GetTowerLeaderboards() override;
  Task<ResponsePtr> BanUser(std::string userId, std::string reason) override;
  Task<ResponsePtr> UnBanUser(std::string userId) override;
  void SetLog(AdminLogOps adminLogs, Object* owner = nullptr) override;
  void Log(const std::string& message, Color color) override;
  Task<ResponsePtr> BanInfoUser(std::string userId) override;
  Task<ResponsePtr> FetchAllBan(int size) override;
  Task<ResponsePtr> GetHackReports() override;
  Task<ResponsePtr> SendHackReport(HackReportRequest request) override;
  Task<ResponsePtr> DeleteHackReport(std::string userHackId) override;

  Ref<IUserServices> userService;

 private:
  Event<std::string, Color> sinks;
};
