#include "arena/fighters/hero_battle_data.h"

#include <exception>
#include <functional>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "meta/equipment/equipment_extension.h"

namespace {

/// Whether the tables can make such a thing. The record may come from a later version, or from a cheat.
bool IsKnown(const std::function<void()>& make) {
  try {
    make();
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

void Fit(UserHeroModels& hero) {
  if (!ConfigUtils::GetDatabase<HeroCollection>()->GetHero(hero.HeroId)) hero.HeroId = UserModels::HeroDefault;
  ConfigUtils::GetDatabase<HeroUpgradeConfig>()->Fit(hero.HeroId, hero.HeroStar, hero.SkillTree);
}

}  // namespace

HeroBattleData::HeroBattleData(UserModels models) : Models(std::move(models)) {
  Fit(Models.Hero);
  UserInventoryModels& inventory = Models.Inventory;
  std::erase_if(inventory.Equipments, [](const UserEquipmentModels& item) {
    return !IsKnown([&] { ItemState::CreateItem(item.DbKey, item.Rarity, item.Level, 0, item.Promote); });
  });
  std::erase_if(inventory.Runes, [](const UserItemModels& rune) {
    return !IsKnown([&] { RuneState::CreateItem(rune.DbKey, rune.Rarity, rune.Promote); });
  });
  std::erase_if(inventory.Artifacts, [](const UserValueData& artifact) {
    return !IsKnown([&] { ArtifactState::CreateItem(artifact.idKey, artifact.value); });
  });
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
