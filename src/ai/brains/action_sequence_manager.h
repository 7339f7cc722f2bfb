#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "foundation/math/random_utils.h"
#include "platform/data/fields.h"

/// Action ids in the order in which they run.
struct AIActionGroup {
  std::vector<int> actions;
  FIELDS(AIActionGroup, actions)
};

/// A scripted enemy's groups of actions, and its place in them. It only answers with action ids, -1 for none: the
/// caller writes them to the blackboard's `CurrentActionSequence`.
class AIActionSequenceManager {
 public:
  using GroupPicker = RandomWithProbability<AIActionGroup>;

  virtual ~AIActionSequenceManager() = default;

  /// Null without groups.
  const AIActionGroup* CurrentGroup() const;
  int PreviousGroupIndex() const { return _previousGroupIndex; }
  bool InvalidActionSequence() const { return actionSequences.size() < 2; }
  int GetActionInGroup(int group, int index) const;
  void Reset() { currentGroupIndex = 0; }

  // Each of these enters a group and gives its first action.
  int SetNewGroup(int group);
  int RandomNewGroup();
  /// Among several groups, these never draw the one that was entered last, unless no other may be drawn.
  int RandomNewGroup(const std::vector<int>& excludeGroups);
  int RandomNewGroup(const GroupPicker& randomWithProbability, const std::vector<int>& excludeGroups = {});
  virtual int GetRandomProbabilityGroupID(const GroupPicker& randomWithProbability) const;

  /// Steps within the current group. The flag is false when that has run out.
  std::pair<int, bool> GetRandomActionInRandomGroup();
  /// What `GetRandomActionInRandomGroup` would give.
  std::pair<int, bool> GetForecastNextAction() const;

  /// The action after this one, going on into the next group, and the index of its group.
  std::pair<int, int> GetNextAction(int currentAction);
  /// The action after this one past the ignored groups, and the index of its group. Throws if the action is not in the
  /// current group.
  std::pair<int, int> GetNextAction(int currentAction, const std::vector<int>& ignoreGroupIndices);
  bool TryGetNextSequenceGroupId(int& groupId);
  bool TryGetNextActionInGroup(int& actionId);

  std::vector<AIActionGroup> actionSequences;
  FIELDS(AIActionSequenceManager, actionSequences)

  int currentGroupIndex = 0;
  int currentIndexInGroup = 0;

 private:
  int GroupCount() const { return static_cast<int>(actionSequences.size()); }
  /// Logs an empty group.
  const std::vector<int>& CurrentActions() const;
  std::optional<int> PositionOf(int action) const;
  void StepGroup() { currentGroupIndex = (currentGroupIndex + 1) % GroupCount(); }
  std::pair<int, int> StandAt(int position);
  int DrawGroup(const std::function<int()>& draw, const std::vector<int>& excludeGroups) const;

  int _previousGroupIndex = 0;
  int current = 0;  // the group last entered by a draw or by name; stepping does not move it
};
