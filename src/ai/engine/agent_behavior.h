#pragma once

#include <memory>
#include <vector>

#include "ai/engine/action_base.h"

class AgentBehavior;

/// Actions that are added to a behaviour, or taken from it, together.
class ActionSet : public AIObject {
 public:
  std::vector<std::shared_ptr<ActionBase>>& Actions() { return _actions; }
  /// Empty entries are logged and left out.
  std::shared_ptr<ActionSet> Clone(AgentBehavior& behavior) const;

  Ref<AgentBehavior> Behavior;

 private:
  std::vector<std::shared_ptr<ActionBase>> _actions;
  FIELDS(ActionSet, Named("actions", _actions))
};

/// One action as the brain last scored it.
struct ActionData {
  Ref<::ActionSet> ActionSet;
  Ref<ActionBase> Action;
  float Score = 0;
  int Priority = 0;
  int Index = 0;  // counted over all sets
};

/// Everything that a kind of agent can do. Each brain has its own copy.
class AgentBehavior : public Object {
 public:
  static const std::shared_ptr<AgentBehavior>& GetEmpty();

  std::vector<std::shared_ptr<ActionSet>>& ActionSets() { return _actionSets; }
  std::shared_ptr<AgentBehavior> Clone() const;

  /// Sets are told apart by their guids. Both give the number of actions that came or went.
  int AddRuntimeActionSet(const std::shared_ptr<ActionSet>& set, Brain& brain);
  int RemoveRuntimeActionSet(const std::shared_ptr<ActionSet>& set);

  /// With the action that the brain took, or an empty record.
  Event<const ActionData&> OnThinkDone;

 private:
  std::vector<std::shared_ptr<ActionSet>> _actionSets;
  FIELDS(AgentBehavior, Named("actionSets", _actionSets))
};
