/*
 * Tells whether an item or rune is new from one record of the player's, by DbKey and rarity, so
 * copies alike in both share the answer.
 */
#include "ui/framework/items/item_checks.h"

#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/seen_items_record.h"

bool Utils::IsNewItem(const ItemState& item) {
  return item.uniqueKey >= 0 &&
         PlayerData::Manager().InventoryCacheNewRoammingData->HasEquipmentNew(item.DbKey, item.rarity);
}

bool Utils::IsNewItem(const RuneState& rune) {
  return rune.uniqueKey >= 0 &&
         PlayerData::Manager().InventoryCacheNewRoammingData->HasRuneNew(rune.DbKey, rune.rarity);
}
