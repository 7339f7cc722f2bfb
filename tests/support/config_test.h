#pragma once

#include <memory>
#include <string_view>

#include "config/core/config_utils.h"
#include "support/engine_test.h"

/// Reads a table from a few rows written as in an asset, and runs its `Init`.
template <class Table>
std::shared_ptr<Table> MakeTable(std::string_view json) {
  auto table = std::make_shared<Table>();
  FromJson(Json::ParseStrict(json), *table, JsonStyle::Asset);
  table->Init();
  return table;
}

/// A test with a running engine and the shipped tables.
class ConfigTest : public EngineTest {
 protected:
  ConfigTest() { LoadTables(); }

  /// Call it again after a `Restart`.
  void LoadTables() { Await(ConfigUtils::PreLoadFirst()); }

  template <class T>
  static T& Table() {
    return *ConfigUtils::GetDatabase<T>();
  }

  /// Puts a table of the test's own in the place of the shipped one.
  template <class T>
  static T& UseTable(std::string_view json) {
    ConfigUtils::Replace(MakeTable<T>(json));
    return Table<T>();
  }
};
