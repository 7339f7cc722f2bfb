#pragma once

#include <optional>
#include <vector>

#include "ai/brains/action_sequence_manager.h"
#include "ai/engine/brain.h"

class BaseEnemy;

/// How the turn passes on when an action of the script completes.
struct NextMove {
  int after = 0;  // the action's id, for the scripts that go by it
  /// The current group starts over, as after a feint.
  bool startsGroupOver = false;
  /// Opens a group that is drawn at random, but none of these.
  std::optional<std::vector<int>> inAnyGroupBut;
};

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
  virtual void PassTurn(const NextMove& next);

  AIActionSequenceManager actionSequenceManager;
  Ref<BaseEnemy> baseEnemy;
  Ref<BlackBoard> blackBoard;
  FIELDS(EnemyBrain, actionSequenceManager, baseEnemy, blackBoard)

 protected:
  /// The id that comes after this one.
  virtual int FollowingAction(int actionID) { return actionSequenceManager.GetNextAction(actionID).first; }
  /// Passes the turn to the action of this id, and gives the id back.
  int GiveTurn(int actionID);

 private:
  void ResetScript();
};
