/*
 * Runs the arena's state machine from its warm-up state and, once that has returned, watches both
 * heroes for a late death. A state that throws takes another way out: the error is logged, the
 * exit is announced on the bus, and the player is told and sent to the menu.
 */
#include "arena/battle/arena_battle_manager.h"

#include "ai/engine/black_board.h"
#include "arena/battle/arena_setup_states.h"
#include "arena/fighters/arena_agent_manager.h"
#include "combat/actors/hero.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/popup_utility.h"

void ArenaGameStateMachine::HandleError(std::exception_ptr error) {
  Debug::LogError("[Arena] State Machine Error: " + MessageOf(error));
  Bus::Publish(OnExitBattle{});
  PopupUtility::SomethingWentWrong();
  PopupUtility::LoadMenuScene().Forget();
}

void ArenaBattleManager::Inject(Scope& scope) {
  ArenaAgentManager = scope.Resolve<::ArenaAgentManager>();
  configuration = scope.Resolve<ArenaBattleConfiguration>();
  machine = scope.Resolve<ArenaGameStateMachine>();
}

Task<> ArenaBattleManager::StartAsync(CancelToken cancellation) {
  Debug::Log("<color=green>ArenaBattleManager Start</color>");
  co_await machine->Run(ArenaWarmUpState::Enter<ArenaWarmUpState>(configuration), cancellation);
  for (const Ref<Hero>& hero : {ArenaAgentManager->Player, ArenaAgentManager->Opponent}) {
    // Subscribed only after the run, because a death during the rounds is for the round's own
    // state to judge.
    if (hero) kills += hero->vitals->OnKilled.Subscribe(this, [this](const Damage&) { EndBattle(); });
  }
}

void ArenaBattleManager::EndBattle() {
  // Dropped first, so that the other hero's death does not bring a second call. A hero may be gone
  // by now, hence the null checks.
  kills.Clear();
  for (const Ref<Hero>& hero : {ArenaAgentManager->Player, ArenaAgentManager->Opponent}) {
    if (hero) hero->GetComponent<BlackBoard>()->SetBool(GameWorldIds::BattleStarted, false);
  }
}
