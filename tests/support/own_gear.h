/*
 * Adds an item or a rune to the current player's inventory records, sets its rarity, and for items
 * the star, and returns the state for further changes.
 */
#pragma once

#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"

/// Puts a piece of gear into the player's bag.
inline std::shared_ptr<ItemState> Own(int key, ItemRarity rarity, int star = 0) {
  const auto item = PlayerData::Manager().InventoryRoammingData->AddItem(key);
  item->SetData(rarity, star, 0);
  return item;
}

inline std::shared_ptr<RuneState> OwnRune(int id, ItemRarity rarity) {
  const auto rune = PlayerData::Manager().RuneInventoryRoammingData->AddItem(id);
  rune->SetData(rarity, 0);
  return rune;
}
