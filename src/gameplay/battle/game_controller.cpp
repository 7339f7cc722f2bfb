#include "gameplay/battle/game_controller.h"

#include "combat/actors/hero.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/clock.h"

Task<> BaseGameController::Initialize() {
  IsHeroKilled = false;
  IsStarted = true;
  IsEndGame = false;
  InitializeSharedEngine();
  co_await Preload();
  co_await PrepareHero();
}

Task<> BaseGameController::OnStartGame() {
  for (const Ref<IGameView>& view : std::vector(gameViews)) {
    view->Init(this);
    view->OnStartBattle();
  }
  return {};
}

void BaseGameController::OnUpdate() {
  if (!IsStarted || IsEndGame) return;
  CheckWin();
  CheckLose();
  OnExecute();
}

void BaseGameController::CheckLose() {
  if (IsEndGame || !hero || !hero->vitals->IsDead) return;
  IsEndGame = true;
  IsHeroKilled = true;
  OnDefeat().Forget();
}

void BaseGameController::OnExecute() {
  BattleTime += Clock::DeltaTime();
  for (const Ref<IGameView>& view : std::vector(gameViews)) {
    if (view) view->OnExecute();
  }
}

void BaseGameController::OnDisable() {
  for (const Ref<IGameView>& view : std::exchange(gameViews, {})) {
    if (view) view->Dispose();
  }
}
