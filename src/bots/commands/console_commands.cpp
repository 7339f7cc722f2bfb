// Commands with which a developer edits the save. The game has no console; a playtest's script serves as one.

#include "app/cheats/save_edits.h"
#include "foundation/inventory/item_kinds.h"
#include "platform/core/log.h"
#include "platform/playtest/playtest_command.h"

PLAYTEST_COMMAND(EditHero, "EditHero ID LEVEL STAR SKILLTREE", "edit hero (id, level, star, skilltree)") {
  const int id = words.Whole(), level = words.Whole(), star = words.Whole(), skillTree = words.Whole();
  EditHero(id, level, star, skillTree);
  Log::Info("Fix hero");
}

PLAYTEST_COMMAND(EditLevelEquipmentSlot, "EditLevelEquipmentSlot SLOT LEVEL", "sets the level of an equipment slot") {
  const auto slot = static_cast<EquipmentType>(words.Whole());
  EditLevelEquipmentSlot(slot, words.Whole());
  Log::Info("Fix level equipemnt");
}
