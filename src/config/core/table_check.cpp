/*
 * Checks the configuration tables in two passes. The first loads each table and runs its Init
 * while the global ItemCollector points at that table's entry, so that NoteItemForTableCheck
 * gathers the items listed there. The second runs CheckRules and looks up the gathered items and
 * their texts; it comes later because rules may read other tables. Exceptions and broken rules
 * both become lines in the entry's TableRules, so one bad table does not keep the others from
 * being checked.
 */
#include "config/core/table_check.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "config/core/base_item.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/table_rules.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/rewards/item_select_table.h"
#include "platform/assets/asset_check.h"
#include "platform/core/global.h"

namespace {

using ListedItems = std::set<std::tuple<ItemType, int, int>>;

struct ItemCollector {
  // Null except while a table is being loaded, so that items made at other times are not recorded.
  ListedItems* items = nullptr;
};

// What both passes know of one table. The pointer stays null if the file was passed over or failed
// to load.
struct CheckedTable {
  std::string key;
  std::shared_ptr<BaseDatabaseScriptableObject> table;
  ListedItems items;
  TableRules rules;

  void Try(const std::function<void()>& action) {
    try {
      action();
    } catch (...) {
      rules.problems.push_back(MessageOf(std::current_exception()));
    }
  }
};

/// The folder may also hold tuning records of other kinds, which the general asset checks load.
bool IsPassedOver(const std::string& key, UnknownTableTypes unknown) {
  const Json& name = Assets::LoadJson(key)["type"];
  if (!name.IsString()) return false;
  const TypeInfo* type = TypeRegistry::Find(name.AsString());
  // With Reject, an unknown type is not passed over but goes on to Load.
  if (!type) return unknown == UnknownTableTypes::Skip;
  return !TypeRegistry::Derives(*type->type, typeid(BaseDatabaseScriptableObject));
}

void Load(CheckedTable& checked, UnknownTableTypes unknown) {
  if (IsPassedOver(checked.key, unknown)) return;
  // Without the release, a table loaded earlier could be reused, and its items would not be noted
  // while the collector is set.
  Assets::Release(checked.key);
  auto table = Assets::Load<BaseDatabaseScriptableObject>(checked.key);
  table->Init();
  // Set only after Init has succeeded, so a table that throws there is neither stored nor asked
  // for its rules.
  checked.table = std::move(table);
}

/// The names of these kinds do not depend on the id, so the texts would not show a wrong one.
void CheckItemExists(const BaseItem& item, TableRules& rules) {
  if (item.ItemType == ItemType::Equipment) {
    rules.Require(DataLab::Get<BaseEquipment>(item.DbKey) != nullptr, "there is no equipment {}", item.DbKey);
  } else if (item.ItemType == ItemType::HeroShard && item.DbKey >= 0) {
    rules.Require(ConfigUtils::GetDatabase<HeroCollection>()->GetHero(item.DbKey), "there is no hero {}", item.DbKey);
  } else if (item.ItemType == ItemType::ItemSelect) {
    // The result is dropped; only an exception from this lookup is reported, by way of Try.
    ConfigUtils::GetDatabase<ItemSelectScriptableObject>()->GetItemSelectData(item.DbKey);
  }
}

void CheckItemTexts(const BaseItem& item, TableRules& rules) {
  // GetLocalize logs a missing entry as an error and returns an empty text, so the problem has to
  // be caught from the log.
  const LogCapture capture([&](LogLevel level, std::string_view text) {
    rules.Require(level != LogLevel::Error, "the item {} {}: {}", item.ItemType, item.DbKey, text);
  });
  LocalizeUtils::GetTitle(item);
  LocalizeUtils::GetDescription(item);
}

}  // namespace

void NoteItemForTableCheck(ItemType type, int id, int branchType) {
  // Outside a check this does nothing. The set keeps an item that is listed several times only
  // once.
  const ItemCollector* collector = FindGlobal<ItemCollector>();
  if (collector && collector->items) collector->items->emplace(type, id, branchType);
}

std::vector<std::string> CheckTables(UnknownTableTypes unknown) {
  ConfigUtils::Init();
  const std::vector<std::string> bootKeys = ConfigUtils::BootTableKeys();

  std::vector<CheckedTable> tables;
  for (const std::string& key : Assets::KeysIn("tables")) {
    // The next emplace_back may move the entries, so this reference and the collector's pointer
    // hold only for this round.
    CheckedTable& checked = tables.emplace_back(CheckedTable{key});
    Global<ItemCollector>().items = &checked.items;
    checked.Try([&] { Load(checked, unknown); });
    Global<ItemCollector>().items = nullptr;
    if (checked.table && std::ranges::count(bootKeys, key) > 0) ConfigUtils::Store(checked.table, key);
  }

  std::vector<std::string> problems;
  for (CheckedTable& checked : tables) {
    if (checked.table) checked.Try([&] { checked.table->CheckRules(checked.rules); });
    for (const auto& [type, id, branchType] : checked.items) {
      const BaseItem item(id, 1, type, branchType);
      checked.Try([&] { CheckItemExists(item, checked.rules); });
      checked.Try([&] { CheckItemTexts(item, checked.rules); });
    }
    const std::string file = Assets::FileOf(checked.key);
    for (const std::string& problem : checked.rules.problems) {
      // A message that already begins with the file's name does not get it a second time.
      problems.push_back(problem.starts_with(file) ? problem : fmt::format("{}: {}", file, problem));
    }
  }
  return problems;
}

ASSET_CHECK(ConfigTables) {
  for (std::string& problem : CheckTables(UnknownTableTypes::Reject)) check.Fail(std::move(problem));
}
