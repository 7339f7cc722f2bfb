/*
 * Finds the reward bracket that holds a leaderboard position, in one tier's row or across all rows
 * of a tier. RankBrackets keeps pointers into the rows given to Build, so they must stay in place
 * while it is used.
 */
#include "config/rewards/rank_rewards.h"

#include <stdexcept>

#include "config/core/table_rules.h"

const RankSeasonRewards* RankSeasonRewardsConfig::GetRankSeasonRewards(int rankTop) const {
  return FindRow(rewards, [&](const RankSeasonRewards& bracket) { return bracket.Holds(rankTop); }, true);
}

void RankBrackets::Build(const std::vector<RankSeasonRewardsConfig>& rows) {
  firstRows.Build(rows, &RankSeasonRewardsConfig::rank);
  brackets.clear();
  for (const RankSeasonRewardsConfig& row : rows) {
    for (const RankSeasonRewards& bracket : row.rewards) brackets[row.rank].push_back(&bracket);
  }
}

const RankSeasonRewards& RankBrackets::Bracket(RankTier rank, int rankTop) const {
  const auto tier = brackets.find(rank);
  if (tier == brackets.end()) throw std::out_of_range(fmt::format("The tier {} has no rewards", rank));
  for (const RankSeasonRewards* bracket : tier->second) {
    if (bracket->Holds(rankTop)) return *bracket;
  }
  // A tier enters the map only together with its first bracket, so its list is never empty here.
  return *tier->second.back();
}

void RankBrackets::Check(std::string_view list, TableRules& rules) const {
  for (const RankTier rank : EnumValues<RankTier>()) rules.Require(brackets.contains(rank), "{} lacks {}", list, rank);
  for (const auto& [rank, tier] : brackets) {
    // Brackets 1 to 1 and 2 to 10 pass, with next going from 1 to 2 to 11; a third that starts at
    // 12 is reported.
    int next = 1;
    for (const RankSeasonRewards* bracket : tier) {
      rules.Require(bracket->rankFrom == next && bracket->rankTo >= next, "{} of {} has {} to {} where {} belongs",
                    list, rank, bracket->rankFrom, bracket->rankTo, next);
      next = bracket->rankTo + 1;
    }
  }
}
