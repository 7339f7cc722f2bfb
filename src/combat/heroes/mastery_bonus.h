#pragma once

enum class MasteryType;

/// What the player's masteries are worth at present.
namespace MasteryBonus {

/// One more while the boost runs, unless the mastery has never been raised.
int EffectiveLevel(MasteryType type);
/// The table's figure for that level; 0 at level 0.
float Stat(MasteryType type);

}  // namespace MasteryBonus
