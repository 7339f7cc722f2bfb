// What the boards of the three modes have in common, and the tower's.

#include "backend/board.h"
#include "server/boss_raid/boss_raid_models.h"

namespace {

// Answers with one player's entry and position. A request with a body names the board and the
// player itself.
Json GetRank(const BackendCall& call, GameMode mode) {
  if (call.body.empty()) {
    // Such a request names nobody, so it is about the caller, on the board that they last scored on.
    const int uid = call.ProfileOf(call.player).value_or(UserModels()).UID;
    SqlRows row = call.db.Query(
        "SELECT season, grp FROM scores JOIN boards ON id = board WHERE player = ? AND mode = ? ORDER BY season DESC",
        {call.player, int(mode)});
    // The first row is the latest season. Groups count from 0, so group -1 matches no board, and
    // `RankOf` then answers unranked.
    return (row.Next() ? Board(call, mode, row.Int(0), row.Int(1)) : Board(call, mode, 0, -1)).RankOf(uid);
  }
  const auto request = call.Body<GetRankLeaderboardRequestModels>();
  return Board(call, mode, request.SeasonId, request.GroupId).RankOf(request.UID);
}

Json GetLeaderboard(const BackendCall& call, GameMode mode) {
  const auto request = call.Body<GetLeaderboardRequestModels>();
  const Board board = mode == GameMode::Tower ? Board::Tower(call)  // also before anybody has climbed
                                              : Board(call, mode, request.SeasonId, request.GroupId);
  // Reading can write here: bots are added and moved when somebody with a score on the board looks
  // at it. A look from outside, or at another season, leaves them as they are.
  if (mode == GameMode::ArenaPvP && request.SeasonId == Board::SeasonNow(call, mode) &&
      board.ScoreOf(call.ProfileOf(call.player).value_or(UserModels()).UID)) {
    board.RefreshBots();
  }
  return board.Page();
}

Json RemoveFromBoards(const BackendCall& call, GameMode mode) {
  // The player is named in the address of the request, not in its body. Only the scores go; seats
  // and guest entries stay, and the answer tells whether anything was deleted.
  call.RequireSelfOrOperator(call.values[0]);
  return call.db.Run("DELETE FROM scores WHERE player = ? AND board IN (SELECT id FROM boards WHERE mode = ?)",
                     {call.values[0], int(mode)});
}

Json BoardsOfTier(const BackendCall& call, GameMode mode) {
  const auto query = call.Body<SeasonBoardsQuery>();
  Json boards = Json::Array();
  for (SqlRows rows = call.db.Query("SELECT grp FROM boards WHERE mode = ? AND season = ? AND tier = ? ORDER BY grp",
                                    {int(mode), query.Season, int(query.Rank)});
       rows.Next();) {
    // `Listing` gets no `users`, so the boards come without the profiles of their members.
    boards.Push(Board(call, mode, query.Season, rows.Int(0)).Listing());
  }
  return boards;
}

/// The tower keeps a player's best, which is no higher than the tower.
Board RaiseTowerScore(const BackendCall& call, const UserModels& profile, int64_t score) {
  const Board tower = Board::Tower(call);
  // With 40 worlds, a sent 55 counts as 40.
  const int64_t reached = std::min<int64_t>(score, call.rules.towerWorlds);
  const std::optional<int64_t> best = tower.ScoreOf(profile.UID);
  // Admitted once, before the first score: a further `Admit` would use up another seat of the
  // address.
  if (!best) tower.Admit(profile.UID);
  // With a best of 12, a sent 9 gives 12 again, and `SetScore` returns early, so the player keeps
  // the time that decides ties.
  tower.SetScore(profile.UID, profile.UserId, std::max(reached, best.value_or(reached)));
  return tower;
}

}  // namespace

void AddBoardRoutes(BackendRoutes& routes) {
  using namespace CloudRoutes;
  using Call = const BackendCall&;
  const auto addReads = [&](const BoardRoutes& board, GameMode mode) {
    // This one gives the whole page of a board, the next a single player's rank. The handlers copy
    // `mode`, as they outlive this call.
    routes.Add(board.URL_GetRank, [mode](Call call) { return GetLeaderboard(call, mode); });
    routes.Add(board.URL_GetUserRank, [mode](Call call) { return GetRank(call, mode); });
    // Whoever could leave while others fight him would take their wins.
    const BackendRole least = mode == GameMode::Tower ? BackendRole::Player : BackendRole::Tester;
    routes.Add(board.URL_RemoveLeaderboard, least, [mode](Call call) { return RemoveFromBoards(call, mode); });
  };
  addReads(Arena::kBoard, GameMode::ArenaPvP);
  addReads(BossRaid::kBoard, GameMode::BossRaid);
  addReads(Tower::kBoard, GameMode::Tower);

  // Answers with the board after the change. `OwnProfile` ties the score to the caller, whichever
  // UID was sent.
  routes.Add(Tower::kBoard.URL_InsertScore, [](Call call) {
    const auto score = call.Body<LeaderboardScoreModel>();
    return RaiseTowerScore(call, call.OwnProfile(score.UID), score.Score).Listing();
  });
  // The profile is stored first, since the score is entered under the UID that comes back from
  // storing.
  routes.Add(Tower::kBoard.URL_Register, [](Call call) {
    const auto request = call.Body<UserRegisterRequestModels>();
    const UserModels profile = StoreOwnProfile(call, request.Models);
    RaiseTowerScore(call, profile, request.Score);
    return ToJson(profile);
  });

  routes.Add(LiveOps::url_get_arena, BackendRole::Operator,
             [](Call call) { return BoardsOfTier(call, GameMode::ArenaPvP); });
  routes.Add(LiveOps::url_get_bossraid, BackendRole::Operator,
             [](Call call) { return BoardsOfTier(call, GameMode::BossRaid); });
  routes.Add(LiveOps::url_get_tower, BackendRole::Operator, [](Call call) { return Board::Tower(call).Listing(); });

  // Makes up to 100 players and seats them in the present season. A count of zero or less makes
  // none.
  const auto fill = [](Call call, bool arena) {
    constexpr int kMostBots = 100;
    const auto request = call.Body<FillBotBossRaidRequest>();
    RequireValid(request.Count <= kMostBots, "There are too many bots");
    for (int i = 0; i < request.Count; ++i) {
      const UserModels bot = AddBotProfile(call);
      // The scores go in without the `isBot` mark, so these players take ordinary seats, do not
      // count towards the arena's share of bots, and are not moved by `MoveBots`.
      const auto seat = [&](GameMode mode, int64_t score) {
        Board::Join(call, mode, Board::SeasonNow(call, mode), request.Rank, bot.UID)
            .SetScore(bot.UID, bot.UserId, score);
      };
      // From 1 to 20, depending on the id: UID 45 gives 1 + 5 = 6, which means 6000 raid damage or
      // 6 tower worlds.
      const int strength = 1 + bot.UID % 20;
      if (arena) seat(GameMode::ArenaPvP, request.Point);
      if (!arena && request.BossRaid) seat(GameMode::BossRaid, strength * 1000);
      if (!arena && request.Tower) RaiseTowerScore(call, bot, strength);
    }
    return Json(true);
  };
  routes.Add(Developer::kFillArena, BackendRole::Tester, [fill](Call call) { return fill(call, true); });
  routes.Add(Developer::kFillBossRaid, BackendRole::Tester, [fill](Call call) { return fill(call, false); });
}
