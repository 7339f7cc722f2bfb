#include "arena/season/arena_leaderboard_ref.h"

#include "app/game_data/game_data.h"
#include "platform/core/scope.h"

void ArenaLeaderboardRef::Inject(Scope& scope) { gameData = scope.Resolve<GameData>(); }

void ArenaLeaderboardRef::UpdateScore(const ArenaLeaderboardScoreModel& scoreModel) {
  if (!Leaderboard) return;
  Leaderboard->Replace(scoreModel);
  if (CallbackUpdate) CallbackUpdate();
}

LeaderboardData ArenaLeaderboardRef::Convert() const {
  const auto users = gameData->Users;
  const auto record = users ? users->ArenaData : nullptr;
  const LeaderboardScoreModel own{.UserId = users ? users->UserId() : "",
                                  .UID = users ? users->UID() : -1,
                                  .Score = record ? record->CurrentElo : 0,
                                  .GroupId = Leaderboard->GroupId,
                                  .Rank = LeaderboardData::kUnranked,
                                  .SeasonId = Leaderboard->SeasonId};
  return LeaderboardData::Of<ArenaLeaderboardScoreModel>({*Leaderboard, Users}, own, GameMode::ArenaPvP,
                                                         Leaderboard->RankTier);
}
