#pragma once

#include <memory>

class ItemState;
class RuneState;
struct MasteryRoamingData;
enum class ArtifactType;

/// A piece of equipment was equipped, upgraded or otherwise changed.
struct ChangeStageItemState {
  std::shared_ptr<::ItemState> ItemState;
};

/// A rune changed.
struct ChangeStageRuneState {
  std::shared_ptr<RuneState> ItemState;
  bool IsShowChangeView = false;
};

/// The hero's power may have changed.
struct CheckNotiChangePower {};

/// A hero's stats changed.
struct ChangeHeroStat {
  int HeroId = 0;
};

/// Another hero was selected.
struct ChangeHero {
  int HeroId = 0;
};

/// A node of a hero's skill tree was upgraded.
struct UpgradeHeroSkillTree {};

/// The masteries changed.
struct MasteryChanged {
  MasteryRoamingData* mastery = nullptr;  // good only during delivery
};

/// An accessory was put on.
struct EquipAccessory {
  std::shared_ptr<ItemState> state;
};

/// An accessory was taken off.
struct UnequipAccessory {
  std::shared_ptr<ItemState> state;
};

/// The player now owns this artifact.
struct ArtifactUnlock {
  ArtifactType type{};
};

/// An artifact reached a new promotion level.
struct ArtifactUpgrade {
  ArtifactType type{};
  int promote = 0;
};

/// The views of this artifact must redraw.
struct ArtifactRefresh {
  ArtifactType type{};
};
