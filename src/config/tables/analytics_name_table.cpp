/*
 * Finds an item's analytics name by its type and id together.
 */
#include "config/tables/analytics_name_table.h"

REGISTER_TYPE(AnalyticsScriptableObject)

void AnalyticsScriptableObject::Init() {
  _cache.Clear();
  for (const AnalyticsTrackingNameItem& type : nameCurrencies) {
    for (const AnalyticsNameId& row : type.analytics) _cache.Add({type.itemType, row.id}, row);
  }
}

std::string AnalyticsScriptableObject::GetName(ItemType type, int id) const {
  const AnalyticsNameId* row = _cache.Find({type, id});
  // A row with an empty name counts as no row, so the type's name is used.
  return row && !row->name.empty() ? row->name : EnumSnakeName(type);
}
