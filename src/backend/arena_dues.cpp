/*
 * Keeps a row per player in arena_dues with the tickets and coins owed, the battle under way and
 * the last day fought. The arena's routes call Owe when coins are won and Settle before anything
 * is credited, and OpenBattle has to come before CloseBattle. The two remaining checks write their
 * note and answer by whether a row changed, so a second call on the same day can give another
 * answer.
 */
#include "backend/arena_dues.h"

#include "backend/backend_call.h"
#include "platform/text/secrets.h"

namespace {

constexpr int kShortestBattle = 8;  // seconds: two rounds with their countdowns take longer
constexpr int kDefencesADay = 5;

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
  // Negative amounts would pass the comparison and raise the balance. Both balances are tested
  // within the update itself, which changes either both or neither.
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
  // A battle opened at second 100 can be closed from second 108 on. A negative time passes, so a
  // clock set back does not keep the player in the battle.
  if (lasted >= 0 && lasted < kShortestBattle) throw Refusal::TooSoon("The battle has only begun");
  call.db.Run("UPDATE arena_dues SET in_battle = 0 WHERE player = ?", {call.player});
  return DateTime::FromUnixSeconds(*begun);
}

bool MovesDefender(const BackendCall& call, const std::string& defender, bool hasWon) {
  const int64_t today = call.now.Date().Ticks();
  // The game's own back end has one player, without an address.
  if (!call.client.empty() &&
      !call.db.Run("INSERT INTO attacks VALUES(?, ?, ?, ?) ON CONFLICT DO UPDATE SET day = excluded.day WHERE day != "
                   "excluded.day",
                   {DigestOf(call.client), defender, hasWon, today})) {
    return false;
  }
  // Each outcome has its own count: it runs from 1 to 5, the sixth changes no row and gives false,
  // and a new day starts at 1.
  return call.db.Run(
             "INSERT INTO defences VALUES(?, ?, ?, 1) ON CONFLICT DO UPDATE SET number = iif(day = excluded.day, "
             "number + 1, 1), day = excluded.day WHERE day != excluded.day OR number < ?",
             {defender, hasWon, today, kDefencesADay}) > 0;
}

bool IsFirstBattleToday(const BackendCall& call) {
  const int64_t today = call.now.Date().Ticks();
  return call.db.Run(
             "INSERT INTO arena_dues(player, last_day) VALUES(?, ?) ON CONFLICT DO UPDATE SET last_day = "
             "excluded.last_day WHERE last_day != excluded.last_day",
             {call.player, today}) > 0;
}
