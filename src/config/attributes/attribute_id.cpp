/*
 * Builds each list of stats once, on the first call, and shares it afterwards; the second converts
 * the first, so their orders match.
 */
#include "config/attributes/attribute_id.h"

const std::vector<AttributeId>& AttributeTypes::Ids() {
  static const auto ids = [] {
    std::vector<AttributeId> all;
    for (const AttributeType type : EnumValues<AttributeType>()) all.push_back(ToId(type));
    return all;
  }();
  return ids;
}

const std::vector<SerializableAttributeType>& AttributeTypes::SerializableAttTypes() {
  static const std::vector<SerializableAttributeType> ids(Ids().begin(), Ids().end());
  return ids;
}
