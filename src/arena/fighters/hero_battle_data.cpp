/*
 * Turns a stored record into one that the current tables can build. The constructor takes its own
 * copy, fits the hero and the levels into range, and then drops the equipment, runes and artifacts
 * that cannot be created. EquippedItems and Weapon read the trimmed result.
 */
#include "arena/fighters/hero_battle_data.h"

#include <algorithm>
#include <exception>
#include <functional>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/mastery/mastery_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/records/hero_record.h"
#include "meta/equipment/equipment_extension.h"

namespace {

/// Whether the tables can make such a thing. The record may come from a later version, or from a cheat.
bool IsKnown(const std::function<void()>& make) {
  // The made object is discarded; only whether making it throws matters.
  try {
    make();
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

void Fit(UserHeroModels& hero) {
  // The hero is settled first, because his stars and skills are then fitted by his id.
  if (!ConfigUtils::GetDatabase<HeroCollection>()->GetHero(hero.HeroId)) hero.HeroId = UserModels::HeroDefault;
  hero.HeroLevel = std::clamp(hero.HeroLevel, 0, HeroUserData::kMaxLevel);
  ConfigUtils::GetDatabase<HeroUpgradeConfig>()->Fit(hero.HeroId, hero.HeroStar, hero.SkillTree);
}

/// Nobody is stronger than a player can become.
void Fit(UserInventoryModels& inventory) {
  for (UserEquipmentModels& item : inventory.Equipments) {
    item.Level = std::clamp(item.Level, 0, ConfigConstants::MaxLevelEquipment);
  }
  const auto masteries = ConfigUtils::GetDatabase<MasteryScriptableObject>();
  for (UserValueData& mastery : inventory.Materies) {
    // A mastery without a row is capped by the point value of the last entry in points, which must
    // therefore not be empty.
    const MasteryItemData* row = masteries->GetMasteryItemData(static_cast<MasteryType>(mastery.idKey));
    mastery.value = std::clamp(mastery.value, 0, row ? row->levelMax : masteries->points.back().point);
  }
}

}  // namespace

HeroBattleData::HeroBattleData(UserModels models) : Models(std::move(models)) {
  Fit(Models.Hero);
  UserInventoryModels& inventory = Models.Inventory;
  Fit(inventory);
  // Levels are already clamped, so an item stored above the cap is tried at the cap, not at its
  // stored level.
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
  // Reached when no equipped item is a weapon, so the caller gets one even then.
  return ItemState::CreateItem(UserModels::EquipmentDefaut(EquipmentType::Weapon), ItemRarity::Common);
}
