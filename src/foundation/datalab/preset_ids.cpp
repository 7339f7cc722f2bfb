/*
 * Converts preset ids to and from JSON and lists the presets for callers. Each list is derived
 * from the IdType enum, so a new member appears in all of them.
 */
#include "foundation/datalab/preset_ids.h"

#include "platform/data/fields.h"

void ReadJson(const Json& json, SerializableId& value, JsonReader& reader) {
  if (json.IsString()) {
    GameWorldIds::IdType preset{};
    reader.Read(json, preset);
    value = ToSerializableId(preset);
  } else {
    reader.Read(json, value.Value);
  }
}

// Writes the number even if the id was read from a name.
Json WriteJson(const SerializableId& value, JsonWriter& writer) { return value.Value; }

const std::vector<PresetId>& GameWorldIds::Ids() {
  // Built on the first call and kept, so the returned reference stays valid.
  static const auto s_ids = [] {
    std::vector<PresetId> all;
    for (const IdType preset : EnumValues<IdType>()) all.push_back(ToId(preset));
    return all;
  }();
  return s_ids;
}

const std::vector<SerializableId>& GameWorldIds::SerializableIds() {
  static const std::vector<SerializableId> s_serializableIds(Ids().begin(), Ids().end());
  return s_serializableIds;
}

std::vector<PresetIdAttribute> GameWorldIds::Presets() {
  std::vector<PresetIdAttribute> presets;
  for (const auto& [name, value] : EnumTable::Of<IdType>().Members()) {
    presets.push_back({name, static_cast<uint32_t>(value)});
  }
  return presets;
}
