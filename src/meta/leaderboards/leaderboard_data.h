#pragma once

#include <string>
#include <vector>

#include "config/enums/rank_tier.h"
#include "server/boards/leaderboard_models.h"

/// A ladder as its popup shows it, which is its one argument.
struct LeaderboardData {
  static constexpr int kUnranked = LeaderboardModels<LeaderboardScoreModel>::kUnranked;

  /// `own` is the entry to show for a player who is not on the board.
  template <class TScore>
  static LeaderboardData Of(const GetLeaderboardResponseModels<TScore>& board, LeaderboardScoreModel own,
                            ::GameMode mode, ::RankTier tier) {
    LeaderboardData data{.Id = board.Leaderboard.MongoId,
                         .UserModelsCache = board.Users,
                         .myRank = own,
                         .GameMode = mode,
                         .RankTier = tier};
    for (const auto& member : board.Leaderboard.Members) {
      LeaderboardScoreModel& entry = data.Data.emplace_back(member.ScoreModel);
      entry.Rank = static_cast<int>(data.Data.size());
      if (entry.UID == own.UID) data.myRank = entry;
    }
    return data;
  }

  /// The player's place from 1, or a guess at it for a score below the board. 0 when there is no telling.
  int GetCurrentRank() const;
  int64_t DistanceBy2PlayerLast() const { return SmallestScoreGap(Data, &LeaderboardScoreModel::Score); }

  std::string Id;
  std::vector<LeaderboardScoreModel> Data;  // the best first
  std::vector<UserModels> UserModelsCache;  // as far as they are known
  LeaderboardScoreModel myRank;
  ::GameMode GameMode = GameMode::Tower;
  ::RankTier RankTier = RankTier::Silver;
};
