/*
 * Holds remote values in one map for each type and carries them to and from the preferences. The
 * map that a key sits in decides how it is read and written, and only keys already in the
 * blueprint are saved or loaded. Saving and loading must therefore agree on the form of each type.
 */
#include "config/remote/config_blueprint.h"

#include <stdexcept>

#include "platform/storage/preferences.h"

namespace {

// Returns copies, so a caller can set values in the map while it goes through the keys.
std::vector<std::string> KeysOf(const auto& values) {
  std::vector<std::string> keys;
  for (const auto& [key, value] : values) keys.push_back(key);
  return keys;
}

}  // namespace

std::vector<std::string> ConfigBlueprint::IntKeys() const { return KeysOf(ints); }
std::vector<std::string> ConfigBlueprint::FloatKeys() const { return KeysOf(floats); }
std::vector<std::string> ConfigBlueprint::StringKeys() const { return KeysOf(texts); }
std::vector<std::string> ConfigBlueprint::BoolKeys() const { return KeysOf(flags); }

// Setting a key again replaces its value. The setters do not look into each other's maps, so a key
// given two types goes unnoticed until `Export`. Returning the blueprint lets calls be chained.
ConfigBlueprint& ConfigBlueprint::SetInt(const std::string& key, int value) {
  ints[key] = value;
  return *this;
}

ConfigBlueprint& ConfigBlueprint::SetFloat(const std::string& key, float value) {
  floats[key] = value;
  return *this;
}

ConfigBlueprint& ConfigBlueprint::SetString(const std::string& key, std::string value) {
  texts[key] = std::move(value);
  return *this;
}

ConfigBlueprint& ConfigBlueprint::SetBool(const std::string& key, bool value) {
  flags[key] = value;
  return *this;
}

OrderedMap<std::string, ConfigBlueprint::Value> ConfigBlueprint::Export() const {
  OrderedMap<std::string, Value> all;
  const auto add = [&all](const auto& values) {
    for (const auto& [key, value] : values) {
      // `try_emplace` leaves an existing entry alone and reports false, which here means that an
      // earlier map had the same key.
      if (!all.try_emplace(key, value).second) throw std::invalid_argument("The remote key " + key + " has two types");
    }
  };
  add(ints);
  add(floats);
  add(texts);
  add(flags);
  return all;
}

void ConfigPlayerPrefCache::Cache(const ConfigBlueprint& blueprint) {
  for (const auto& key : blueprint.StringKeys()) Preferences::SetString(key, blueprint.GetString(key));
  for (const auto& key : blueprint.IntKeys()) Preferences::SetInt(key, blueprint.GetInt(key));
  for (const auto& key : blueprint.FloatKeys()) Preferences::SetFloat(key, blueprint.GetFloat(key));
  // A flag is stored as the integer 1 or 0, the form that `Load` expects.
  for (const auto& key : blueprint.BoolKeys()) Preferences::SetInt(key, blueprint.GetBool(key));
}

void ConfigPlayerPrefCache::Load(ConfigBlueprint& blueprint) {
  using namespace Preferences;
  // The blueprint's own value is the fallback, so a key that was never stored keeps it.
  for (const auto& key : blueprint.StringKeys()) blueprint.SetString(key, GetString(key, blueprint.GetString(key)));
  for (const auto& key : blueprint.IntKeys()) blueprint.SetInt(key, GetInt(key, blueprint.GetInt(key)));
  for (const auto& key : blueprint.FloatKeys()) blueprint.SetFloat(key, GetFloat(key, blueprint.GetFloat(key)));
  // Only 1 reads as true. The fallback turns into 1 or 0 on the way in and so comes back
  // unchanged.
  for (const auto& key : blueprint.BoolKeys()) blueprint.SetBool(key, GetInt(key, blueprint.GetBool(key)) == 1);
}
