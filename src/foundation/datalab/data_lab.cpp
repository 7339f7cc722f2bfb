/*
 * Holds the one loaded database and loads it when it is first asked for. Lookups go through `Db`,
 * which falls back to an empty database if the asset is absent, so they find nothing instead of
 * failing.
 */
#include "foundation/datalab/data_lab.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/datalab/entity_files.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"

namespace {

struct LoadedDatabase {
  std::shared_ptr<LabsDatabase> m_db;
  LabsDatabase empty;
};

}  // namespace

LabsDatabase& DataLab::Db() {
  LoadedDatabase& loaded = Global<LoadedDatabase>();
  if (!loaded.m_db) FindDb();
  return loaded.m_db ? *loaded.m_db : loaded.empty;
}

void DataLab::SetDb(std::shared_ptr<LabsDatabase> database) { Global<LoadedDatabase>().m_db = std::move(database); }

void DataLab::FindDb() {
  const char* key = LabsDatabase::DataLabsDatabaseName;
  // Replaces whatever was held, even with null, so a reference from an earlier `Db` call may no
  // longer be valid.
  SetDb(Assets::Exists(key) ? Assets::Load<LabsDatabase>(key) : nullptr);
}

void DataLab::ThrowMissing(int key, const std::type_info& type) {
  throw std::out_of_range(fmt::format("No {} has the key {}", TypeRegistry::NameOf(type), key));
}

ASSET_CHECK(Entities) {
  // Loads anew, so the check does not judge a database set earlier.
  DataLab::FindDb();
  const LabsDatabase& database = DataLab::Db();
  if (!database.entityFolder.empty()) {
    check.Each(database.entityFolder, [](const std::string& key) { ReadEntityFile(key, UnknownEntityTypes::Reject); });
  }
  // Resolves the keys that `EntityRef` mentions as text while it is read. Any entity type
  // satisfies it, because `Get` is called without one.
  check.Resolve("entity", [](const std::string& key) { return DataLab::Get(std::stoi(key)) != nullptr; });
}
