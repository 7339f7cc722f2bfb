#pragma once

#include <memory>

#include "config/attributes/attribute_presets.h"

class BaseItem;

// Presets for bonuses that come from the rows of tables. Each is the caller's own, and in no database.
namespace Utils {

std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(AttributeType attributeType, float value,
                                                                       MathOperation operation,
                                                                       TimeOperation permanence, int maxStacks = -1);
std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(const StatConfig& config,
                                                                       TimeOperation permanence, int maxStacks = -1);
/// From an item that is a stat.
std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(const BaseItem& item);

}  // namespace Utils
