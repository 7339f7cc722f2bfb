/*
 * Drives a mode frame by frame. Updates do nothing before `Initialize` or after the run is
 * decided; otherwise they check for the end and then advance the clock and the views. Phases
 * change through `Enter`, which refuses once a result stands, so the first one counts.
 */
#include "gameplay/battle/game_controller.h"

#include "combat/actors/hero.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

bool IGameController::Enter(RunPhase next) {
  if (IsEndGame()) return false;
  phase = next;
  return true;
}

Task<> BaseGameController::Initialize() {
  Enter(RunPhase::Loading);
  InitializeSharedEngine();
  co_await Preload();
  co_await PrepareHero();
}

Task<> BaseGameController::OnStartGame() {
  // A copy, since a view may add another while it starts.
  for (const Ref<IGameView>& view : std::vector(gameViews)) {
    view->Init(this);
    view->OnStartBattle();
  }
  return {};
}

void BaseGameController::OnUpdate() {
  if (!IsStarted() || IsEndGame()) return;
  // Checked before the loss, so a win entered here keeps `CheckLose` from entering `Fallen`.
  CheckWin();
  CheckLose();
  OnExecute();
}

void BaseGameController::CheckLose() {
  if (hero && hero->vitals->IsDead && Enter(RunPhase::Fallen)) LoseSoon().Forget();
}

Task<> BaseGameController::LoseSoon() {
  co_await NextFrame(DestroyToken());  // What fell with him still counts.
  OnDefeat().Forget();
}

void BaseGameController::OnExecute() {
  BattleTime += Clock::DeltaTime();
  for (const Ref<IGameView>& view : std::vector(gameViews)) {
    if (view) view->OnExecute();
  }
}

void BaseGameController::OnDisable() {
  // The list is emptied first, so disabling twice disposes once.
  for (const Ref<IGameView>& view : std::exchange(gameViews, {})) {
    if (view) view->Dispose();
  }
}
