#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

#include "platform/data/ordered_map.h"

class Json;
class JsonReader;
class JsonWriter;

/// The counters that every battle keeps.
namespace SharedValueKey {

inline constexpr char KillAnyEnemy[] = "KillAnyEnemy";
inline constexpr char KillEnemyNormal[] = "KillEnemyNormal";
inline constexpr char KillEnemyElite[] = "KillEnemyElite";
inline constexpr char KillEnemyBoss[] = "KillEnemyBoss";
inline constexpr char DamageHeroDeal[] = "DamageHeroDeal";  // a float, counted from the start of the room
inline constexpr char DamageHeroGain[] = "DamageHeroGain";  // a float, counted over the run

}  // namespace SharedValueKey

/// A stored value of any type.
class ISharedValue {
 public:
  virtual ~ISharedValue() = default;
  virtual std::shared_ptr<ISharedValue> Copy() const = 0;

  std::string Key;
};

template <class T>
class SharedValueBase : public ISharedValue {
 public:
  explicit SharedValueBase(T value) : Value(std::move(value)) {}
  std::shared_ptr<ISharedValue> Copy() const override { return std::make_shared<SharedValueBase>(*this); }

  T Value;
};

/// The values that a battle carries through a run, by name: kill counts, damage sums, a mode's own progress. Reading a
/// key as another type than it holds throws std::bad_cast. Only int, float, std::string and bool survive a save.
class SharedValueEngine {
 public:
  using Entries = OrderedMap<std::string, std::shared_ptr<const ISharedValue>>;

  template <class T>
  void SetShared(const std::string& key, T value) {
    static_assert(!std::is_same_v<T, const char*>, "Store a text as std::string");
    dictionary[key] = std::make_shared<SharedValueBase<T>>(std::move(value));
  }
  /// The zero of T when the key is absent.
  template <class T>
  T GetShared(const std::string& key) const {
    const auto entry = dictionary.find(key);
    return entry == dictionary.end() ? T{} : dynamic_cast<const SharedValueBase<T>&>(*entry->second).Value;
  }
  template <class T>
  T GetOrCreateShared(const std::string& key, T value) {
    if (!dictionary.contains(key)) SetShared(key, std::move(value));
    return GetShared<T>(key);
  }
  /// Takes the value out. False when the key is absent.
  template <class T>
  bool GetAndForget(const std::string& key, T& value) {
    value = GetShared<T>(key);
    return dictionary.erase(key) > 0;
  }
  void Removed(const std::string& key) { dictionary.erase(key); }
  /// Adds the keys that this one lacks.
  void Copy(const SharedValueEngine& from);

  const Entries& Dictionary() const { return dictionary; }

 private:
  Entries dictionary;
};

using ISharedEngine = SharedValueEngine;

/// `{"Values": [{"Key": "KillAnyEnemy", "TypeCode": "int", "Value": "12"}]}`. Entries that do not parse are skipped.
namespace SharedValueEngineSerializer {

std::string Serialize(const SharedValueEngine& engine);
SharedValueEngine Deserialize(std::string_view json);

}  // namespace SharedValueEngineSerializer

/// As a field, an engine has the form of `Serialize`. Reading adds to what it holds.
void ReadJson(const Json& json, SharedValueEngine& engine, JsonReader& reader);
Json WriteJson(const SharedValueEngine& engine, JsonWriter& writer);
