/*
 * Formats a stat's total for display; the cast cuts the fraction toward zero, so 12.9 reads 12.
 */
#include "config/attributes/attribute.h"

std::string Attribute::GetStringValue(int level) const {
  return std::to_string(static_cast<int64_t>(GetTotalValue(level))) + (IsPercent(type) ? "%" : "");
}

bool Attribute::IsPercent(AttributeType attributeType) {
  return attributeType == AttributeType::CriticalChance || attributeType == AttributeType::DodgeChance;
}
