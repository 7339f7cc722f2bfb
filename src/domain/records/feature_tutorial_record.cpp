/*
 * Keeps the flags of the menu tutorials. `FixData` finds the open ones that `NeedsNoTeaching` can
 * settle from the inventory and closes them through `TickDone`. `Trigger` and `TickDone` save when
 * they turn a flag on, so repeated calls cost no write.
 */
#include "domain/records/feature_tutorial_record.h"

#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"

REGISTER_TYPE(FeatureTutorialRoamingData)

namespace {

void Save() { PlayerData::Manager().FeatureTutorialRoamingData.Save(); }

bool NeedsNoTeaching(ETutorialCategory category) {
  InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  using enum EquipmentType;
  switch (category) {
    case ETutorialCategory::Hero_Gacha:
    case ETutorialCategory::Hero_Upgrade:
      return true;
    case ETutorialCategory::Equipment_Upgrade:
      return inventory.HasFirstUpgrade();
    case ETutorialCategory::Equipment_Equip:
      return inventory.IsEquipedAnySlot({Armor, Glove, Shoe, Earrings, Orb});
    default:
      return false;
  }
}

}  // namespace

void FeatureTutorialUserData::SaveData() const { Save(); }

void FeatureTutorialRoamingData::FixData() {
  for (const ETutorialCategory category : EnumValues<ETutorialCategory>()) {
    // `IsDone` is also true after `SkipAllTutorial`, so nothing is ticked off then. The step stays
    // 0, since none was played.
    if (!IsDone(category) && NeedsNoTeaching(category)) TickDone(category, 0);
  }
}

void FeatureTutorialRoamingData::Trigger(ETutorialCategory category) {
  if (!std::exchange(Get(category).isFirstTrigger, true)) Save();
}

void FeatureTutorialRoamingData::TickDone(ETutorialCategory category, int step) {
  FeatureTutorialUserData& tutorial = Get(category);
  // Leaving before `step` is written keeps the step of the first finish.
  if (std::exchange(tutorial.isDone, true)) return;
  tutorial.step = step;
  Save();
}

void FeatureTutorialRoamingData::SkipAllTutorial() {
  isSkipAll = true;
  Save();
}
