/*
 * Gives a modifier's source as text, trying name, record and object in turn; an object is named by
 * its dynamic type.
 */
#include "combat/attributes/modifier_source.h"

#include "platform/core/log.h"

std::string ModifierSource::ToString() const {
  if (const auto* name = std::get_if<std::string>(&identity)) return *name;
  if (const auto* record = std::get_if<Record>(&identity)) return TypeName(*record->type);
  const auto* object = std::get_if<Ref<const Object>>(&identity);
  if (!object || !*object) return "NULL";
  const Object& source = **object;
  return TypeName(typeid(source));
}
