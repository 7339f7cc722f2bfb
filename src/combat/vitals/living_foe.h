#pragma once

#include "combat/vitals/agent_vitals.h"

/// Whether the target is there, alive, and not the attacker himself.
inline bool IsLivingFoe(const Ref<IAgent>& target, const Ref<IAgent>& attacker) {
  return target && !target->Vitals()->IsDead && !target->Vitals()->IsMySelf(attacker->Vitals()->LifeId());
}
