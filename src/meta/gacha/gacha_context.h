#pragma once

#include <map>
#include <string>
#include <variant>

namespace GachaContextKey {
inline constexpr char UsePity[] = "UsePity";  // bool: the opening counts towards the guarantees
inline constexpr char SaveNow[] = "SaveNow";  // bool: the equipment banner saves the gacha record
inline constexpr char Season[] = "Season";    // int
inline constexpr char Source[] = "Source";    // text, for analytics
}  // namespace GachaContextKey

/// The options of one opening. An empty context has each at its default.
class GachaContext {
 public:
  using Value = std::variant<bool, int, std::string>;

  /// The type's default, unless the key holds a value of that type.
  template <class T>
  T Get(const std::string& key) const {
    const auto found = keyValues.find(key);
    const T* value = found == keyValues.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : T();
  }
  /// The first value of a key stays.
  GachaContext& Set(std::string key, Value value) {
    keyValues.try_emplace(std::move(key), std::move(value));
    return *this;
  }

 private:
  std::map<std::string, Value> keyValues;
};
