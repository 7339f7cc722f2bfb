#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "foundation/datalab/labs_database.h"

/// The game's way to its data entities. The database is loaded on first use.
namespace DataLab {

/// Without its asset the database is empty, and the next call looks for it again.
LabsDatabase& Db();
void SetDb(std::shared_ptr<LabsDatabase> database);
void FindDb();

/// Null when no entity has the key, or when that entity is no T.
template <class T = DataEntity>
std::shared_ptr<T> Get(int key) {
  return std::dynamic_pointer_cast<T>(Db().Get(key));
}

[[noreturn]] void ThrowMissing(int key, const std::type_info& type);

/// For a key that must be there: throws where `Get` gives null.
template <class T>
std::shared_ptr<T> Require(int key) {
  std::shared_ptr<T> entity = Get<T>(key);
  if (!entity) ThrowMissing(key, typeid(T));
  return entity;
}

/// In key order.
template <class T>
std::vector<std::shared_ptr<T>> GetAll() {
  return Db().GetAll<T>();
}

}  // namespace DataLab

/// A field that names an entity by its key, or none by -1. The asset checks see to it that the entity exists.
template <class T>
struct EntityRef {
  explicit operator bool() const { return key != -1; }
  /// Null for none.
  std::shared_ptr<T> Get() const { return *this ? DataLab::Get<T>(key) : nullptr; }
  std::shared_ptr<T> operator->() const { return DataLab::Require<T>(key); }
  bool operator==(const EntityRef&) const = default;

  int key = -1;
};

template <class T>
void ReadJson(const Json& json, EntityRef<T>& value, JsonReader& reader) {
  reader.Read(json, value.key);
  if (value) reader.Mention("entity", std::to_string(value.key));
}

template <class T>
Json WriteJson(const EntityRef<T>& value, JsonWriter& writer) {
  return value.key;
}
