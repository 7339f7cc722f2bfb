/*
 * Fills and clears the slots that hold an agent's records, and logs a warning instead of failing
 * when a slot is already taken or has nothing to remove.
 */
#include "combat/boons/agent_abilities.h"

#include "foundation/logging/debug.h"
#include "platform/data/fields.h"

REGISTER_COMPONENT(AgentAbilities)

void AgentAbilities::AddAbility(AbilityEnum abilityName, std::shared_ptr<IAbility> ability) {
  if (!Abilities.try_emplace(abilityName, std::move(ability)).second) {
    Debug::LogWarning(fmt::format("Agent already has ability: {0}", abilityName));
  }
}

void AgentAbilities::RemoveAbility(AbilityEnum abilityName) {
  if (Abilities.erase(abilityName) == 0)
    Debug::LogWarning(fmt::format("Agent does not have ability: {0}", abilityName));
}
