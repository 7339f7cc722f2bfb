/*
 * Builds live modifiers and keeps the value that each contributes to a stat. The value starts as
 * the preset's amount; ApplyToTarget can replace it with a flat amount worked out for one
 * recipient, and SetValue with a number from outside. SetValue then raises an event that leads
 * back to the stat's recalculation, once the stat has hooked itself up through
 * SetRecalculateAction.
 */
#include "combat/attributes/attribute_modifier.h"

#include "combat/attributes/attribute_formulas.h"
#include "combat/attributes/attribute_runtime.h"
#include "config/attributes/attribute_presets.h"
#include "config/attributes/preset_factories.h"

namespace {

constexpr float kForever = 1e10f;

ModifierPresetPtr ComputedPreset(AttributeType type, MathOperation operation, float value) {
  const auto preset =
      Utils::CreateAttributeModifierPreset(type, value, operation, TimeOperation::SemiPermanent, /*maxStacks=*/-1);
  preset->seconds = kForever;
  return preset;
}

}  // namespace

AttributeModifierRuntime::AttributeModifierRuntime(Ref<IAgent> origin, ModifierPresetPtr preset, float time)
    : dataPreset(std::move(preset)),
      Originator(std::move(origin)),
      timeRemaining(time),
      id(AttributeModifierPreset::NextModifierId()) {
  // The member is tested because the parameter has been moved from by now, and it must be done
  // before the next line reads through it.
  if (!dataPreset) throw std::invalid_argument("A modifier needs a preset");
  m_delta = dataPreset->amount;
}

AttributeModifierRuntime::AttributeModifierRuntime(ModifierPresetPtr preset, float time)
    : AttributeModifierRuntime(nullptr, std::move(preset), time) {}

// The time stays at 0, which does not end the modifier, because a stat's OnUpdate skips
// SemiPermanent presets.
AttributeModifierRuntime::AttributeModifierRuntime(AttributeType type, MathOperation operation, float value,
                                                   ModifierSource source)
    : dataPreset(ComputedPreset(type, operation, value)), source(std::move(source)), m_delta(value) {}

AttributeType AttributeModifierRuntime::Target() const { return dataPreset->target; }

void AttributeModifierRuntime::SetValue(float value, bool isSilent) {
  m_delta = value;
  if (!isSilent) RecalculateAction();
}

void AttributeModifierRuntime::SetRecalculateAction(AttributeRuntime& attribute, void (AttributeRuntime::*action)()) {
  // Dropping an earlier subscription first keeps a modifier that is attached again from
  // recalculating the stat twice for one change.
  RecalculateAction.Unsubscribe(&attribute, action);
  RecalculateAction.Subscribe(&attribute, action);
}

void AttributeModifierRuntime::ApplyToTarget(const IAgentAttributes& recipient, bool invertValue) {
  // Inverting only flips the stored value: a change of 20 becomes -20, even if the recipient's
  // stat has moved since.
  m_delta = invertValue ? -m_delta : AttributeFormulas::GetAttributeModifierTrueEffectValue(recipient, *this);
  m_initialized = true;
}

void AttributeModifierRuntime::RemoveFromTarget(const IAgentAttributes& recipient) {
  if (m_initialized) ApplyToTarget(recipient, true);
}

// Stacks are counted by preset pointer, so a copy with its own preset does not count towards the
// original's limit.
ModifierPtr AttributeModifierRuntime::Clone() const {
  const auto preset = AttributeModifierPreset::New();
  preset->amount = dataPreset->amount;
  preset->permanence = dataPreset->permanence;
  preset->target = dataPreset->target;
  preset->operation = dataPreset->operation;
  preset->maxStacks = dataPreset->maxStacks;
  auto copy = std::make_shared<AttributeModifierRuntime>(preset, timeRemaining);
  copy->source = source;
  return copy;
}

ModifierPtr MakeModifier(AttributeType type, MathOperation operation, float value, ModifierSource source) {
  return std::make_shared<AttributeModifierRuntime>(type, operation, value, std::move(source));
}

ModifierPtr ToRuntime(ModifierPresetPtr preset) {
  return std::make_shared<AttributeModifierRuntime>(std::move(preset), -1.0f);
}
