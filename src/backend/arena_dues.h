#pragma once

#include <string>

#include "platform/time/date_time.h"

struct BackendCall;

// What the back end notes of a player's arena beside their record, so that it need not take the client's word.

/// What the player was given elsewhere and may have credited to their record.
struct ArenaDues {
  int64_t tickets = 0;
  int64_t coins = 0;
};
void Owe(const BackendCall& call, const std::string& player, ArenaDues dues);
/// Refuses when that is more than the player is owed. Testers may have anything.
void Settle(const BackendCall& call, ArenaDues dues);

/// A player has one battle at a time: a new one takes the place of one that was never reported.
void OpenBattle(const BackendCall& call);
/// Gives the time at which it began. Refuses when there is none, or when it can't be over yet.
DateTime CloseBattle(const BackendCall& call);
/// How many of these points, which the battle takes from a defender or brings them, count. Accounts that are new move
/// nobody far in a day: one person can make many.
int PointsMoved(const BackendCall& call, const std::string& defender, int points);
/// True once a day.
bool IsFirstBattleToday(const BackendCall& call);
