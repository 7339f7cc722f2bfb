/*
 * Clears what a battle has changed, but keeps the fighters, the map and `ShouldReInitPassive`,
 * which warm-up sets.
 */
#include "arena/duel/arena_battle_configuration.h"

#include "arena/duel/arena_map_configuration.h"
#include "combat/actors/hero.h"

void ArenaBattleConfiguration::Reset() {
  CurrentRound = 1;
  PlayerRoundWins = 0;
  OpponentRoundWins = 0;
  IsPlayerWinner = false;
  AttackerPoint = 0;
  DefenderPoint = 0;
  PlayerActor = {};
  OpponentActor = {};
  BoonGenerate.clear();
}
