/*
 * Turns one JSON asset into data entities, whether it holds a single entity or a list of them.
 * Under Skip, entries whose type is not registered are dropped before they are read.
 */
#include "foundation/datalab/entity_files.h"

#include "foundation/datalab/data_entity.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"

std::vector<std::shared_ptr<DataEntity>> ReadEntityFile(const std::string& key, UnknownEntityTypes unknown) {
  const auto isWanted = [unknown](const Json& entity) {
    const Json& type = entity.Has("$type") ? entity["$type"] : entity["type"];
    // An entry without a string type counts as wanted even under Skip, so it reaches the reader
    // instead of vanishing unnoticed.
    return unknown == UnknownEntityTypes::Reject || !type.IsString() || TypeRegistry::Find(type.AsString());
  };

  std::vector<std::shared_ptr<DataEntity>> entities;
  const Json& json = Assets::LoadJson(key);
  try {
    if (json.IsArray()) {
      AssetLinks links(key);
      JsonReader reader(JsonStyle::Asset, &links);
      for (size_t index = 0; index < json.Size(); ++index) {
        try {
          // The reader fills the null slot that emplace_back has just added; the check after the
          // loop rejects one that stays null.
          if (isWanted(json.At(index))) reader.Read(json.At(index), entities.emplace_back());
        } catch (JsonError& error) {
          error.InItem(index);
          throw;
        }
      }
    } else if (isWanted(json)) {
      entities.push_back(Assets::Load<DataEntity>(key));
    }
    for (const auto& entity : entities) {
      if (!entity || entity->DbKey() == DataEntity::kNoKey) throw JsonError("an entity needs a \"db_key\"");
    }
  } catch (...) {
    RethrowInAsset(key);
  }
  return entities;
}
