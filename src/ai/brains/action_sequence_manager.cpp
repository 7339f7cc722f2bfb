/*
 * Moves a cursor over lists of action ids and answers with the id to run next. SetNewGroup and the
 * random draws enter a group at its first action; the other calls look or step on from the present
 * place, within the group or into the next one. The cursor is currentGroupIndex with
 * currentIndexInGroup, while current remembers the group last entered, so that a filtered draw
 * does not repeat it.
 */
#include "ai/brains/action_sequence_manager.h"

#include "platform/core/log.h"

namespace {

// A picker does not tell its weights, so only a long run of misses shows that nothing can be drawn.
constexpr int kMaxDraws = 10'000;

bool Contains(const std::vector<int>& list, int value) { return std::ranges::count(list, value) > 0; }

}  // namespace

const AIActionGroup* AIActionSequenceManager::CurrentGroup() const {
  return actionSequences.empty() ? nullptr : &actionSequences.at(currentGroupIndex);
}

// An empty group is logged and still returned, so callers must check the size before they index.
// With no groups at all, at() throws.
const std::vector<int>& AIActionSequenceManager::CurrentActions() const {
  const std::vector<int>& actions = actionSequences.at(currentGroupIndex).actions;
  if (actions.empty()) Log::Error("ERROR: {0} has no actions", currentGroupIndex);
  return actions;
}

// Having no groups, or an empty group, gives -1, but a group or index out of range throws.
int AIActionSequenceManager::GetActionInGroup(int group, int index) const {
  if (actionSequences.empty()) return -1;
  const std::vector<int>& actions = actionSequences.at(group).actions;
  return actions.empty() ? -1 : actions.at(index);
}

int AIActionSequenceManager::SetNewGroup(int group) {
  current = currentGroupIndex = group;
  currentIndexInGroup = 0;
  return GetActionInGroup(group, 0);
}

int AIActionSequenceManager::DrawGroup(const std::function<int()>& draw, const std::vector<int>& excludeGroups) const {
  // Draws and rejects until one fits: of groups 0 to 2, with 1 current and 2 excluded, only 0
  // passes. Of two groups, with 0 current and 1 excluded, nothing passes, and 0 runs again after
  // the last attempt.
  for (int attempt = 0; attempt < kMaxDraws; ++attempt) {
    const int group = draw();
    if (GroupCount() == 1 || (group != current && !Contains(excludeGroups, group))) return group;
  }
  Log::Error("No action group can be drawn; group {} runs again", current);
  return current;
}

int AIActionSequenceManager::RandomNewGroup() {
  return actionSequences.empty() ? -1 : SetNewGroup(Random::Range(0, GroupCount()));
}

int AIActionSequenceManager::RandomNewGroup(const std::vector<int>& excludeGroups) {
  if (actionSequences.empty()) return -1;
  return SetNewGroup(DrawGroup([this] { return Random::Range(0, GroupCount()); }, excludeGroups));
}

int AIActionSequenceManager::RandomNewGroup(const GroupPicker& randomWithProbability,
                                            const std::vector<int>& excludeGroups) {
  if (actionSequences.empty()) return -1;
  // Must come before SetNewGroup, which overwrites current. The other draws leave
  // _previousGroupIndex as it is.
  _previousGroupIndex = current;
  if (excludeGroups.empty()) return SetNewGroup(GetRandomProbabilityGroupID(randomWithProbability));
  return SetNewGroup(DrawGroup([&] { return randomWithProbability.GetRandomElementIndex(); }, excludeGroups));
}

int AIActionSequenceManager::GetRandomProbabilityGroupID(const GroupPicker& randomWithProbability) const {
  return DrawGroup([&] { return randomWithProbability.GetRandomElementIndex(); }, {});
}

// A false flag means that the group has run out: in {7, 8, 9}, index 0 gives 8 and true, index 2
// gives -1 and false. Without groups the flag stays true beside the -1, so a caller does not go on
// to draw a new group.
std::pair<int, bool> AIActionSequenceManager::GetForecastNextAction() const {
  if (actionSequences.empty()) return {-1, true};
  const std::vector<int>& actions = CurrentActions();
  if (currentIndexInGroup + 1 >= std::ssize(actions)) return {-1, false};
  return {actions.at(currentIndexInGroup + 1), true};
}

std::pair<int, bool> AIActionSequenceManager::GetRandomActionInRandomGroup() {
  const std::pair<int, bool> next = GetForecastNextAction();
  // Steps even past the last action; entering a group sets the index back to 0.
  if (!actionSequences.empty()) ++currentIndexInGroup;
  return next;
}

std::optional<int> AIActionSequenceManager::PositionOf(int action) const {
  const std::vector<int>& actions = CurrentActions();
  const auto found = std::ranges::find(actions, action);
  return found == actions.end() ? std::nullopt : std::optional(static_cast<int>(found - actions.begin()));
}

std::pair<int, int> AIActionSequenceManager::StandAt(int position) {
  currentIndexInGroup = position;
  if (actionSequences.empty()) return {-1, -1};
  return {GetActionInGroup(currentGroupIndex, position), currentGroupIndex};
}

std::pair<int, int> AIActionSequenceManager::GetNextAction(int currentAction) {
  if (actionSequences.empty()) return StandAt(-1);
  const std::optional<int> position = PositionOf(currentAction);
  if (position && *position + 1 < std::ssize(CurrentGroup()->actions)) return StandAt(*position + 1);
  StepGroup();
  if (!position) {
    Log::Warning("{0} not found in group {1} index, move to next group", currentAction, currentGroupIndex);
  }
  return StandAt(0);
}

std::pair<int, int> AIActionSequenceManager::GetNextAction(int currentAction,
                                                           const std::vector<int>& ignoreGroupIndices) {
  if (actionSequences.empty()) return StandAt(-1);
  const std::optional<int> found = PositionOf(currentAction);
  if (!found)
    throw std::runtime_error(fmt::format("ERROR: {0} not found in group {1}", currentAction, currentGroupIndex));

  const int startGroup = currentGroupIndex;
  int position = *found + 1;
  if (position >= std::ssize(CurrentGroup()->actions)) {
    StepGroup();
    position = 0;
  }
  // Back at the starting group, the others have all proved ignored or empty. With groups {1, 2}
  // and {3} and group 1 ignored, asking for the action after 2 gives -1; with nothing ignored it
  // gives 3.
  while (Contains(ignoreGroupIndices, currentGroupIndex) || CurrentGroup()->actions.empty()) {
    StepGroup();
    position = 0;
    if (currentGroupIndex == startGroup) return {-1, -1};
  }
  return StandAt(position);
}

bool AIActionSequenceManager::TryGetNextSequenceGroupId(int& groupId) {
  groupId = InvalidActionSequence() ? -1 : currentGroupIndex < GroupCount() - 1 ? ++currentGroupIndex : 0;
  return groupId >= 0;
}

// Unlike GetRandomActionInRandomGroup, this leaves the index on the last action when nothing
// follows.
bool AIActionSequenceManager::TryGetNextActionInGroup(int& actionId) {
  const AIActionGroup* group = CurrentGroup();
  const bool hasNext = group && currentIndexInGroup + 1 < std::ssize(group->actions);
  actionId = hasNext ? group->actions.at(++currentIndexInGroup) : -1;
  return hasNext;
}
