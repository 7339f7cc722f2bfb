#pragma once

#include <string>

#include "config/attributes/attribute_type.h"
#include "platform/data/fields.h"

/// One stat of a preset: where it starts and how it grows.
struct Attribute {
  Attribute Clone() const { return *this; }
  float GetTotalValue(int level) const { return baseValue + affinity * static_cast<float>(level); }
  /// The whole part of the total, with a percent sign for a chance.
  std::string GetStringValue(int level) const;
  static bool IsPercent(AttributeType attributeType);

  AttributeType type = AttributeType::ExpMax;
  float baseValue = 0;
  float affinity = 0;  // growth per level
  bool hasMaxValue = false;
  float maxValue = 0;  // noted by the designer; nothing enforces it
  FIELDS(Attribute, type, baseValue, affinity, hasMaxValue, maxValue)
};

/// A bonus to one stat, as tables grant it.
struct StatConfig {
  AttributeType attributeType = AttributeType::ExpMax;
  MathOperation operation = MathOperation::Add;
  float value = 0;
  FIELDS(StatConfig, attributeType, operation, value)
};
