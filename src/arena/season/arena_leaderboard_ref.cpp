/*
 * Keeps the last fetched board up to date and turns it into data for the views. UpdateScore and
 * Convert both read the board without testing for it, so one must have been set.
 */
#include "arena/season/arena_leaderboard_ref.h"

#include "platform/core/scope.h"
#include "server/sync/user_models_services.h"

void ArenaLeaderboardRef::Inject(Scope& scope) { player = scope.Resolve<UserModelsServices>(); }

void ArenaLeaderboardRef::UpdateScore(const ArenaLeaderboardScoreModel& scoreModel) {
  Leaderboard->Replace(scoreModel);
  // Called after the replacement, so a listener finds the new score on the board.
  if (CallbackUpdate) CallbackUpdate();
}

LeaderboardData ArenaLeaderboardRef::Convert() const {
  // Takes its points from the player's record, or 0 while there is none.
  const LeaderboardScoreModel unranked{.UserId = player->UserId(),
                                       .UID = player->UID(),
                                       .Score = player->ArenaData ? player->ArenaData->CurrentElo : 0,
                                       .GroupId = Leaderboard->GroupId,
                                       .Rank = LeaderboardData::kUnranked,
                                       .SeasonId = Leaderboard->SeasonId};
  return LeaderboardData::Of<ArenaLeaderboardScoreModel>({*Leaderboard, Users}, unranked, GameMode::ArenaPvP,
                                                         Leaderboard->RankTier);
}
