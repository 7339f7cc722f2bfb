#pragma once

#include "platform/data/fields.h"

/// Beside FIELDS: members that are written to JSON for the server's sake, and ignored when read. They are given as
/// `{"Name", expression}`, where `self` is the record.
#define DERIVED_MEMBERS(Type, ...)                                                                          \
  friend void ReadJson(const Json& json, Type& self, JsonReader& reader) { reader.ReadFields(json, self); } \
  friend Json WriteJson(const Type& self, JsonWriter& writer) {                                             \
    Json json = writer.WriteFields(self);                                                                   \
    json.Merge(Json::Object({__VA_ARGS__}));                                                                \
    return json;                                                                                            \
  }
