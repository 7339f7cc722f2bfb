/*
 * Removes picks from the map, by the key of their place or by their content.
 */
#include "domain/records/item_select_record.h"

REGISTER_TYPE(ItemSelectRoamingData)

void ItemSelectRoamingData::CleanItem(const std::string& key) {
  if (!key.empty()) MapItems.erase(key);
}

void ItemSelectRoamingData::RemoveDataSelect(BaseItem item) {
  for (auto entry = MapItems.begin(); entry != MapItems.end();) {
    const ItemPtr& pick = entry->second;
    // Null picks match nothing and stay.
    const bool same =
        pick && pick->DbKey == item.DbKey && pick->Quantity == item.Quantity && pick->ItemType == item.ItemType;
    entry = same ? MapItems.erase(entry) : std::next(entry);
  }
}
