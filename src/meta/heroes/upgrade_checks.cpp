/*
 * Answers whether the player could buy an upgrade right now, for worn equipment and for skill
 * trees. The broader questions run the single check over each equipped slot or each active hero
 * and stop at the first yes. Nothing is spent or changed.
 */
#include "meta/heroes/upgrade_checks.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/currency_operations.h"
#include "domain/rewards/inventory_operations.h"

using PlayerDataCurrencyExtension::CanSpentCurrency;

bool Utils::CanUpgrade(const ItemState& item) {
  const auto definition = item.Config();
  if (!definition) return false;
  const EquipmentType type = definition->equipmentType;
  // The level belongs to the slot for this type, not to the item itself.
  const int level = GetLevelSlot(type);
  // Tested before the table is read, as the row at a level holds the price of leaving it.
  if (level >= ConfigConstants::MaxLevelEquipment) return false;
  const EquipmentLevelUpItem& step = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>()->levelUpItems.at(level);
  return CanSpentCurrency(step.GetItemSpent(static_cast<int>(type)));
}

bool Utils::HasUpgradeItemEquiped() {
  const InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  return std::ranges::any_of(inventory.ItemEquiped, [&](const ValueUserData& slot) {
    const auto item = inventory.GetItem(slot.value);
    // A slot whose value finds no item is passed over.
    return item && CanUpgrade(*item);
  });
}

bool Utils::CanUpgradeSkillTree(int index, int hero) {
  const HeroUserData& record = PlayerData::Manager().HeroRoammingData->GetHeroUserData(hero);
  if (!record.IsUnlock || index != record.SkillTree) return false;
  const auto table = ConfigUtils::GetDatabase<HeroUpgradeConfig>();
  const HeroStarConfig* tree = table->GetHeroStarConfig(hero);
  const HeroStarItem* star = tree ? tree->GetStarItemBySkillTreeId(index) : nullptr;
  // The order matters: the price is looked up only after a node was found, so an index that the
  // tree does not have gives false without reaching the cost table.
  return star && record.Star >= star->star &&
         CanSpentCurrency(*MakeItem(ItemType::DragonScale, table->costSkillTreeUp.at(index)));
}

bool Utils::HasUpgradeSkillTree(int hero) {
  // Only the next node can be bought.
  return CanUpgradeSkillTree(PlayerData::Manager().HeroRoammingData->GetHeroUserData(hero).SkillTree, hero);
}

bool Utils::HasUpgradeSkillTree() {
  return std::ranges::any_of(GameSetup::Instance()->ListHeroActive, [](int hero) { return HasUpgradeSkillTree(hero); });
}
