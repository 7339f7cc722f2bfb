/*
 * Decides from the player's records when the three equipment lessons may start. The first needs
 * only an item; equipping also needs a cleared world and an unworn piece of armour, and upgrading
 * needs the equip lesson done.
 */
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/inventory_record.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tutorials/tutorial_rules.h"

namespace {

constexpr int kUpgradeCoins = 2000;
constexpr int kUpgradeShards = 5;
constexpr int kGenericShard = -1;

InventoryRoammingData& Inventory() { return *PlayerData::Manager().InventoryRoammingData; }

bool HasClearedAWorld() { return PlayerData::Manager().CampaignRoammingData->WorldUnlock > 0; }

bool CanPayAnUpgrade() {
  CurrencyRoammingData& held = *PlayerData::Manager().CurrencyRoammingData;
  // Generic shards count like weapon shards, so 3 of one and 2 of the other reach the 5 that are
  // needed.
  const int64_t shards = held.GetQuantityCurrency(ItemType::EquipmentShard, static_cast<int>(EquipmentType::Weapon)) +
                         held.GetQuantityCurrency(ItemType::EquipmentShard, kGenericShard);
  return held.GetQuantityCurrency(ItemType::Coin) >= kUpgradeCoins && shards >= kUpgradeShards;
}

}  // namespace

// Its hand points at the button that the feature brings.
TUTORIAL(First_Equipment, EFeature::Upgrade) { return Inventory().CountItems() > 0; }

TUTORIAL(Equipment_Equip, EFeature::Upgrade) {
  using enum EquipmentType;
  // A worn weapon does not rule this lesson out, since Weapon is not among the slots listed below,
  // but a piece in one of those five does.
  return PopupUtility::ConnectInternet(false) && HasClearedAWorld() && Inventory().CountItems() >= 2 &&
         !Inventory().IsEquipedAnySlot({Armor, Glove, Shoe, Earrings, Orb}) &&
         !Inventory().GetEquipmentUnequip(Armor).empty();
}

TUTORIAL(Equipment_Upgrade, EFeature::Upgrade) {
  // The shards are counted for the weapon, so a weapon has to be there as well.
  return PopupUtility::ConnectInternet(false) && HasClearedAWorld() &&
         FeatureTutorialExtension::IsDone(ETutorialCategory::Equipment_Equip) && !Inventory().HasFirstUpgrade() &&
         Inventory().GetItem(EquipmentType::Weapon) && CanPayAnUpgrade();
}
