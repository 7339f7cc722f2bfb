/*
 * Turns a stat with its amount, a table's bonus or an item into a new modifier preset. The two
 * shorter forms only unpack their source and pass it to the first, where the preset is filled, so
 * a new field needs setting in one place.
 */
#include "config/attributes/preset_factories.h"

#include "config/core/base_item.h"

namespace Utils {

std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(AttributeType attributeType, float value,
                                                                       MathOperation operation,
                                                                       TimeOperation permanence, int maxStacks) {
  // `seconds` is not a parameter and stays 0, so a caller who needs a duration sets it on the
  // result.
  const auto preset = AttributeModifierPreset::New();
  preset->target = attributeType;
  preset->amount = value;
  preset->operation = operation;
  preset->permanence = permanence;
  preset->maxStacks = maxStacks;
  return preset;
}

std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(const StatConfig& config,
                                                                       TimeOperation permanence, int maxStacks) {
  return CreateAttributeModifierPreset(config.attributeType, config.value, config.operation, permanence, maxStacks);
}

std::shared_ptr<AttributeModifierPreset> CreateAttributeModifierPreset(const BaseItem& item) {
  // The item's key is read as the stat's number and its quantity as a flat amount; stacks stay
  // unlimited through the default of -1.
  return CreateAttributeModifierPreset(AttributeType{item.DbKey}, static_cast<float>(item.Quantity), MathOperation::Add,
                                       TimeOperation::SemiPermanent);
}

}  // namespace Utils
