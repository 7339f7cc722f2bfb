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
/// Gives the time at which it began. Refuses when there is none, and for the time being when it can't be over yet.
DateTime CloseBattle(const BackendCall& call);
/// Whether a battle counts for the defender too, who may be a bot. Of a day only the first defeats do, and as many
/// victories, and of those one from each address: whoever makes many accounts can neither ruin a rival with them nor
/// lift a friend, or the bots, above him.
bool MovesDefender(const BackendCall& call, const std::string& defender, bool hasWon);
/// True once a day.
bool IsFirstBattleToday(const BackendCall& call);
