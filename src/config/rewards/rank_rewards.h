#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/row_index.h"
#include "config/enums/rank_tier.h"

class TableRules;

/// What a range of leaderboard positions wins. The top position is 1.
struct RankSeasonRewards {
  bool Holds(int rankTop) const { return rankFrom <= rankTop && rankTop <= rankTo; }

  int rankFrom = 0;
  int rankTo = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(RankSeasonRewards, rankFrom, rankTo, rewards)
};

/// The brackets of one tier.
struct RankSeasonRewardsConfig {
  /// Null when no bracket holds the position.
  const RankSeasonRewards* GetRankSeasonRewards(int rankTop) const;

  RankTier rank = RankTier::Silver;
  std::vector<RankSeasonRewards> rewards;
  FIELDS(RankSeasonRewardsConfig, rank, rewards)
};

/// Finds a player's bracket among a table's rows, for the boss raid and the arena.
class RankBrackets {
 public:
  void Build(const std::vector<RankSeasonRewardsConfig>& rows);

  /// The tier's first row, or null.
  const RankSeasonRewardsConfig* Row(RankTier rank) const { return firstRows.Find(rank); }
  /// A position beyond every bracket gets the last. Throws for a tier without brackets.
  const RankSeasonRewards& Bracket(RankTier rank, int rankTop) const;

  /// Every tier has brackets, which follow on from position 1 without a gap.
  void Check(std::string_view list, TableRules& rules) const;

 private:
  RowIndex<RankTier, RankSeasonRewardsConfig> firstRows{Duplicates::KeepFirst};
  std::map<RankTier, std::vector<const RankSeasonRewards*>> brackets;
};
