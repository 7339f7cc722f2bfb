#pragma once

#include <memory>

#include "combat/boons/agent_abilities.h"
#include "combat/vitals/agent.h"

/// The numbers that a boon leaves on the hero at its first pick. Its presence is what gives the boon its effect.
template <AbilityEnum kAbility>
class BoonAbility : public IAbility {
 public:
  static constexpr AbilityEnum kSlot = kAbility;

  void Activate() { IsActivated = true; }
  bool IsActivated = false;
};

/// The agent's record of this class; null when there is no agent or it has none.
template <class Ability>
std::shared_ptr<Ability> FindAbility(const Ref<IAgent>& agent) {
  const Ref<AgentAbilities> abilities = agent ? agent->Abilities() : nullptr;
  return abilities ? abilities->GetAbility<Ability>(Ability::kSlot) : nullptr;
}

/// The part of a hero that knows how often each boon was picked.
class IBoonLevels {
 public:
  virtual ~IBoonLevels() = default;
  /// The boon's `activationCount`; 0 for one that was never picked.
  virtual int GetActivationCount(int boonId) const = 0;
};

/// The boon's `activationCount` for multiplying by. It is 0 for an agent without boons.
float BoonLevel(const Ref<IAgent>& agent, int boonId);
