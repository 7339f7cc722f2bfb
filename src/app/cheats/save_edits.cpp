/*
 * Overwrites progress in the player's save: each function runs its change inside Update on the
 * record that owns the data, and the values go in as given, with no range check.
 */
#include "app/cheats/save_edits.h"

#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"

void EditHero(int heroId, int level, int star, int levelSkillTree) {
  PlayerData::Manager().HeroRoammingData.Update([&](HeroRoammingData& heroes) {
    HeroUserData& hero = heroes.GetHeroUserData(heroId);
    hero.Level = level;
    hero.Star = star;
    hero.IsUnlock = true;
    hero.SkillTree = levelSkillTree;
  });
}

void EditLevelEquipmentSlot(EquipmentType type, int level) {
  PlayerData::Manager().InventoryRoammingData.Update(
      [&](InventoryRoammingData& inventory) { inventory.GetSlotUserData(type).value = level; });
}
