/*
 * Works out what a modifier amounts to as a flat change to one stat of its recipient. The preset's
 * operation picks the value that the amount is measured against: none for a flat amount, else the
 * levelled base, the current value or the modified value. AttributeModifierRuntime stores the
 * result when it is applied to a target.
 */
#include "combat/attributes/attribute_formulas.h"

#include "combat/attributes/agent_attributes.h"
#include "config/attributes/attribute_presets.h"

namespace AttributeFormulas {

float GetAttributeModifierTrueEffectValue(const IAgentAttributes& recipient, const AttributeModifierRuntime& modifier) {
  const AttributeModifierPreset& preset = *modifier.dataPreset;
  // The stat itself is taken off again, which leaves the change alone: 40 times 1.5 is 60, a gain
  // of 20.
  const auto gainOf = [&](float value) { return value * preset.amount - value; };
  switch (preset.operation) {
    case MathOperation::Add:
      return GetTrueEffectValue(preset, recipient);
    case MathOperation::MultiplyBase:
      return gainOf(GetAttributeAtLevel(recipient, preset.target));
    case MathOperation::MultiplyCurrent:
      return gainOf(recipient.Get(preset.target));
    case MathOperation::AddPercent:
      return recipient.Get(preset.target) * preset.amount / 100;
    case MathOperation::MultiplyPercent:
      return recipient.GetModifiedValue(preset.target) * preset.amount / 100;
  }
  throw std::out_of_range(fmt::format("A modifier has the unknown operation {}", preset.operation));
}

float GetTrueEffectValue(const AttributeModifierPreset& preset, const IAgentAttributes&) { return preset.amount; }

float GetAttributeAtLevel(const IAgentAttributes& agent, AttributeType att) {
  return agent.GetBase(att) + agent.GetAffinity(att) * static_cast<float>(agent.GetLevel());
}

}  // namespace AttributeFormulas
