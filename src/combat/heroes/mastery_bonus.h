#pragma once

enum class MasteryType;

/// What the player's masteries are worth. A boost adds one level to each that has ever been raised.
namespace MasteryBonus {

/// By the clock, which the menus follow.
bool IsBoostRunning();
/// As it stood when the run began, so that a boost does not run out in mid-run.
bool IsRunBoosted();

int EffectiveLevel(MasteryType type, bool isBoosted);
/// The table's figure for that level; 0 at level 0.
float Stat(MasteryType type, bool isBoosted);

/// A mastery is one or the other, by its operation.
struct Worth {
  float flat = 0;
  float share = 0;  // 0.2 is 20 %
};
Worth InRun(MasteryType type);

}  // namespace MasteryBonus
