#pragma once

#include "config/core/base_item.h"

struct ChangeStamina;

/// The idle chest was claimed, or a quick hunt made.
struct IdleChestChangeMessage {};

/// What scouts gather while the player is away. Each full interval of a hunt is worth one unit of the newest world's
/// loot. It goes into the record while the chest is open, and to the player once he claims it.
namespace IdleChestExtensions {

inline constexpr int HUNT_TIME_INTERVAL_IN_MINUTES = 20;
inline constexpr int HUNT_TIME_INTERVAL_IN_SECONDS = HUNT_TIME_INTERVAL_IN_MINUTES * 60;
inline constexpr int COUNT_PER_HOUR = 3;
inline constexpr int MAX_GENERATE_PER_DAY = 72;  // intervals that fit between two claims
inline constexpr int MAX_HUNT_TIME = MAX_GENERATE_PER_DAY * HUNT_TIME_INTERVAL_IN_SECONDS;

/// The seconds since the hunt began.
int64_t HuntSeconds();
bool IsQuickHuntCardActive();
/// Whether a quick hunt is left today that the player can pay, with energy or an ad.
bool CanHuntQuickly();
/// Whether the badges ask that again. Energy that comes back bit by bit lights none.
bool ConcernsQuickHunts(const ChangeStamina& change);

/// Adds so many intervals to the unclaimed rewards, and returns those. Throws for a world without a row.
const ItemList& GenerateRewards(int totalIntervals);
/// Like `GenerateRewards`, but the time before each newly won world pays by that world.
const ItemList& GenerateRewardsByWorld(int initIntervals);

/// Whether today's gems of the quick hunt card were taken.
bool IsDailyRewardTaken();

/// Once the clock is synced: a hunt that a wrong one has begun later than now lasts no longer for that.
void RefreshTimes();
/// Renews the day's quick hunts, and sends the scouts out for the first time once the clock is synced.
void RefreshQuickHunt();

}  // namespace IdleChestExtensions
