#pragma once

#include "arena/battle/arena_state_base.h"

class ArenaCountdownSystem;
class ArenaModeController;

/// One round: it ends when a hero falls, or by their health after an overtime.
class ArenaBattleState : public ArenaStateBase {
 public:
  Task<> Initialize(CancelToken cancellation) override;
  Task<Transition> Execute(CancelToken cancellation) override;

  /// The player leaves during the fight.
  void HandleExitBattle();

 private:
  Task<> PlayRound(CancelToken token);
  bool IsBattleDecided() const;
  /// Until the time is up or a hero has fallen.
  Task<> Fight(float seconds, CancelToken token);
  /// Tells whether the player has won it.
  Task<bool> PlayOvertime(CancelToken token);
  void UpdateTimerUI(float timeRemaining);
  void OnRoundTimeExpired() const;
  void OnCountdownStateChanged(bool isRunning) const;
  void DropCountdown();

  Ref<ArenaCountdownSystem> _countdownSystem;
  bool _isInOvertime = false;
  CancelSource exit;
};

/// Names the winner of the round, and goes on to the next.
class ArenaRoundResultState : public ArenaStateBase {
 public:
  Task<Transition> Execute(CancelToken cancellation) override;
};

/// Reports the battle, and shows what it has brought.
class ArenaBattleResultState : public ArenaStateBase {
 public:
  void Inject(Scope& scope) override;
  Task<Transition> Execute(CancelToken cancellation) override;

 private:
  Ref<ArenaModeController> controller;
};
