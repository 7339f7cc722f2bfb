/*
 * Picks the length of a leaderboard from a table for the mode, indexed by tier, and falls back to
 * 100 places.
 */
#include "config/enums/rank_tier.h"

#include <array>
#include <span>

int RankTierExtensions::GetMaxLeaderboardCount(RankTier tier, GameMode mode) {
  constexpr int kUsualPlaces = 100;
  static constexpr std::array kSeasonPlaces{100, 100, 200, 120};
  static constexpr std::array kArenaPlaces{50, 100, 200, 120, 120, 120, 120};

  std::span<const int> places;
  if (mode == GameMode::Tower || mode == GameMode::BossRaid) places = kSeasonPlaces;
  if (mode == GameMode::ArenaPvP) places = kArenaPlaces;
  const auto index = static_cast<size_t>(tier);
  // An empty span covers the modes without a table. `Challenger1` is index 4: past the season
  // table, so 100, but 120 in the arena.
  return index < places.size() ? places[index] : kUsualPlaces;
}
