// Commands with which a developer edits the save. The game has no console; a playtest's script serves as one.

#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "platform/core/log.h"
#include "platform/playtest/playtest_command.h"

PLAYTEST_COMMAND(EditHero, "EditHero ID LEVEL STAR SKILLTREE", "edit hero (id, level, star, skilltree)") {
  const auto next = [&] { return static_cast<int>(words.Number()); };
  // Each call takes the next word of the command, and declarators are initialised from left to
  // right, so this order must match the usage text. "EditHero 3 10 2 1" gives hero 3 level 10,
  // star 2 and skill tree 1.
  const int id = next(), level = next(), star = next(), skillTree = next();
  PlayerData::Manager().HeroRoammingData.Update([&](HeroRoammingData& heroes) {
    HeroUserData& hero = heroes.GetHeroUserData(id);
    hero.Level = level;
    hero.Star = star;
    // A hero that is edited is also unlocked, even if the player did not own it before.
    hero.IsUnlock = true;
    hero.SkillTree = skillTree;
  });
  Log::Info("Fix hero");
}

PLAYTEST_COMMAND(EditLevelEquipmentSlot, "EditLevelEquipmentSlot SLOT LEVEL", "sets the level of an equipment slot") {
  // SLOT is the number of an EquipmentType value, not its name, so reordering that enum changes
  // which slot a script edits.
  const auto slot = static_cast<EquipmentType>(static_cast<int>(words.Number()));
  const auto level = static_cast<int>(words.Number());
  PlayerData::Manager().InventoryRoammingData.Update(
      [&](InventoryRoammingData& inventory) { inventory.GetSlotUserData(slot).value = level; });
  Log::Info("Fix level equipemnt");
}
