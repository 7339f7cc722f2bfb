#pragma once

#include <optional>
#include <string>
#include <utility>

#include "domain/player/record_slot.h"
#include "platform/storage/save_files.h"

/// One value under a key of its own in the default save file, for something too small to be a record of PlayerData.
template <class T>
class BaseModel {
 public:
  void Init(std::string dataKey, T initValue) {
    key = std::move(dataKey);
    initial = std::move(initValue);
    Load();
  }

  /// Loads it if none is held.
  T& Value() {
    if (!value) Load();
    return *value;
  }

  /// The stored value, or the initial one when the file has none.
  void Load() { value = SaveFiles::Load<T>(key, initial); }
  void Save() const {
    if (value) SaveFiles::Save(key, *value);
  }
  void Overwrite(T newValue) {
    value = std::move(newValue);
    Save();
  }
  void Unload() { value.reset(); }
  void Remove() const { SaveFiles::DeleteKey(key); }

  void Modify(const std::function<void(T&)>& change) {
    if (change) change(Value());
    Save();
  }
  /// Saves only if `decide` gives true.
  template <RecordDecider<T> Decide>
  bool Modify(Decide decide) {
    if (!decide(Value())) return false;
    Save();
    return true;
  }

 private:
  std::string key;
  T initial{};
  std::optional<T> value;
};
