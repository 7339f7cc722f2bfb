/*
 * Listens for spawned enemies and picks out the bosses of two modes, finding each one's record by
 * the number that opens its object's name. With a record in hand, a detached task keeps the boss
 * immune until the battle is running normally, and then starts loading the popup with a copy of
 * that record.
 */
#include "gameplay/battle/enemy_spawn_listener.h"

#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/battle_manager.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/text/number_text.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(EnemySpawnListener)

void EnemySpawnListener::Inject(Scope& scope) {
  battleData = scope.Resolve<BattleData>();
  battleManager = scope.Resolve<BattleManager>();
}

void EnemySpawnListener::OnStart() {
  Bus::Subscribe<EnemySpawned>(this, [this](const EnemySpawned& message) { OnListenerEnemySpawn(message.Enemy); });
}

void EnemySpawnListener::OnListenerEnemySpawn(const Ref<IAgent>& agent) {
  const Ref<BaseEnemy> enemy = agent.As<BaseEnemy>();
  const GameMode mode = battleData->gameMode;
  if (!enemy || enemy->enemyType != EnemyType::Boss) return;
  if (mode != GameMode::Campaign && mode != GameMode::BossRaid) return;

  const std::string& name = enemy->Owner().name;
  // "101_Boss" is cut to "101". A name without an underscore is tried whole, and one that gives no
  // number ends in the warning.
  const std::optional<int> actorId = TryParse<int>(name.substr(0, name.find('_')));
  if (!actorId) return Debug::LogWarning("<color=yellow>EnemySpawnListener</color> " + name + " is not a main boss");
  if (const auto* information = ConfigUtils::GetDatabase<ActorInformationScriptableObject>()->HasActor(*actorId)) {
    Debug::Log("Spawn boss");
    DelayBoon(enemy, *information).Forget();
  }
}

Task<> EnemySpawnListener::DelayBoon(Ref<BaseEnemy> enemy, ActorInformationData data) {
  // The wait is tied both to this listener and to the enemy's rental, so a boss who goes back to
  // the pool is not introduced.
  const CancelToken token = DestroyToken() | enemy->RentalToken();
  // A fallen hero is about to be offered his revival, which an introduction would cover until it has run out.
  const auto mustWait = [this] {
    // Fetched anew for each check, not kept across frames, as the manager's current controller may
    // change.
    const IGameController& battle = *battleManager->CurrentGameController;
    return Clock::TimeScale() != 1 || battle.PopupBoonCount() > 0 || battle.IsEndGame();
  };
  // Held as a local, so it spans the whole wait and the start of loading.
  const Immunity::Hold immune = enemy->vitals->takeNoDamage.Begin();
  while (mustWait()) co_await NextFrame(token);
  ScreenNavigator::ContainerManager()->LoadModalAsync(popup_intro, {ActorBossIntro{{}, std::move(data)}}).Forget();
}
