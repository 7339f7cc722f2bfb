#pragma once

#include "combat/attributes/attribute_modifier.h"
#include "config/attributes/preset_factories.h"

namespace Utils {

/// A table's bonus, ready to attach. It has a preset of its own, and neither a time limit nor a limit on stacks.
inline ModifierPtr CreateAttributeModifierRuntime(const StatConfig& config, TimeOperation permanence) {
  return std::make_shared<AttributeModifierRuntime>(CreateAttributeModifierPreset(config, permanence), -1);
}

}  // namespace Utils
