#pragma once

#include <string>
#include <variant>
#include <vector>

#include "platform/data/ordered_map.h"

/// The remote keys that the game knows, each with a value of its type.
class ConfigBlueprint {
 public:
  using Value = std::variant<int, float, std::string, bool>;

  std::vector<std::string> IntKeys() const;
  std::vector<std::string> FloatKeys() const;
  std::vector<std::string> StringKeys() const;
  std::vector<std::string> BoolKeys() const;

  ConfigBlueprint& SetInt(const std::string& key, int value);
  ConfigBlueprint& SetFloat(const std::string& key, float value);
  ConfigBlueprint& SetString(const std::string& key, std::string value);
  ConfigBlueprint& SetBool(const std::string& key, bool value);

  /// Each getter throws for a key that is not of its type.
  int GetInt(const std::string& key) const { return ints.at(key); }
  float GetFloat(const std::string& key) const { return floats.at(key); }
  const std::string& GetString(const std::string& key) const { return texts.at(key); }
  bool GetBool(const std::string& key) const { return flags.at(key); }

  /// Every key with its value. Throws when a key is used with two types.
  OrderedMap<std::string, Value> Export() const;

 private:
  OrderedMap<std::string, int> ints;
  OrderedMap<std::string, float> floats;
  OrderedMap<std::string, std::string> texts;
  OrderedMap<std::string, bool> flags;
};

/// Keeps the fetched values from one launch to the next.
class IConfigCache {
 public:
  virtual ~IConfigCache() = default;
  virtual void Cache(const ConfigBlueprint& blueprint) = 0;
  /// Lays the kept values over those of the blueprint's keys.
  virtual void Load(ConfigBlueprint& blueprint) = 0;
};

/// Keeps each value as a preference under its remote key.
class ConfigPlayerPrefCache : public IConfigCache {
 public:
  void Cache(const ConfigBlueprint& blueprint) override;
  void Load(ConfigBlueprint& blueprint) override;
};
