/*
 * Adds a share of the attacker's attack to one blow, then detaches itself.
 */
#include "combat/gear/hit_mark_damage_taken_modifier.h"

#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/vitals/damage.h"

REGISTER_COMPONENT(HitMarkDamageTakenModifier)

void HitMarkDamageTakenModifier::CalculateDamage(Damage& damageInput, float& damageOutput) {
  if (!damageInput.Source || !damageInput.SourceDamage.IsWeaponOrSkill()) return;
  // With an attack of 200 and a scale of 50, the blow gains 100.
  damageOutput += damageInput.Source->Attributes()->GetAttack() * damgeScale / 100;
  Agent->HandlerPassive().Dettach(this);
}
