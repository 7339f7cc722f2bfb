#include "arena/fighters/hero_battle_data.h"

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "meta/equipment/equipment_extension.h"

HeroBattleData::HeroBattleData(UserModels models) : Models(std::move(models)) {
  if (!ConfigUtils::GetDatabase<HeroCollection>()->GetHero(Models.Hero.HeroId)) {
    Models.Hero.HeroId = UserModels::HeroDefault;
  }
  UserInventoryModels& inventory = Models.Inventory;
  std::erase_if(inventory.Equipments, [](const auto& item) { return !DataLab::Get<BaseEquipment>(item.DbKey); });
  std::erase_if(inventory.Runes, [](const auto& rune) { return !RuneState(rune.DbKey, -1, 1).Config(); });
  std::erase_if(inventory.Artifacts, [](const auto& artifact) { return !ArtifactState(artifact.idKey, 1).Config(); });
}

std::vector<std::shared_ptr<ItemState>> HeroBattleData::EquippedItems() const {
  return EquipmentExtension::ToItemStates(Models.Inventory.Equipments);
}

std::shared_ptr<ItemState> HeroBattleData::Weapon() const {
  for (const auto& item : EquippedItems()) {
    if (item->Definition().equipmentType == EquipmentType::Weapon) return item;
  }
  return ItemState::CreateItem(UserModels::EquipmentDefaut(EquipmentType::Weapon), ItemRarity::Common);
}
