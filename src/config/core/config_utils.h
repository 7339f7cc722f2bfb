#pragma once

#include <functional>
#include <memory>
#include <ranges>
#include <stdexcept>
#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/item_types.h"
#include "platform/assets/assets.h"
#include "platform/core/log.h"
#include "platform/core/task.h"

/// The registry of the configuration tables. The boot fills it, and the rest of the game reads it:
///
///     ConfigUtils::GetDatabase<ReviveScriptableObject>()->GetCostRevive(0)
namespace ConfigUtils {

/// Drops every table.
void Init();
/// Loads the boot tables over a few frames, then runs every stored table's `Init`. A table that cannot be loaded is
/// logged and left out; an `Init` that throws fails the task.
Task<> PreLoadFirst();
bool IsDonePreload();
/// The asset keys of the boot tables, in the order in which they load.
std::vector<std::string> BootTableKeys();

/// Empty when the table is not loaded; using it then throws.
template <class TDatabase>
Ref<TDatabase> GetDatabase() {
  return BaseDatabaseScriptableObject::GetDatabase<TDatabase>();
}

/// Keeps the table unless there is one of its type already. `key` is the asset that it came from.
void Store(std::shared_ptr<BaseDatabaseScriptableObject> table, std::string key = {});
/// For tests and tools: takes the place of the table of its type.
void Replace(std::shared_ptr<BaseDatabaseScriptableObject> table);

/// A failure is logged, and the task succeeds all the same.
template <class TData>
Task<> LoadAndStore(std::string path, std::function<void(TData&)> callback = {}) {
  try {
    const std::shared_ptr<TData> table = co_await Assets::LoadAsync<TData>(path);
    Store(table, path);
    if (callback) callback(*table);
  } catch (...) {
    Log::Exception(path);
  }
}

/// Loads the table unless it is stored already, in which case the callback is not called either.
template <class TData>
Task<> GetLoadTask(std::string path, std::function<void(TData&)> callback = {}) {
  return GetDatabase<TData>() ? Task<>() : LoadAndStore<TData>(std::move(path), std::move(callback));
}

/// How analytics group an item.
ItemCategory ToCategory(ItemType itemType, int id = 0);

/// Consecutive slices of `size` elements, the last holding the rest. Each is copied from `source` when it is reached.
template <class T>
auto ChunkBy(const std::vector<T>& source, size_t size) {
  if (size == 0) throw std::invalid_argument("A chunk cannot be empty");
  return std::views::iota(size_t{0}) |
         std::views::take_while([&source, size](size_t chunk) { return chunk * size < source.size(); }) |
         std::views::transform([&source, size](size_t chunk) {
           const auto first = source.begin() + chunk * size;
           return std::vector<T>(first, first + std::min(size, source.size() - chunk * size));
         });
}

}  // namespace ConfigUtils
