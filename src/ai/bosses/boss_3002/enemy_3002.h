#pragma once

#include "combat/actors/base_enemy.h"
#include "platform/math/rect.h"

class Fall;
class UnitManager;

/// The boss that splits: when it has fallen, two smaller ones rise at its sides, and after them perhaps a healing box.
class Enemy3002 : public BaseEnemy {
 public:
  static constexpr int TotalChild = 2;

  /// Only one that splits does, until the last of its family is dead.
  bool HoldsWave(std::function<void()> release) override;
  /// The position, moved sideways into the room as it was measured when the boss died.
  Vec3 ClaimToBounds(Vec3 position) const;

  void Inject(Scope& scope) override;
  void OnEnable() override;
  void OnStart() override;

 private:
  void HandleOnSplit();
  void MeasureRoom();
  Task<> Split();
  /// Calls `onGone` when that enemy dies, or at once if it fails to appear.
  Task<> SpawnHeir(std::string key, Vec3 position, std::optional<Vec3> facing, void (Enemy3002::*onGone)());
  void HandleOnChildGone();
  void FinishFamily();

  float TimeDelay = 0.2f;  // between the end of its death and the children
  Ref<Transform> positionLeft;
  Ref<Transform> positionRight;
  bool canSpawnEnemy1000 = false;
  bool canSpawnEnemy3003 = false;
  FIELDS(Enemy3002, TimeDelay, positionLeft, positionRight, canSpawnEnemy1000, canSpawnEnemy3003)

  Ref<Fall> fall;
  Ref<UnitManager> unitManager;
  int childKilled = 0;
  std::function<void()> killAllEnemy;
  Bounds _mapBounds;
};
