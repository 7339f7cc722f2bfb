/*
 * Turns factors into hits on a target or on the enemy's own hit boxes, and reports a missing
 * tuning record.
 */
#include "ai/abilities/tuned_hits.h"

#include "ai/abilities/straight_missile.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/log.h"

void StrikeWith(float factor, const Ref<IAgent>& source, const Ref<IAgent>& target) {
  // A bonus of 0.5 arrives as a factor of 1.5, so an attack of 20 lands 30.
  target->Vitals()->TakeDamage(EnemyHitAtFeet(factor * source->Attributes()->GetAttack(), source, target));
}

void ArmOwnHitBoxes(const Character& enemy, float factor) {
  // Inactive boxes are armed too, or one switched on later would keep its earlier damage.
  for (const auto& hitBox : enemy.GetComponentsInChildren<SpineDamageOnTouch>(Inactive::Include)) {
    hitBox->SetDamage([factor] { return factor; });
  }
}

bool IsTuned(const Component& part, const void* config) {
  if (!config) Log::Error("{} on {} has no tuning record", TypeNameOf(part), part.Owner().name);
  return config != nullptr;
}
