#pragma once

#include "config/core/row_index.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"
#include "platform/data/fields.h"

class TableRules;

namespace detail {
Object* FindTable(const std::type_info& type);
}

/// The base of every configuration table: the designers' rows, read from assets/tables/. See docs/tables.md.
class BaseDatabaseScriptableObject : public Object {
 public:
  BaseDatabaseScriptableObject(const BaseDatabaseScriptableObject&) = delete;

  /// Builds the table's indexes from its own rows, once all tables are loaded. Throws on bad rows.
  virtual void Init() {}
  /// States what the rows must obey. The asset checks call it after every `Init`, so it may read other tables.
  virtual void CheckRules(TableRules& rules) const {}

  /// The stored table of exactly this type; empty when there is none.
  template <class TDatabase>
  static Ref<TDatabase> GetDatabase() {
    return static_cast<TDatabase*>(detail::FindTable(typeid(TDatabase)));
  }

 protected:
  BaseDatabaseScriptableObject() = default;
};
