/*
 * Ties each service interface to the class that carries it out, so that code using the scope can
 * depend on the interface alone.
 */
#include "server/cloud/server_services.h"

#include "platform/core/scope.h"
#include "server/arena/arena_services.h"
#include "server/boards/backend_leaderboards.h"
#include "server/boss_raid/boss_raid_services.h"
#include "server/live_ops/live_ops_service.h"
#include "server/sync/user_models_services.h"

void RegisterServerServices(Scope& scope) {
  scope.Register<IUserServices, UserServices>();
  scope.Register<ILiveOpsService, LiveOpsService>();
  scope.Register<IArenaServices, ArenaServices>();
  scope.Register<IBossRaidServices, BossRaidServerServices>();
  // The only registration that names a lifetime, Transient; the others take the default of
  // Register.
  scope.Register<ILeaderboardServices<ArenaLeaderboardScoreModel>, ArenaModeLeaderboardService>(
      ServiceLifetime::Transient);
  // The score model is part of the interface's type, which keeps the three boards apart in the
  // scope.
  scope.Register<ILeaderboardServices<BossRaidLeaderboardScoreModel>, BossRaidModeLeaderboardServices>();
  scope.Register<ILeaderboardServices<TowerLeaderboardScoreModel>, TowerModeLeaderboardServices>();
  // This and the next are registered without an interface, under their own class.
  scope.Register<TowerLeaderboardService>();
  scope.Register<UserModelsServices>();
}
