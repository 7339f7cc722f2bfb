#pragma once

class ItemState;

/// Whether the player can raise something now. They only read, and show nothing.
namespace Utils {

/// The slot of the item's type: levels belong to slots.
bool CanUpgrade(const ItemState& item);
bool HasUpgradeItemEquiped();

bool CanUpgradeSkillTree(int index, int hero);
bool HasUpgradeSkillTree(int hero);
/// Of any hero.
bool HasUpgradeSkillTree();

}  // namespace Utils
