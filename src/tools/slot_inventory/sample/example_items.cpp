/*
 * Reads the sample's entities from one file, for the database at run time and for the asset check,
 * which accepts an entity key only if that file has it.
 */
#include "tools/slot_inventory/sample/example_items.h"

#include <algorithm>

#include "foundation/datalab/entity_files.h"
#include "foundation/datalab/labs_database.h"
#include "platform/assets/asset_check.h"

REGISTER_TYPE(ExampleArmor)
REGISTER_TYPE(ExampleWeapon)
REGISTER_TYPE(ExampleGoods)
REGISTER_TYPE(ExamplePotion)
REGISTER_COMPONENT(ExampleEntities)

namespace {

std::vector<std::shared_ptr<DataEntity>> ReadExamples() {
  return ReadEntityFile("samples/inventory_entities", UnknownEntityTypes::Reject);
}

}  // namespace

void ExampleEntities::OnCreate() {
  for (const auto& entity : ReadExamples()) DataLab::Db().Add(entity, false);
}

ASSET_CHECK(InventorySample) {
  // The file is read once and kept in the lambda. A key that does not start with a number makes
  // stoi throw.
  check.Resolve("entity", [examples = ReadExamples()](const std::string& key) {
    return std::ranges::count(examples, std::stoi(key), &DataEntity::DbKey) > 0;
  });
}
