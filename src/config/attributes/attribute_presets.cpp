/*
 * Registers the preset types and gives modifier presets their numbering, copying, text and default
 * values. Copies start from `ShallowClone`, and the numbers come from one counter that all callers
 * share.
 */
#include "config/attributes/attribute_presets.h"

#include "platform/core/global.h"
#include "platform/text/format.h"

REGISTER_TYPE(AttributeModifierPreset)
REGISTER_TYPE(BoonAttributeModifierPreset)
REGISTER_TYPE(EquipmentAttributeModifierPreset)
REGISTER_TYPE(AttributePreset)
REGISTER_TYPE(EquipmentAttributePreset)

namespace {

struct ModifierIds {
  int m_id = 0;
};

}  // namespace

// The post-increment hands out the old value, so the first caller gets 0 and the next 1.
int AttributeModifierPreset::NextModifierId() { return Global<ModifierIds>().m_id++; }

std::shared_ptr<AttributeModifierPreset> AttributeModifierPreset::Clone() const { return ShallowClone(*this); }

std::shared_ptr<AttributeModifierPreset> AttributeModifierPreset::Clone(float newAmount) const {
  auto copy = Clone();
  copy->amount = newAmount;
  return copy;
}

std::string AttributeModifierPreset::GetDescription() const {
  const std::string duration = permanence == TimeOperation::Permanent ? "." : Format(" for {0} seconds", seconds);
  // With 1, 0 or a negative limit the sentence about stacks is left out.
  const std::string stacks = maxStacks >= 2 ? Format("Stacks up to {0} times.", maxStacks) : "";
  return Format("{0}. {1} {2} by {3}{4}. {5}", permanence, operation, target, amount, duration, stacks);
}

// These defaults differ from the field initializers: a new preset targets `ExpMax` with amount 0,
// a reset one `HealthMax` with 50.
void AttributeModifierPreset::Reset() {
  DataEntity::Reset();
  Icon.clear();
  permanence = TimeOperation::Temporary;
  target = AttributeType::HealthMax;
  operation = MathOperation::Add;
  amount = 50;
  seconds = 8;
  maxStacks = 1;
}

void AttributePreset::Reset() {
  DataEntity::Reset();
  title = "New Attribute Preset!";
}
