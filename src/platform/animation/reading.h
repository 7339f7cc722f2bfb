#pragma once

#include <fmt/format.h>

#include "platform/data/json.h"

namespace detail {

/// Calls `read(name, value)` for each member of an object, if there is one, so that an error names the member.
template <class Read>
void ReadMembers(const Json& object, Read read) {
  if (object.IsNull()) return;
  for (const auto& [name, value] : object.Members()) {
    try {
      read(name, value);
    } catch (JsonError& error) {
      error.InMember(name);
      throw;
    }
  }
}

/// Calls `read(item)` for each item of a list, so that an error names the item.
template <class Read>
void ReadItems(const Json& list, Read read) {
  for (size_t index = 0; index < list.Items().size(); ++index) {
    try {
      read(list.At(index));
    } catch (JsonError& error) {
      error.InItem(index);
      throw;
    }
  }
}

/// Calls `read(item)` for each item of a list, or for the one value that stands for a list of itself.
template <class Read>
void ReadOneOrMany(const Json& json, Read read) {
  json.IsArray() ? ReadItems(json, read) : static_cast<void>(read(json));
}

inline JsonError Unknown(std::string_view kind, std::string_view name) {
  return JsonError(fmt::format("unknown {} \"{}\"", kind, name));
}

}  // namespace detail
