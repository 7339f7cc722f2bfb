#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/math/vector.h"

class Character;
class Transform;
struct Damage;

/// Calls the handler when the enemy dies, and only for this life: enemies are pooled. It is dropped with its owner.
Subscription WhenKilled(Character& enemy, Object& owner, std::function<void(const Damage&)> handler);

/// One enemy of a wave: which, where and when. The point only says that it is time; its wave does the spawning. The
/// classes that derive from it are Objects, and choose among its ways of firing.
class ISpawnPoint {
 public:
  /// Between the last awaited death and the firing of a point that also has a timer.
  static constexpr float kPauseAfterDeaths = 0.2f;

  virtual ~ISpawnPoint() = default;

  /// Arms the point, when its wave starts.
  virtual Task<> Init() { return {}; }
  /// Passes the patrol on to the enemy, and its death on to `OnDeath`.
  virtual void SetEnemy(Character& enemy);
  /// Ends its waits and lets go of its enemy.
  virtual void OnDestroy();

  int Identity = 0;  // how the rows of a table name it
  int PointId = 0;   // the place's index within its wave
  bool IsActive = true;
  std::string EnemyName;
  Ref<Transform> position;
  bool CanNotPatrol = false;
  bool UseBoundPatrol = false;
  bool HorizontalBoundPatrol = true;
  Vec2 BoundPatrolStart{0};
  Vec2 BoundPatrolEnd{0};
  bool IsTrigged = false;
  Event<const Damage&> OnDeath;
  Event<ISpawnPoint&> OnTrigger;

 protected:
  /// Does nothing if it has fired already.
  void Fire();
  Task<> FireAfter(float seconds);
  /// Fires so long after the enemies of all these points have died.
  void FireAfterDeaths(const std::vector<Ref<ISpawnPoint>>& watched, float seconds);

 private:
  static Task<> FireAfter(Ref<ISpawnPoint> point, float seconds, CancelToken token);

  CancelSource released;
  CancelSource watching;
  std::vector<int> _enemiesTrigger;  // the lives whose ends it has counted
};
