/*
 * Turns the text of a setting into a typed value and remembers it. Read fetches the raw text,
 * picks a lenient or a strict parser and fills the cache slot of the requested type. The lenient
 * parsers turn most unreadable text into zero, while the strict ones throw.
 */
#include "config/core/game_config_value.h"

#include <algorithm>
#include <stdexcept>

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "platform/text/strings.h"

namespace {

template <class Vector>
Vector ParseVector(std::string_view text) {
  const std::vector<std::string> parts = Strings::Split(text, ";");
  Vector vector;
  // A missing part throws std::out_of_range, and parts past the last axis are ignored: "1;2;3"
  // read as a Vec2 gives (1, 2).
  for (int axis = 0; axis < Vector::length(); ++axis) vector[axis] = Parse<float>(parts.at(axis));
  return vector;
}

template <class Vector>
Vector ParseVectorOrZero(std::string_view text) {
  try {
    return ParseVector<Vector>(text);
  } catch (const std::logic_error&) {
    return Vector(0);
  }
}

}  // namespace

namespace GeneralClassTryGetValue {

int TryGetInt(std::string_view text) { return TryParse<int>(text).value_or(0); }

float TryGetFloat(std::string_view text) { return TryParse<float>(text).value_or(0); }

int64_t TryGetLong(std::string_view text) { return TryParse<int64_t>(text).value_or(0); }

Vec2 TryGetVector2(std::string_view text) { return ParseVectorOrZero<Vec2>(text); }

Vec3 TryGetVector3(std::string_view text) {
  // "1;2;3" gives (1, 2, 3), but "1;2" and "1;2;3;4" both give (1, 2, 0).
  return std::ranges::count(text, ';') == 2 ? ParseVectorOrZero<Vec3>(text) : Vec3(TryGetVector2(text), 0);
}

bool TryGetBool(std::string_view text) { return Parse<bool>(text); }

std::vector<float> TryGetArray(std::string_view text) {
  std::vector<float> numbers;
  for (const std::string& part : Strings::Split(text, ";")) numbers.push_back(Parse<float>(part));
  return numbers;
}

}  // namespace GeneralClassTryGetValue

std::string GameConfigValue::ConfigValueRaw() const {
  // The default replaces only an absent value. A value that is present but empty comes back empty.
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetConfig(key).value.value_or(DefaultValue);
}

template <class T>
const T& GameConfigValue::Read(T (*lenient)(std::string_view), T (*strict)(std::string_view)) const {
  std::optional<T>& cached = std::get<std::optional<T>>(cacheValue);
  if (cached) return *cached;
  // An absent value arrives here as the default text, so that too is read leniently. With default
  // "10000", a table text of "abc" gives 0 and is cached as 0, while an empty table text goes on
  // to the strict parser below and gives 10000.
  if (const std::string raw = ConfigValueRaw(); !raw.empty()) return cached.emplace(lenient(raw));
  return cached.emplace(DefaultValue.empty() ? T{} : strict(DefaultValue));
}

int GameConfigValue::IntValue() const { return Read(GeneralClassTryGetValue::TryGetInt, Parse<int>); }

float GameConfigValue::FloatValue() const { return Read(GeneralClassTryGetValue::TryGetFloat, Parse<float>); }

const std::vector<float>& GameConfigValue::FloatsArray() const {
  // Lists have no lenient form, so a bad number throws either way. The reference points into the
  // cache of this object.
  return Read(GeneralClassTryGetValue::TryGetArray, GeneralClassTryGetValue::TryGetArray);
}

Vec2 GameConfigValue::Vector2Value() const { return Read(GeneralClassTryGetValue::TryGetVector2, GetVector2); }

Vec3 GameConfigValue::Vector3Value() const { return Read(GeneralClassTryGetValue::TryGetVector3, GetVector3); }

GameConfigValue& GameConfigValue::SetId(std::string_view id) {
  // An empty key does not use up the one chance to fill it. Values already cached stay, so set the
  // id before the first read.
  if (!isSetId && !key.empty()) {
    key = Format(key, id);
    isSetId = true;
  }
  return *this;
}

Vec2 GameConfigValue::GetVector2(std::string_view text) { return ParseVector<Vec2>(text); }

Vec3 GameConfigValue::GetVector3(std::string_view text) { return ParseVector<Vec3>(text); }
