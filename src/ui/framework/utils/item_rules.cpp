/*
 * Supplies the equipment lists, the conversions between slots, categories and kits, the hero key
 * for a weapon and the energy cap. Both lists are filled on first use and kept in one global
 * EquipmentLists, with the S list drawn from the base list. The conversions cast between enums by
 * number, so reordering one of those enums breaks them.
 */
#include "ui/framework/utils/item_rules.h"

#include "config/core/config_constants.h"
#include "config/equipment/base_equipment.h"
#include "config/shop/iap_product_ids.h"
#include "domain/player/player_data.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/periods_record.h"
#include "foundation/datalab/data_lab.h"
#include "platform/core/global.h"

namespace Utils {
namespace {

constexpr int kMaxEnergyWithCard = 50;

struct EquipmentLists {
  std::vector<std::shared_ptr<BaseEquipment>> BaseEquipments;
  std::vector<std::shared_ptr<BaseEquipment>> BaseSEquipments;
};

// Relies on the accessory slots being contiguous in the enum, from Armor to Shoe.
bool IsAccessory(EquipmentType type) { return type >= EquipmentType::Armor && type <= EquipmentType::Shoe; }

}  // namespace

const std::vector<std::shared_ptr<BaseEquipment>>& GetBaseEquipments() {
  auto& list = Global<EquipmentLists>().BaseEquipments;
  // Empty stands for not loaded yet. Later calls return the same list without filtering or sorting
  // again.
  if (list.empty()) {
    list = DataLab::GetAll<BaseEquipment>();
    std::erase_if(list, [](const auto& equipment) { return equipment->isActive == 0; });
    ExchangeSort(list, [](const auto& a, const auto& b) { return a->equipmentType < b->equipmentType; });
  }
  return list;
}

const std::vector<std::shared_ptr<BaseEquipment>>& GetBaseSEquipments() {
  auto& list = Global<EquipmentLists>().BaseSEquipments;
  if (list.empty()) {
    // Copying keeps the order of the base list, so this one is ordered by slot too.
    std::ranges::copy_if(GetBaseEquipments(), std::back_inserter(list),
                         [](const auto& equipment) { return equipment->tier == ItemTier::S; });
  }
  return list;
}

std::shared_ptr<BaseEquipment> GetEquipmentConfig(int equipmentId) { return DataLab::Get<BaseEquipment>(equipmentId); }

EquipmentType IndexSlotToEquipmentType(int index) {
  return IsAccessory(EquipmentType{index}) ? EquipmentType{index} : EquipmentType::Weapon;
}

std::string GetHeroWeaponKey(WeaponType weapon) {
  // None, KatanaTavesh and values outside the enum all share the key of Sword.
  const bool hasOwnHero = IsEnumMember(weapon) && weapon != WeaponType::None && weapon != WeaponType::KatanaTavesh;
  return "Hero_" + EnumName(hasOwnHero ? weapon : WeaponType::Sword);
}

EquipmentType ParseCategoryToEquipmentType(InventoryCategory category) {
  const EquipmentType type{static_cast<int>(category)};
  return IsEnumMember(type) ? type : EquipmentType::All;
}

std::vector<EquipmentType> ParseKitCategoryToEquipmentType(KitCategory kit) {
  using enum EquipmentType;
  if (kit == KitCategory::Weapon) return {Weapon};
  if (kit == KitCategory::Accessory) return {Armor, Earrings, Glove, Orb, Shoe};
  if (!IsEnumMember(kit)) return {};
  // A single-slot kit is numbered one above its slot, so kit 3 gives slot 2.
  // ParseEquipmentCategoryToKitCategory adds the 1 back, and the two must change together.
  return {EquipmentType{static_cast<int>(kit) - 1}};
}

std::vector<KitCategory> ParseCategoryToKitCategory(InventoryCategory category) {
  const EquipmentType type = ParseCategoryToEquipmentType(category);
  // Without this exit, All would still yield the Accessory kit from the call below.
  if (type == EquipmentType::All) return {};
  return ParseEquipmentCategoryToKitCategory(type);
}

std::vector<KitCategory> ParseEquipmentCategoryToKitCategory(EquipmentType type) {
  if (type == EquipmentType::Weapon) return {KitCategory::Weapon};
  if (!IsAccessory(type)) return {KitCategory::Accessory};
  return {KitCategory{static_cast<int>(type) + 1}, KitCategory::Accessory};
}

int GetMaxEnergy() {
  const IdleChestRoamingData& chest = *PlayerData::Manager().IdleChestRoamingData;
  // The card's own clock is used here, obtained from its product id and the time when it was last
  // enabled.
  const DateTime now = Periods::TimeOf(IAPProductIds::QuickHuntCard, chest.lastTimeQuickHuntCardEnabled);
  const bool hasCard = chest.IsQuickHuntCardActive(ConfigConstants::TimeOfMonths, now);
  return hasCard ? kMaxEnergyWithCard : ConfigConstants::MaxEnergy;
}

}  // namespace Utils
