/*
 * Checks that a listed player gets the place on the board, and that one below the last entry gets
 * an estimate from the scores, with zero when no place can be given.
 */
#include "meta/leaderboards/leaderboard_data.h"

#include <gtest/gtest.h>

namespace {

LeaderboardScoreModel Entry(int uid, int64_t score) {
  LeaderboardScoreModel entry;
  entry.UID = uid;
  entry.Score = score;
  return entry;
}

TEST(LeaderboardData, GuessesAPlaceBelowTheBoardByItsSmallestGap) {
  LeaderboardData board{.Data = {Entry(1, 100), Entry(2, 70), Entry(3, 60)}};
  const auto rankOf = [&](LeaderboardScoreModel own) {
    board.myRank = own;
    return board.GetCurrentRank();
  };
  EXPECT_EQ(rankOf(Entry(2, 70)), 2);
  EXPECT_EQ(rankOf(Entry(3, 60)), 3);
  EXPECT_EQ(rankOf(Entry(9, 80)), 0) << "not listed";
  // The gaps are 30 and 10. From 60 down to 35 is 25, two whole gaps of 10, so the place is 3 + 2
  // + 1 = 6.
  EXPECT_EQ(rankOf(Entry(9, 35)), 6) << "two gaps of 10 below the last";
  board.Data.clear();
  EXPECT_EQ(rankOf(Entry(9, 35)), 0);
}

}  // namespace
