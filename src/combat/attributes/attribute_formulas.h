#pragma once

#include "combat/vitals/damage.h"
#include "config/attributes/attribute_type.h"

class AttributeModifierPreset;
class AttributeModifierRuntime;
class IAgentAttributes;

/// The arithmetic of plain agents. Heroes and enemies have their hits priced by `Formulas` instead.
namespace AttributeFormulas {

/// What the modifier's preset amounts to, as a flat change to the recipient's stat.
float GetAttributeModifierTrueEffectValue(const IAgentAttributes& recipient, const AttributeModifierRuntime& modifier);
/// The preset's amount, which is the same for every target.
float GetTrueEffectValue(const AttributeModifierPreset& preset, const IAgentAttributes& target);
float GetAttributeAtLevel(const IAgentAttributes& agent, AttributeType att);

/// A hit and a tick, passed through as they come.
inline CalculatedDamage CalulatedDamageOutput(float damage, const Ref<IAgent>& source, const Ref<IAgent>& target,
                                              bool canCirt) {
  return {.damage = damage};
}
inline float CalulatedDamageDOTOutput(const Damage& damage) { return damage.Value; }

}  // namespace AttributeFormulas
