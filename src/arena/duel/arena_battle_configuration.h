#pragma once

#include <memory>
#include <string>
#include <vector>

#include "combat/boons/boon_view.h"
#include "domain/records/user_models.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"

class ArenaMapConfiguration;
class Hero;

/// Whom the player chose to fight.
struct OpponentData {
  std::shared_ptr<UserModels> Models;  // a real player's profile or a bot's
  int Slot = 0;                        // in the slot table, which sets the points at stake
};

/// One arena battle, as all its states read and write it.
class ArenaBattleConfiguration : public Object {
 public:
  /// Makes it ready for another battle between the same two, on the same map.
  void Reset();

  bool ShouldReInitPassive = true;  // at the next reset between rounds
  std::shared_ptr<UserModels> Player;
  ::OpponentData OpponentData;
  std::string ArenaMapKey;
  Ref<ArenaMapConfiguration> MapConfiguration;
  int CurrentRound = 1;
  int PlayerRoundWins = 0;
  int OpponentRoundWins = 0;
  bool IsPlayerWinner = false;  // of the last round decided, and in the end of the battle
  // What the result moves on the leaderboard, both without their sign. The player is the attacker.
  int AttackerPoint = 0;
  int DefenderPoint = 0;
  Ref<Hero> PlayerActor;
  Ref<Hero> OpponentActor;
  std::vector<BoonViewItemData> BoonGenerate;  // the boons shown so far, without repeats
};
