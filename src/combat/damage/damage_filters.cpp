/*
 * Builds the predicates that decide which hits a subscriber hears; a hit without a target passes
 * neither the team filter nor the life id filter.
 */
#include "combat/damage/damage_filters.h"

#include "combat/vitals/agent_vitals.h"

MessageFilter<Damage> TeamIdDamageMessageFilter(int teamId, int order) {
  return Bus::Where<Damage>(
      [teamId](const Damage& hit) { return hit.Target && hit.Target->Vitals()->TeamId() == teamId; }, order);
}

MessageFilter<Damage> RecieveDamageMessageFilter(int agentId) {
  return Bus::Where<Damage>(
      [agentId](const Damage& hit) { return hit.Target && hit.Target->Vitals()->IsMySelf(agentId); });
}

AsyncMessageFilter<Damage> ExecutionOrderMessageFilter(int executionOrder) {
  // For any other order the chain ends here, with a finished task and without a call to `next`.
  return {[executionOrder](Damage hit, CancelToken token, AsyncMessageFilter<Damage>::Next next) {
    return executionOrder == 1 ? next(std::move(hit), std::move(token)) : Task<>();
  }};
}
