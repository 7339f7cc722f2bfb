/*
 * Saves the engine's values as key, type code and text, and restores them, using a table with one
 * codec for each type that can be saved. Writing tries the codecs until one recognises the value,
 * while reading picks the codec by the stored type code. A new type therefore needs just another
 * row in the table.
 */
#include "domain/run/shared_value_engine.h"

#include <optional>
#include <vector>

#include "platform/data/fields.h"
#include "platform/text/format.h"

namespace {

struct SerializedSharedValue {
  std::string Key;
  std::optional<std::string> TypeCode;
  std::optional<std::string> Value;
  FIELDS(SerializedSharedValue, Key, TypeCode, Value)
};

struct SerializedSharedValueEngine {
  std::vector<SerializedSharedValue> Values;
  FIELDS(SerializedSharedValueEngine, Values)
};

/// How values of one type go to text and back.
struct Codec {
  std::string_view typeCode;
  std::optional<std::string> (*write)(const ISharedValue& value);
  void (*read)(SharedValueEngine& engine, const std::string& key, const std::string& text);
};

template <class T>
constexpr Codec CodecOf(std::string_view typeCode) {
  return {typeCode,
          [](const ISharedValue& value) -> std::optional<std::string> {
            // The cast succeeds only for the codec's own type, so the order of the table does not
            // matter.
            const auto* typed = dynamic_cast<const SharedValueBase<T>*>(&value);
            if (!typed) return std::nullopt;
            return ToText(typed->Value, std::is_floating_point_v<T> ? "R" : "");
          },
          [](SharedValueEngine& engine, const std::string& key, const std::string& text) {
            if constexpr (std::is_same_v<T, std::string>) {
              engine.SetShared(key, text);
            } else if (const std::optional<T> value = TryParse<T>(text)) {
              engine.SetShared(key, *value);
            }
          }};
}

constexpr Codec kCodecs[] = {CodecOf<int>("int"), CodecOf<float>("float"), CodecOf<std::string>("string"),
                             CodecOf<bool>("bool")};

SerializedSharedValue Write(const std::string& key, const ISharedValue& value) {
  for (const Codec& codec : kCodecs) {
    if (auto text = codec.write(value)) return {key, std::string(codec.typeCode), std::move(text)};
  }
  // Without a type code no codec matches on reading, so such a value is lost but does not disturb
  // the others.
  return {key, std::nullopt, std::nullopt};
}

}  // namespace

void SharedValueEngine::Copy(const SharedValueEngine& from) {
  // Keys already present keep their value, and the added ones are copies that share nothing with
  // the source.
  for (const auto& [key, value] : from.dictionary) dictionary.try_emplace(key, value->Copy());
}

std::string SharedValueEngineSerializer::Serialize(const SharedValueEngine& engine) { return ToJson(engine).Dump(); }

SharedValueEngine SharedValueEngineSerializer::Deserialize(std::string_view json) {
  return json.empty() ? SharedValueEngine() : FromJson<SharedValueEngine>(Json::Parse(json));
}

void ReadJson(const Json& json, SharedValueEngine& engine, JsonReader& reader) {
  if (json.IsNull()) return;
  SerializedSharedValueEngine stored;
  reader.Read(json, stored);
  for (const SerializedSharedValue& entry : stored.Values) {
    for (const Codec& codec : kCodecs) {
      // An entry replaces a value already under its key, so of two entries with the same key the
      // later one wins.
      if (entry.TypeCode == codec.typeCode) codec.read(engine, entry.Key, entry.Value.value_or(""));
    }
  }
}

Json WriteJson(const SharedValueEngine& engine, JsonWriter& writer) {
  SerializedSharedValueEngine stored;
  for (const auto& [key, value] : engine.Dictionary()) stored.Values.push_back(Write(key, *value));
  return writer.Write(stored);
}
