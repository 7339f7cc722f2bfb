/*
 * Turns the gear of a profile into item states, piece by piece and in the same order. An empty
 * profile yields one Common starter weapon, so the result is never empty.
 */
#include "meta/equipment/equipment_extension.h"

#include "config/core/config_constants.h"
#include "domain/items/item_state.h"
#include "domain/records/user_models.h"

std::vector<std::shared_ptr<ItemState>> EquipmentExtension::ToItemStates(
    const std::vector<UserEquipmentModels>& profile) {
  if (profile.empty()) return {ItemState::CreateItem(ConfigConstants::StarterWeapon, ItemRarity::Common)};
  std::vector<std::shared_ptr<ItemState>> items;
  for (const UserEquipmentModels& piece : profile) {
    items.push_back(ItemState::CreateItem(piece.DbKey, piece.Rarity, piece.Level, 0, piece.Promote));
  }
  return items;
}
