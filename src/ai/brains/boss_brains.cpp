/*
 * Chooses the next action for several enemies' brains on top of the group cursor in
 * actionSequenceManager. A first action, fixed or drawn, is set after the base class has been
 * enabled; later requests step through a group and enter another when it has run out. Some brains
 * count these changes and force a special group at intervals, keeping it out of the random draws.
 */
#include "ai/brains/boss_brains.h"

#include "foundation/logging/debug.h"

REGISTER_COMPONENT(Enemy2101Brain)
REGISTER_COMPONENT(Enemy3005Brain)
REGISTER_COMPONENT(Enemy3006Brain)
REGISTER_COMPONENT(Enemy3007Brain)
REGISTER_COMPONENT(Enemy3009Brain)
REGISTER_COMPONENT(Enemy3011Brain)

void Enemy2101Brain::OnEnable() {
  EnemyBrain::OnEnable();
  SetBlackBoardAction(initActionId);
}

int ForcedGroupBrain::RandomNewGroup() {
  const int action = actionSequenceManager.RandomNewGroup(excludedRandomGroups);
  Debug::Log(fmt::format("New Group Action: {0}", actionSequenceManager.currentGroupIndex));
  return GiveTurn(action);
}

void Enemy3005Brain::OnEnable() {
  EnemyBrain::OnEnable();
  RandomNewGroup();
}

void Enemy3005Brain::HandleOnRevive() {
  EnemyBrain::HandleOnRevive();
  RandomNewGroup();
}

int Enemy3005Brain::GetNextAction() {
  constexpr int kGroupsPerCycle = 5;
  if (const auto [action, hasNext] = actionSequenceManager.GetRandomActionInRandomGroup(); hasNext) {
    Debug::Log(fmt::format("<color=green>Action {0}</color>", action));
    return action;
  }
  // Moves once per finished group: from 0 it goes through 1, 2, 3 and 4 with random draws, then
  // the fifth change gives 0 and forces the first excluded group, which the draws leave out.
  actionCounter = (actionCounter + 1) % kGroupsPerCycle;
  if (actionCounter == 0 && !excludedRandomGroups.empty()) {
    return actionSequenceManager.SetNewGroup(excludedRandomGroups.front());
  }
  const int action = RandomNewGroup();
  Debug::Log(fmt::format("<color=red>Action {0}</color>", action));
  return action;
}

int Enemy3009Brain::GetTheNextAction() {
  if (const auto [action, hasNext] = actionSequenceManager.GetRandomActionInRandomGroup(); hasNext) return action;
  // With ultimateAction at 3 the counter runs 1, 2, 3, 0, and the group is forced at 3, so once in
  // four finished groups.
  if (++actionCounter > ultimateAction) actionCounter = 0;
  const bool isForced = actionCounter == ultimateAction && !excludedRandomGroups.empty();
  return isForced ? actionSequenceManager.SetNewGroup(excludedRandomGroups.front()) : RandomNewGroup();
}

void Enemy3006Brain::OnEnable() {
  EnemyBrain::OnEnable();
  RandomNewGroup();
}

int Enemy3006Brain::RandomNewGroup() {
  // Nothing is drawn: group 0 is entered so that firstAction, which must belong to it, can be
  // found when GetNextAction looks for its successor.
  actionSequenceManager.SetNewGroup(0);
  return PreviousActionId = GiveTurn(firstAction);
}

int Enemy3006Brain::GetNextAction(int current) {
  PreviousActionId = current;
  const int action = actionSequenceManager.GetNextAction(current, excludedRandomGroups).first;
  return action == -1 ? firstAction : action;
}

void Enemy3007Brain::OnEnable() {
  EnemyBrain::OnEnable();
  SetBlackBoardAction(actionSequenceManager.SetNewGroup(firstActionGroup));
}

void Enemy3007Brain::HandleOnRevive() {
  EnemyBrain::HandleOnRevive();
  SetBlackBoardAction(actionSequenceManager.SetNewGroup(firstActionGroup));
}

void Enemy3007Brain::Initialize() {
  // Before the first decision, whose action may end at once and ask for a draw.
  _randomWithProbability.emplace(actionSequenceManager.actionSequences, probabilities);
  EnemyBrain::Initialize();
}

int Enemy3007Brain::RandomNewGroup() {
  // Here value() throws if Initialize has not built the picker yet.
  return GiveTurn(actionSequenceManager.RandomNewGroup(_randomWithProbability.value()));
}

int Enemy3007Brain::GetNextAction() {
  const auto [action, hasNext] = actionSequenceManager.GetRandomActionInRandomGroup();
  return hasNext ? action : RandomNewGroup();
}

void Enemy3011Brain::OnEnable() {
  EnemyBrain::OnEnable();
  _actionCounter = -1;
  SetActionGroup(beginActionGroup);
}

void Enemy3011Brain::HandleOnRevive() {
  HandleOnDeath();
  SetActionGroup(beginActionGroup);
}

void Enemy3011Brain::HandleOnDeath() {
  EnemyBrain::HandleOnDeath();
  _actionCounter = 0;
}

void Enemy3011Brain::GoNextAction(int currentGroupAction) {
  std::vector<int> excluded{currentGroupAction};
  GoNextAction(excluded);
}

void Enemy3011Brain::GoNextAction(std::vector<int>& excludedGroupAction) {
  if (hasUltimate) {
    // The caller's own list is changed, and the check keeps a list that is passed in again from
    // growing.
    if (std::ranges::count(excludedGroupAction, ultimateActionID) == 0) excludedGroupAction.push_back(ultimateActionID);
    // With actionBeforeUltimate at 3 the count wraps at 4: from -1 after OnEnable it goes 0, 1, 2,
    // 3, and the fourth call is the ultimate; from 0 after a revival it is the third. The lower
    // bound of 0 keeps the divisor at 1 or more.
    _actionCounter = (_actionCounter + 1) % (std::max(actionBeforeUltimate, 0) + 1);
    if (_actionCounter == actionBeforeUltimate) return SetActionGroup(ultimateActionID);
  }
  SetBlackBoardAction(actionSequenceManager.RandomNewGroup(excludedGroupAction));
}
