#pragma once

#include "ai/abilities/enemy_action_base.h"
#include "ai/enemies/enemy_2102.h"

// The quake warden's three abilities.

class BoundHelper;
struct Enemy2106Config;

/// On the bus when a summoned enemy has done what it was woken for, or has died at it.
struct OnEnemyCompleteAction {};

/// A spring backwards, onto solid floor inside the room.
class Enemy2106DashAction : public EnemyActionBase {
 public:
  /// Behind the middle of its body.
  Vec3 GetDashPosition(float dashDistance) const;
  bool CanDash(Vec3 dashPosition) const;
  /// It keeps its height. Cancellation ends it quietly.
  Task<> Dash(Vec3 endPosition, float dashSpeed, CancelToken token) const;

 private:
  Ref<BoundHelper> boundsHelper;
  LayerMask wallLayer = 13;  // bits, and not the layer of the walls: a template sets "Wall"
  FIELDS(Enemy2106DashAction, boundsHelper, wallLayer)
};

/// Sends the shock wave along the floor.
class Enemy2106ShootAction : public Enemy2102RangedSkill {
  float ModifyDamage() const override;

  std::shared_ptr<const Enemy2106Config> config;
  FIELDS(Enemy2106ShootAction, config)
};

/// Makes the whole of the floor or ledge that the enemy stands on erupt. It measures that at every landing.
class Enemy2106WideAttack : public EnemyRangedShotBase {
 public:
  void OnEnable() override;
  Task<> Shoot(CancelToken token) override;

  void DetectBounds();
  bool StillInBound(Vec3 verifyPosition) const { return _bounds.Contains(verifyPosition); }
  float GetDamageModified() const;

  // A dash that keeps to the measured ground.
  Vec3 GetDashPosition(float dashDistance) const;
  bool CanDash(Vec3 dashPosition) const;
  Task<> Dash(Vec3 endPosition, float dashSpeed, CancelToken token) const;

 private:
  void HandleEnterNewGround() { DetectBounds(); }
  void FxModify(Transform& fx) const;

  Ref<Transform> babyAgent;  // where the search for the edges starts
  AssetRef wideFx;           // one unit wide
  std::shared_ptr<const Enemy2106Config> config;
  LayerMask wallLayer = 13;
  float rayCastDistance = 1;  // to either side
  FIELDS(Enemy2106WideAttack, babyAgent, wideFx, config, wallLayer, rayCastDistance)

  Bounds _bounds;
};
