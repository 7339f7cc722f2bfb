/*
 * Backs the checked reads of arguments: it finds the wanted part of a held or tracked object, and
 * words the errors for a wrong type or index.
 */
#include "platform/data/args.h"

#include <fmt/format.h>

std::optional<void*> Arg::Part(const char* mangledType) const {
  AnyObject object;
  if (const Held* held = std::get_if<Held>(&value)) {
    object = held->object;
  } else if (const auto* tracked = std::get_if<Ref<Object>>(&value)) {
    if (*tracked) object = detail::Identify(*tracked->Get());
  } else if (!IsNull()) {
    return std::nullopt;
  }
  void* const part = object.As(mangledType);
  // No value means the wrong type, while a null pointer inside the optional means there is no
  // object. A null argument leaves the address empty and so reads as null; a live object without
  // the wanted part does not.
  return part || !object.address ? std::optional(part) : std::nullopt;
}

std::shared_ptr<void> Arg::Owner() const {
  const Held* held = std::get_if<Held>(&value);
  return held ? held->owner : nullptr;
}

void Arg::Mismatch(const std::type_info& wanted) const {
  std::string found = "null";
  if (const bool* flag = std::get_if<bool>(&value)) found = fmt::to_string(*flag);
  if (const int64_t* integer = std::get_if<int64_t>(&value)) found = fmt::to_string(*integer);
  // The # keeps the decimal point, so 3.0 does not look like a whole number.
  if (const double* real = std::get_if<double>(&value)) found = fmt::format("{:#}", *real);
  if (const Held* held = std::get_if<Held>(&value)) found = TypeRegistry::NameOf(*held->object.type);
  if (const auto* tracked = std::get_if<Ref<Object>>(&value); tracked && *tracked) {
    // Through a reference typeid gives the dynamic type, so the message names the actual class.
    const Object& object = *tracked->Get();
    found = TypeRegistry::NameOf(typeid(object));
  }
  throw BadArgument(fmt::format("An argument was read as {} but is {}", TypeRegistry::NameOf(wanted), found));
}

const Arg& Args::operator[](size_t index) const {
  if (index >= values.size()) {
    throw std::out_of_range(fmt::format("Argument {} was read but only {} were given", index, values.size()));
  }
  return values[index];
}
