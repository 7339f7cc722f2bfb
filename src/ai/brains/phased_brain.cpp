/*
 * Runs a boss's script phase by phase. Each phase queues the actions of its current group and
 * hands them out from the front; once the queue is empty it opens the special group if that is
 * due, else one drawn by weight, else the next id. The brain puts the resulting action on the
 * blackboard. A phase change only moves the index and raises a flag, which the next finished
 * action turns into a fresh start of the new phase.
 */
#include "ai/brains/phased_brain.h"

#include "platform/core/log.h"

REGISTER_COMPONENT(EnemyBrainVer2)

namespace {

constexpr int kMaxEmptyGroups = 1000;  // in a row, before the phase is taken to have no action within reach

}  // namespace

void ActionPhaseConfig::Initialize() {
  _actionCounter = 0;
  SetCurrentGroup(firstGroupId < 0 ? AllGroups.at(0).GroupId : firstGroupId);
}

void ActionPhaseConfig::SetCurrentGroup(int groupId) {
  const auto group = std::ranges::find(AllGroups, groupId, &ActionGroupInfo::GroupId);
  if (group == AllGroups.end()) throw std::out_of_range(fmt::format("The phase has no action group {}", groupId));
  _currentGroupId = groupId;
  _currentGroupActionsQueue.assign(group->Actions.begin(), group->Actions.end());
}

int ActionPhaseConfig::GetNextAction(bool isRewind) {
  // A loop, because the group just opened may itself have no actions. Rewinding an empty group
  // ends here too, after the same number of tries.
  for (int tried = 0; _currentGroupActionsQueue.empty(); ++tried) {
    if (tried == kMaxEmptyGroups) {
      Log::Error("The phase reaches only empty action groups");
      return -1;
    }
    if (!isRewind) ++_actionCounter;
    // Comes after the increment, so the special group itself is not counted. With `amountAction`
    // 3, three ordinary groups bring the counter to 3 and the special one opens; when that runs
    // out, 4 becomes 0.
    if (_currentGroupId == specialGroupId) _actionCounter = 0;
    SetCurrentGroup(isRewind ? _currentGroupId : SelectNextGroup());
  }
  const int action = _currentGroupActionsQueue.front();
  _currentGroupActionsQueue.pop_front();
  return action;
}

int ActionPhaseConfig::SelectNextGroup() const {
  int next = -1;
  if (TryApplySpecialAction(next)) return next;
  std::vector<ActionGroupInfo> available;
  for (const ActionGroupInfo& group : AllGroups) {
    if (ValidGroupId(group.GroupId) && group.SelectionWeight > 0) available.push_back(group);
  }
  return TrySelectProbability(available, next) ? next : SelectSequence();
}

bool ActionPhaseConfig::TrySelectProbability(const std::vector<ActionGroupInfo>& availableGroups,
                                             int& selectNextGroup) const {
  const int index = Random::Shared().WeightedIndexOf(availableGroups, &ActionGroupInfo::SelectionWeight);
  selectNextGroup = index < 0 ? -1 : availableGroups[index].GroupId;
  return index >= 0;
}

int ActionPhaseConfig::SelectSequence() const {
  if (AllGroups.empty()) throw std::out_of_range("The phase has no action groups");
  const auto [lowest, highest] = std::ranges::minmax_element(AllGroups, {}, &ActionGroupInfo::GroupId);
  // With ids 0 to 2, 1 leads to 2 and 2 back to 0. A gap in the ids would make `SetCurrentGroup`
  // throw. Unlike the draw, this can land on the special group.
  return highest->GroupId > _currentGroupId ? _currentGroupId + 1 : lowest->GroupId;
}

bool ActionPhaseConfig::TryApplySpecialAction(int& ultimateId) const {
  const bool isDue = amountAction > 0 && amountAction == _actionCounter;
  ultimateId = isDue ? specialGroupId : -1;
  return isDue;
}

void EnemyBrainVer2::HandleOnRevive() {
  // Must come first: it wipes the blackboard, and with it any action that `ExecutePhase` had
  // written.
  EnemyBrain::HandleOnRevive();
  _currentPhase = 0;
  _isChangePhase = false;
  if (!phaseConfigs.empty()) ExecutePhase();
}

void EnemyBrainVer2::ExecutePhase() {
  phaseConfigs.at(_currentPhase).Initialize();
  GoNextActionGroup();
}

void EnemyBrainVer2::FinishCurrentAction() {
  _isChangePhase ? ExecutePhase() : GoNextActionGroup();
  _isChangePhase = false;
}

void EnemyBrainVer2::GoNextPhase() {
  _isChangePhase = true;
  // The index moves at once, so a second call before the current action finishes skips a phase.
  if (++_currentPhase >= std::ssize(phaseConfigs)) _currentPhase = 0;
  OnChangePhase(_currentPhase);
}
