/*
 * Keeps a scripted enemy's turn as one action id on the blackboard. An action that completes calls
 * `PassTurn`, which asks the sequence manager or `FollowingAction` for the next id and writes it.
 */
#include "ai/brains/scripted_brain.h"

#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"

REGISTER_COMPONENT(EnemyBrain)

void EnemyBrain::OnBind() {
  // References that are already set are kept; only empty ones are looked up.
  if (!baseEnemy) baseEnemy = ComponentUtilities::GetComponentInBranch<BaseEnemy>(*this);
  if (!blackBoard) blackBoard = GetComponent<BlackBoard>();
}

void EnemyBrain::OnEnable() {
  Brain::OnEnable();
  // The handlers are virtual, so a derived brain's override runs. Ending with the disable token
  // keeps a re-enabled enemy from being subscribed twice.
  baseEnemy->vitals->OnKilled.Subscribe(this, &EnemyBrain::HandleOnDeath).Until(DisableToken());
  baseEnemy->vitals->OnRevived.Subscribe(this, &EnemyBrain::HandleOnRevive).Until(DisableToken());
}

void EnemyBrain::ResetScript() {
  blackBoard->Reset();
  actionSequenceManager.Reset();
}

void EnemyBrain::SetBlackBoardAction(int actionID) {
  blackBoard->SetInt(GameWorldIds::CurrentActionSequence, actionID);
}

void EnemyBrain::PassTurn(const NextMove& next) {
  // Starting over takes precedence, even if `inAnyGroupBut` is filled as well.
  if (next.startsGroupOver) {
    return SetBlackBoardAction(actionSequenceManager.SetNewGroup(actionSequenceManager.currentGroupIndex));
  }
  SetBlackBoardAction(next.inAnyGroupBut ? actionSequenceManager.RandomNewGroup(*next.inAnyGroupBut)
                                         : FollowingAction(next.after));
}

int EnemyBrain::GiveTurn(int actionID) {
  SetBlackBoardAction(actionID);
  return actionID;
}
