/*
 * Makes each brain's own copy of a behaviour, down to the single actions, and lets sets be added
 * or removed while it runs. An added set is cloned first and its actions are initialized at once,
 * so the caller's set stays untouched.
 */
#include "ai/engine/agent_behavior.h"

#include "platform/core/global.h"
#include "platform/core/log.h"

REGISTER_TYPE(ActionSet)
REGISTER_TYPE(AgentBehavior)

namespace {

struct EmptyBehavior {
  std::shared_ptr<AgentBehavior> emptyBehavior = std::make_shared<AgentBehavior>();
};

}  // namespace

std::shared_ptr<ActionSet> ActionSet::Clone(AgentBehavior& behavior) const {
  const std::shared_ptr<ActionSet> copy = ShallowClone(*this);
  copy->Behavior = behavior;
  // Empty entries must go first, since the loop below calls `Clone` on what is left.
  if (std::erase(copy->_actions, nullptr) > 0) Log::Error("ActionSet {} has an empty action", Name);
  for (std::shared_ptr<ActionBase>& action : copy->_actions) action = action->Clone();
  return copy;
}

// One shared instance stands in for a missing behaviour; brains clone it before use.
const std::shared_ptr<AgentBehavior>& AgentBehavior::GetEmpty() { return Global<EmptyBehavior>().emptyBehavior; }

std::shared_ptr<AgentBehavior> AgentBehavior::Clone() const {
  const auto copy = std::make_shared<AgentBehavior>();
  for (const auto& set : _actionSets) {
    if (set) copy->_actionSets.push_back(set->Clone(*copy));
  }
  return copy;
}

int AgentBehavior::AddRuntimeActionSet(const std::shared_ptr<ActionSet>& set, Brain& brain) {
  if (!set) return 0;
  // A set that was authored without a guid is nobody's twin.
  if (!set->guid.empty() && std::ranges::count(_actionSets, set->guid, &ActionSet::guid) > 0) {
    Log::Warning("ActionSet {0} is already added.", set->Name);
    return 0;
  }
  const std::shared_ptr<ActionSet> copy = _actionSets.emplace_back(set->Clone(*this));
  for (const auto& action : copy->Actions()) action->Initialize(brain);
  return static_cast<int>(copy->Actions().size());
}

int AgentBehavior::RemoveRuntimeActionSet(const std::shared_ptr<ActionSet>& set) {
  // Searches from the end, so of several sets with the same guid the newest goes. A null set
  // removes nothing.
  for (size_t index = _actionSets.size(); set && index-- > 0;) {
    if (_actionSets[index]->guid != set->guid) continue;
    const int count = static_cast<int>(_actionSets[index]->Actions().size());
    _actionSets.erase(_actionSets.begin() + index);
    return count;
  }
  return 0;
}
