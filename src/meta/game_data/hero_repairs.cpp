/*
 * Brings the hero's records within what the config tables can describe, in four steps: heroes,
 * equipment, runes, and masteries with artifacts. Numbers are clamped, while gear that the tables
 * do not know is set aside and its slots are emptied. It works in place on the records that
 * PlayerData holds and saves nothing itself.
 */
#include "meta/game_data/hero_repairs.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"

namespace {

// Clamps to 0 through highest: with a highest of 50, -3 becomes 0, 70 becomes 50 and 20 stays.
template <class T>
void KeepUpTo(T& value, int64_t highest) {
  value = static_cast<T>(std::clamp<int64_t>(value, 0, highest));
}

void RepairHeroes(HeroRoammingData& record) {
  record.FixData();
  const auto table = ConfigUtils::GetDatabase<HeroUpgradeConfig>();
  for (HeroUserData& hero : record.heros) {
    // A hero without a star config has nothing to be measured against, so it is kept as it is.
    if (!table->GetHeroStarConfig(hero.ID)) continue;
    KeepUpTo(hero.Level, HeroUserData::kMaxLevel);
    table->Fit(hero.ID, hero.Star, hero.SkillTree);
  }
}

void RepairEquipment(InventoryRoammingData& inventory) {
  for (ValueUserData& level : inventory.LevelSlot) KeepUpTo(level.value, ConfigConstants::MaxLevelEquipment);
  // Asked before the unknown items are set aside, since that may take the weapon. Only a hero who
  // loses it here is given another; one who had none stays without.
  const bool hadWeapon = inventory.GetItem(EquipmentType::Weapon) != nullptr;
  inventory.SetUnknownAside();
  for (ValueUserData& slot : inventory.ItemEquiped) {
    if (!inventory.GetItem(slot.value)) slot.value = InventoryRoammingData::SlotEmpty;
  }
  if (!hadWeapon || inventory.GetItem(EquipmentType::Weapon)) return;
  // The spare with the highest level is put on. With none left, the mark that equipment was added
  // is taken back before the call that checks and adds it.
  if (const auto spare = inventory.GetMaxLevelEquipment(EquipmentType::Weapon)) {
    PlayerDataInventoryExtension::DoEquip(*spare);
  } else {
    inventory.IsAddedEquipment = false;
    Utils::CheckAndAddEquipment();
  }
}

void RepairRunes(RuneInventoryRoammingData& runes) {
  const auto table = ConfigUtils::GetDatabase<RunesScriptableObject>();
  runes.SetUnknownAside();
  for (RuneEquipped& shape : runes.ItemEquiped) {
    for (ValueUserData& socket : shape.Values) {
      const auto rune = runes.GetItem(socket.value);
      // A rune stays in its socket only if the item exists and the table has a stat for its type,
      // rarity and star.
      if (rune && table->GetRuneStatRarity(rune->Config()->RuneType, rune->rarity, rune->star, 0)) continue;
      // Both sides of the link are cleared. If only the socket were emptied, the rune would still
      // name a slot that no longer holds it.
      if (rune) rune->slotIndex = RuneInventoryRoammingData::SlotEmpty;
      socket.value = RuneInventoryRoammingData::SlotEmpty;
    }
  }
}

void RepairMasteries(MasteryRoamingData& record) {
  const auto table = ConfigUtils::GetDatabase<MasteryScriptableObject>();
  for (MasteryItemUserData& mastery : record.Items) {
    const MasteryItemData* row = table->GetMasteryItemData(mastery.masteryType);
    // A mastery without a row of its own is limited by the last entry of the points, so that list
    // must not be empty.
    KeepUpTo(mastery.Level, row ? row->levelMax : table->points.back().point);
  }
  for (const auto& artifact : record.Artifact.ArtifactItems) KeepUpTo(artifact->Promote, ArtifactState::kMaxPromote);
}

}  // namespace

void KeepHeroWithinTables() {
  PlayerData& player = PlayerData::Manager();
  RepairHeroes(*player.HeroRoammingData);
  RepairEquipment(*player.InventoryRoammingData);
  RepairRunes(*player.RuneInventoryRoammingData);
  RepairMasteries(*player.MasteryRoamingData);
}
