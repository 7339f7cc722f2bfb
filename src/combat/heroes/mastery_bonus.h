#pragma once

#include <functional>

#include "platform/core/cancel.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"

class IAgent;
enum class MasteryType;
struct UserModels;

/// What the player's masteries are worth. A boost adds one level to each that has ever been raised.
namespace MasteryBonus {

/// By the clock, which the menus follow.
bool IsBoostRunning();
/// Begins one, or prolongs it.
void Boost(int64_t seconds);
/// For windows that show what a boost raises: if one is running, brings them up to date when it has ended.
Task<> AfterBoost(std::function<void()> refresh, CancelToken token);
/// As it stood when the run began, so that a boost does not run out in mid-run.
bool IsRunBoosted();

int EffectiveLevel(MasteryType type, bool isBoosted);
/// In a stored record, which knows no boost.
int LevelIn(const UserModels& record, MasteryType type);
/// The table's figure for a level; 0 at level 0.
float StatAt(MasteryType type, int level);
/// For the player's level.
float Stat(MasteryType type, bool isBoosted);

/// A mastery is one or the other, by its operation.
struct Worth {
  float flat = 0;
  float share = 0;  // 0.2 is 20 %
};
Worth InRun(MasteryType type);
/// In a run, for the hero's own player.
float StatOf(const Ref<IAgent>& hero, MasteryType type);

}  // namespace MasteryBonus
