/*
 * Keeps one table per dynamic type and loads the boot tables in staggered groups. PreLoadFirst
 * collects the loads, waits for them, raises the done flag and then runs Init in the order of
 * storing. A table stored beforehand wins over a boot table of the same type, since Store drops
 * the later one.
 */
#include "config/core/config_utils.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

#include "platform/core/global.h"
#include "platform/core/wait.h"

namespace {

constexpr size_t kLoadsPerFrame = 20;

struct TableRegistry {
  std::unordered_map<std::type_index, std::shared_ptr<BaseDatabaseScriptableObject>> Databases;
  std::vector<std::type_index> order;
  std::vector<std::string> loadedKeys;
  bool IsDonePreload = false;
};

struct BootTables {
  std::vector<std::string> keys;
  FIELDS(BootTables, keys)
};

TableRegistry& Registry() { return Global<TableRegistry>(); }

/// All at once would hold up the frame.
Task<> LoadAfter(size_t frames, std::string key) {
  while (frames-- > 0) co_await NextFrame();
  co_await ConfigUtils::LoadAndStore<BaseDatabaseScriptableObject>(key);
}

}  // namespace

Object* detail::FindTable(const std::type_info& type) {
  const auto table = Registry().Databases.find(type);
  return table == Registry().Databases.end() ? nullptr : table->second.get();
}

namespace ConfigUtils {

void Init() { Registry() = {}; }

bool IsDonePreload() { return Registry().IsDonePreload; }

std::vector<std::string> BootTableKeys() { return Assets::Load<BootTables>("BootTables")->keys; }

void Store(std::shared_ptr<BaseDatabaseScriptableObject> table, std::string key) {
  const BaseDatabaseScriptableObject& stored = *table;
  // The type is taken from the object, not the pointer, so a table loaded through the base class
  // is still filed under its own type.
  const std::type_index type = typeid(stored);
  if (!Registry().Databases.try_emplace(type, std::move(table)).second) return;
  Registry().order.push_back(type);
  Registry().loadedKeys.push_back(std::move(key));
}

void Replace(std::shared_ptr<BaseDatabaseScriptableObject> table) {
  const BaseDatabaseScriptableObject& stored = *table;
  // This gives a new type its place in the order, without which its Init would not run. For a
  // known type it changes nothing, and the next line swaps the table.
  Store(table);
  Registry().Databases.at(typeid(stored)) = std::move(table);
}

Task<> PreLoadFirst() {
  std::vector<Task<>> loads;
  for (const std::string& key : BootTableKeys()) {
    const bool present = std::ranges::count(Registry().loadedKeys, key) > 0;
    // With 45 keys, the first 20 wait no frames, the next 20 wait one and the last 5 wait two.
    // Keys already loaded take a slot as well.
    loads.push_back(present ? Task<>() : LoadAfter(loads.size() / kLoadsPerFrame, key));
  }
  for (const std::vector<Task<>>& chunk : ChunkBy(loads, kLoadsPerFrame)) {
    co_await WhenAll(chunk);
    co_await NextFrame();
  }
  // Raised before the Init calls, so that they can read settings that give zero until then.
  Registry().IsDonePreload = true;
  // The loop runs over a copy, so an Init that stores another table cannot invalidate it. Such a
  // table gets no Init here.
  for (const std::type_index& type : std::vector(Registry().order)) Registry().Databases.at(type)->Init();
}

ItemCategory ToCategory(ItemType itemType, int id) {
  switch (itemType) {
    case ItemType::Energy:
      return ItemCategory::Energy;
    case ItemType::Equipment:
      return ItemCategory::Equipment;
    case ItemType::ExpAccount:
      return ItemCategory::AccountExp;
    case ItemType::HeroShard:
    case ItemType::ArtifactShard:
      return ItemCategory::Shard;
    case ItemType::GachaKey:
      return ItemCategory::Gacha;
    case ItemType::Rune:
      return ItemCategory::Rune;
    case ItemType::Artifact:
      return ItemCategory::Artifact;
    default:
      return ItemCategory::Currency;
  }
}

}  // namespace ConfigUtils
