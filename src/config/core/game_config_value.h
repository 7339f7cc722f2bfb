#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/text/format.h"

/// Reads one key/value setting of the general table, with a default for when it has no value. It keeps the first value
/// that it reads as each type, and reading throws until the table is loaded.
class GameConfigValue {
 public:
  GameConfigValue() = default;
  explicit GameConfigValue(std::string configKey) : key(std::move(configKey)) {}
  GameConfigValue(std::string configKey, const auto& defaultValue)
      : key(std::move(configKey)), DefaultValue(ToText(defaultValue)) {}

  std::string ConfigValueRaw() const;
  std::string StringValue() const { return ConfigValueRaw(); }
  int IntValue() const;
  float FloatValue() const;
  const std::vector<float>& FloatsArray() const;
  Vec2 Vector2Value() const;
  Vec3 Vector3Value() const;

  /// Fills the "{0}" of the key, the first time only.
  GameConfigValue& SetId(std::string_view id);
  /// A value with the same key and default, of which nothing is read yet.
  GameConfigValue Clone() const { return {key, DefaultValue}; }

  /// "x;y" and "x;y;z". They throw on any other text.
  static Vec2 GetVector2(std::string_view text);
  static Vec3 GetVector3(std::string_view text);

  std::string key;
  std::string DefaultValue;

 private:
  template <class T>
  const T& Read(T (*lenient)(std::string_view), T (*strict)(std::string_view)) const;

  mutable std::tuple<std::optional<int>, std::optional<float>, std::optional<std::vector<float>>, std::optional<Vec2>,
                     std::optional<Vec3>>
      cacheValue;
  bool isSetId = false;
  FIELDS(GameConfigValue, key, DefaultValue)
};

/// Readers of the designers' texts. Lists and vectors are separated by ';'.
namespace GeneralClassTryGetValue {

/// A number or vector is zero for a text that cannot be read.
int TryGetInt(std::string_view text);
float TryGetFloat(std::string_view text);
int64_t TryGetLong(std::string_view text);
Vec2 TryGetVector2(std::string_view text);
/// Reads z only from a text of exactly three parts.
Vec3 TryGetVector3(std::string_view text);

/// A text that cannot be read as a flag or a list throws.
bool TryGetBool(std::string_view text);
std::vector<float> TryGetArray(std::string_view text);

}  // namespace GeneralClassTryGetValue
