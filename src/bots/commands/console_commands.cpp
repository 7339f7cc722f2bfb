// Commands with which a developer edits the save. The game has no console; a playtest's script serves as one.

#include "app/cheats/save_edits.h"
#include "foundation/inventory/item_kinds.h"
#include "platform/core/log.h"
#include "platform/playtest/playtest_command.h"

PLAYTEST_COMMAND(EditHero, "EditHero ID LEVEL STAR SKILLTREE", "edit hero (id, level, star, skilltree)") {
  const auto next = [&] { return static_cast<int>(words.Number()); };
  const int id = next(), level = next(), star = next(), skillTree = next();
  EditHero(id, level, star, skillTree);
  Log::Info("Fix hero");
}

PLAYTEST_COMMAND(EditLevelEquipmentSlot, "EditLevelEquipmentSlot SLOT LEVEL", "sets the level of an equipment slot") {
  const auto slot = static_cast<EquipmentType>(static_cast<int>(words.Number()));
  EditLevelEquipmentSlot(slot, static_cast<int>(words.Number()));
  Log::Info("Fix level equipemnt");
}
