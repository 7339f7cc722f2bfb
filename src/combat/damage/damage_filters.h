#pragma once

#include "combat/damage/formulas.h"
#include "platform/core/bus.h"

// Filters for subscribers to `Damage`:
//
//     Bus::Subscribe<Damage>(this, &Thorns::Prick, {TeamIdDamageMessageFilter(Formulas::ALLY_TEAM_ID)});

/// Passes the hits on that team, by the numbers of the vitals.
MessageFilter<Damage> TeamIdDamageMessageFilter(int teamId, int order = 0);
inline MessageFilter<Damage> HeroTeamIdDamageMessageFilter(int heroTeamId = Formulas::ALLY_TEAM_ID, int order = 0) {
  return TeamIdDamageMessageFilter(heroTeamId, order);
}
/// Passes the hits on the agent with that life id.
MessageFilter<Damage> RecieveDamageMessageFilter(int agentId);
/// Passes everything for the order 1, and nothing for any other.
AsyncMessageFilter<Damage> ExecutionOrderMessageFilter(int executionOrder);
