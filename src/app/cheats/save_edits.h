#pragma once

enum class EquipmentType;

// Edits of the player's save, for developers.

/// Also unlocks the hero.
void EditHero(int heroId, int level, int star, int levelSkillTree);
void EditLevelEquipmentSlot(EquipmentType type, int level);
