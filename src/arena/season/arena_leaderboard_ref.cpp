#include "arena/season/arena_leaderboard_ref.h"

#include "meta/game_data/game_data.h"
#include "platform/core/scope.h"

void ArenaLeaderboardRef::Inject(Scope& scope) { gameData = scope.Resolve<GameData>(); }

void ArenaLeaderboardRef::UpdateScore(const ArenaLeaderboardScoreModel& scoreModel) {
  Leaderboard->Replace(scoreModel);
  if (CallbackUpdate) CallbackUpdate();
}

LeaderboardData ArenaLeaderboardRef::Convert() const {
  const UserModelsServices& users = *gameData->Users;
  const LeaderboardScoreModel unranked{.UserId = users.UserId(),
                                       .UID = users.UID(),
                                       .Score = users.ArenaData ? users.ArenaData->CurrentElo : 0,
                                       .GroupId = Leaderboard->GroupId,
                                       .Rank = LeaderboardData::kUnranked,
                                       .SeasonId = Leaderboard->SeasonId};
  return LeaderboardData::Of<ArenaLeaderboardScoreModel>({*Leaderboard, Users}, unranked, GameMode::ArenaPvP,
                                                         Leaderboard->RankTier);
}
