#pragma once

#include "config/enums/game_mode.h"
#include "platform/data/enum.h"

/// A rung of the rank ladder.
ENUM(RankTier, Silver, Gold, Diamond, Challenger, Challenger1, Challenger2, Challenger3)

namespace RankTierExtensions {

/// How many ranked places the leaderboard of a tier lists.
int GetMaxLeaderboardCount(RankTier tier, GameMode mode);

}  // namespace RankTierExtensions
