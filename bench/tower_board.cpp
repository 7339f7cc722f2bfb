/*
 * Fills a database with generated leaderboard players, in one transaction. The rows are made
 * inside SQL: a recursive query counts up the UIDs for the profiles, and the scores are then
 * derived from those profiles.
 */
#include "tower_board.h"

#include "backend/database.h"
#include "config/enums/game_mode.h"
#include "domain/records/user_models.h"

void AddTowerPlayers(Database& backend, int count) {
  constexpr int kFirst = 200'000;  // the UIDs below are for players who sign in
  const UserModels profile{.Username = "Climber",
                           .Inventory = {std::vector<UserEquipmentModels>(6), std::vector<UserItemModels>(6)}};
  backend.Transaction([&] {
    backend.Run("INSERT OR IGNORE INTO boards(mode, season, grp, tier) VALUES(?, 0, 0, 0)", {int(GameMode::Tower)});
    // A count of 3 gives the UIDs 200000 to 200002, all with the same profile.
    backend.Run(
        "WITH n(i) AS (SELECT ?1 UNION ALL SELECT i + 1 FROM n WHERE i < ?1 + ?2 - 1) INSERT INTO profiles SELECT i, "
        "i, "
        "?3 FROM n",
        {kFirst, count, ToJson(profile).Dump()});
    // The remainder scatters the values over 0 to 499, alike in every run: 200001 gives 419, and
    // 200002 gives 338.
    backend.Run(
        "INSERT INTO scores SELECT id, uid, player, uid * 7919 % 500, uid, 0, 0 FROM profiles JOIN boards ON mode = ? "
        "WHERE uid >= ?",
        {int(GameMode::Tower), kFirst});
  });
}
