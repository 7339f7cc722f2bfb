#pragma once

#include "ai/brains/action_sequence_manager.h"
#include "ai/engine/brain.h"

class BaseEnemy;

/// The brain of an enemy that follows a script. The blackboard's `CurrentActionSequence` says whose turn it is, and an
/// `AIActionSequenceConsideration` keeps each action to its turn. Death and revival wipe the blackboard.
class EnemyBrain : public Brain {
 public:
  void OnBind() override;
  void OnEnable() override;

  /// At every spawn, after `OnEnable` and before `Initialize`.
  virtual void HandleOnRevive() { ResetScript(); }
  virtual void HandleOnDeath() { ResetScript(); }
  /// Gives the turn to this action.
  virtual void SetBlackBoardAction(int actionID);

  AIActionSequenceManager actionSequenceManager;
  Ref<BaseEnemy> baseEnemy;
  Ref<BlackBoard> blackBoard;
  FIELDS(EnemyBrain, actionSequenceManager, baseEnemy, blackBoard)

 protected:
  /// The same, and passes the id on.
  int GiveTurn(int actionID);

 private:
  void ResetScript();
};
