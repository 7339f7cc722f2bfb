#pragma once

#include <map>
#include <unordered_set>
#include <vector>

#include "bots/autoplay/footholds.h"
#include "platform/core/ref.h"
#include "platform/input/control.h"
#include "platform/math/random.h"

class BaseEnemy;
class CharacterActor;
class Component;
class Effect;
class MapManager;
class SceneObject;
class UnitManager;

/// Plays a battle as a fair beginner would: it looks at the room, and answers with keys only.
class HeroPilot {
 public:
  explicit HeroPilot(uint64_t seed) : whim(seed) {}

  /// The keys to hold in this frame. None while there is no hero or no room.
  std::vector<Control> Decide();

 private:
  void EnterRoom(SceneObject& newRoom);
  Ref<BaseEnemy> ChooseEnemy(const std::vector<Ref<BaseEnemy>>& enemies) const;
  void Fight(const BaseEnemy& enemy);
  /// A shield only guards the front, so he vaults its bearer, or comes up behind one on a ledge. False where there is
  /// nothing of this to do.
  bool PassShield(const BaseEnemy& bearer, float reach);
  void Dodge();
  /// Visits the room's figures, then its exit; before that opens, it goes looking for whoever lies in wait.
  void Explore();
  void Leave(Vec2 exit);
  void GoTo(Vec2 goal, float closeEnough);
  /// Jumps over the block or trap that is in the way.
  void ClearObstacles(float goalX);
  /// Comes before all else while the hero is in or above one.
  void LeaveTraps();
  void BreakDeadlock();

  /// False, and no dash, if it would end in a trap.
  bool Dash();
  void Jump();
  /// Presses the key unless it did so within the last `interval` seconds.
  void Tap(Control key, float interval);

  RandomGenerator whim;
  Ref<UnitManager> units;
  Ref<MapManager> maps;
  Ref<CharacterActor> body;
  Ref<SceneObject> room;
  Footholds footholds;
  const Foothold* standingOn = nullptr;
  std::unordered_set<Ref<Component>> visited;
  Ref<Effect> warning;
  double lookedAroundAt = 0;
  float patrolDirection = 1;
  double exitSeenAt = -1;
  bool isHeedless = false;  // of traps

  Vec2 here{0};
  float heading = 0;
  std::vector<Control> keys;
  std::map<Control, double> lastTaps;
  double jumpStart = -1;

  float enemiesHealth = 0;  // the least so far
  size_t enemiesSeen = 0;
  double hurtAt = 0;  // when it last hurt anybody, or had nobody to hurt
  Vec2 lingeringAt{0};
  double lingeringSince = 0;
  double wanderUntil = 0;
  float wanderDirection = 0;
};
