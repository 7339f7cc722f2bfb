/*
 * Moves the band in force forward as the battle's clock reaches the start of the next one, looking
 * once a frame until cancelled.
 */
#include "meta/survival/survival_game_enemy_spawner.h"

#include "gameplay/battle/game_controller.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(SurvivalGameEnemySpawner)

void SurvivalGameEnemySpawner::Initialize() { FollowClock(cts.Token() | DestroyToken()).Forget(); }

Task<> SurvivalGameEnemySpawner::FollowClock(CancelToken token) {
  for (;; co_await NextFrame(token)) {
    // At most one band is passed in a frame, so after a pause it catches up over several.
    const int next = currentIndexCapEnemies + 1;
    if (isPause || next >= std::ssize(CapEnemiesConfigs)) continue;
    if (gameController->BattleTime >= static_cast<float>(CapEnemiesConfigs[next].time)) currentIndexCapEnemies = next;
  }
}
