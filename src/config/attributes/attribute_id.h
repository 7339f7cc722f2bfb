#pragma once

#include <compare>
#include <cstdint>
#include <string_view>
#include <vector>

#include "config/attributes/attribute_type.h"

/// A stat by its number, for code that treats stats as keys.
struct AttributeId {
  constexpr AttributeId(uint32_t value = 0) : Value(value) {}
  constexpr operator uint32_t() const { return Value; }

  uint32_t Value;
};

/// The form in which authored data keeps an `AttributeId`.
struct SerializableAttributeType {
  constexpr SerializableAttributeType(AttributeId id = {}) : Value(id) {}
  constexpr operator AttributeId() const { return Value; }
  constexpr auto operator<=>(const SerializableAttributeType&) const = default;

  uint32_t Value;
};

/// Tags a declaration with a stat's name and number.
struct AttributeTypeAttribute {
  std::string_view Identifier;
  uint32_t Value = 0;
};

constexpr AttributeId ToId(AttributeType type) { return static_cast<uint32_t>(type); }
constexpr SerializableAttributeType ToSerializableAttributeType(AttributeType type) { return ToId(type); }

/// Every stat by name (`ToId(AttributeTypes::HealthMax)`) and as lists in member order.
namespace AttributeTypes {

using enum AttributeType;

const std::vector<AttributeId>& Ids();
const std::vector<SerializableAttributeType>& SerializableAttTypes();

}  // namespace AttributeTypes
