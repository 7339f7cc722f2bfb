#include "backend/arena_dues.h"

#include "backend/backend_call.h"

namespace {

constexpr int kShortestBattle = 8;  // seconds: two rounds with their countdowns take longer
constexpr int kDaysNew = 7;
constexpr int64_t kMostMovedByNew = 60;  // the points of five battles against the best

}  // namespace

void Owe(const BackendCall& call, const std::string& player, ArenaDues dues) {
  if (dues.tickets == 0 && dues.coins == 0) return;
  call.db.Run(
      "INSERT INTO arena_dues(player, tickets, coins) VALUES(?, ?, ?) ON CONFLICT DO UPDATE SET tickets = tickets + "
      "excluded.tickets, coins = coins + excluded.coins",
      {player, dues.tickets, dues.coins});
}

void Settle(const BackendCall& call, ArenaDues dues) {
  if (call.role >= BackendRole::Tester) return;
  RequireValid(dues.tickets >= 0 && dues.coins >= 0 &&
                   call.db.Run("UPDATE arena_dues SET tickets = tickets - ?, coins = coins - ? WHERE player = ? AND "
                               "tickets >= ? AND coins >= ?",
                               {dues.tickets, dues.coins, call.player, dues.tickets, dues.coins}) > 0,
               "That was not given to you");
}

void OpenBattle(const BackendCall& call) {
  call.db.Run(
      "INSERT INTO arena_dues(player, in_battle) VALUES(?, ?) ON CONFLICT DO UPDATE SET in_battle = excluded.in_battle",
      {call.player, call.now.ToUnixSeconds()});
}

DateTime CloseBattle(const BackendCall& call) {
  const auto begun = call.db.Number("SELECT in_battle FROM arena_dues WHERE player = ? AND in_battle", {call.player});
  RequireValid(begun.has_value(), "You are in no battle");
  const int64_t lasted = call.now.ToUnixSeconds() - *begun;  // less than none if the clock was ahead
  RequireValid(lasted < 0 || lasted >= kShortestBattle, "The battle has only begun");
  call.db.Run("UPDATE arena_dues SET in_battle = 0 WHERE player = ?", {call.player});
  return DateTime::FromUnixSeconds(*begun);
}

int PointsMoved(const BackendCall& call, const std::string& defender, int points) {
  constexpr char kCreated[] = "SELECT created FROM players WHERE id = ?";
  if (call.db.Number(kCreated, {call.player}).value_or(0) <= call.now.AddDays(-kDaysNew).Ticks()) return points;
  const int64_t today = call.now.Date().Ticks();
  const int64_t before =
      call.db.Number("SELECT moved FROM arena_defences WHERE player = ? AND day = ?", {defender, today}).value_or(0);
  const int64_t counted = std::min<int64_t>(points, kMostMovedByNew - before);
  call.db.Run("REPLACE INTO arena_defences VALUES(?, ?, ?)", {defender, today, before + counted});
  return static_cast<int>(counted);
}

bool IsFirstBattleToday(const BackendCall& call) {
  const int64_t today = call.now.Date().Ticks();
  return call.db.Run(
             "INSERT INTO arena_dues(player, last_day) VALUES(?, ?) ON CONFLICT DO UPDATE SET last_day = "
             "excluded.last_day WHERE last_day != excluded.last_day",
             {call.player, today}) > 0;
}
