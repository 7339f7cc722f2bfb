#pragma once

// The missiles of `EnemyShoot`, which keep to the box of their room.

#include "ai/abilities/straight_missile.h"
#include "platform/math/rect.h"

/// Flies on after a hit, which lands in the middle of its target.
class RoomMissile : public StraightMissile {
 public:
  RoomMissile() { pierces = true; }
  Damage ConfigDamageData(Ref<Character> target) const override {
    return EnemyProjectileBase::ConfigDamageData(target);
  }

 protected:
  /// It waits where it is until it is launched.
  void Aim(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed, float totalDamage);

  Bounds _mapBounds;
};

/// A wave along the floor. It ends where the room does.
class EnemyBeam : public RoomMissile {
 public:
  void Initialized(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed,
                   float totalDamage);
  using RoomMissile::Launching;
  void Launching(bool isStartLaunch) { _isLaunch = isStartLaunch; }

  bool despawnHitTarget = true;
  FIELDS(EnemyBeam, despawnHitTarget)

 private:
  bool HasArrived() const override;
};

/// A bullet, which leaves with its shooter's life.
class EnemyBullet : public RoomMissile {
 public:
  void Initialized(const Ref<Character>& source, const Bounds& bounds, Vec2 direction, float damageAmount, float speed);
  virtual void StartLaunch() { _isLaunch = true; }
  virtual void StopLaunch() { _isLaunch = false; }

  bool isDestroyOutBounds = true;
  bool isUsingImpactVFX = false;
  float coolDown = 0;  // unscaled seconds between two hits of a bullet that hears of a touch in every step
  FIELDS(EnemyBullet, isDestroyOutBounds, isUsingImpactVFX, coolDown)

 private:
  bool HasArrived() const override;
  bool ShowsImpact() const override { return isUsingImpactVFX; }
  void Hit(const Ref<Character>& hero) override;

  double lastDealTime = 0;
};

/// A wheel that rolls round the edge of its box, clockwise if it set out to the right, until it is told to leave or its
/// shooter dies.
class EnemyProjectile : public RoomMissile {
 public:
  void Initialized(const Ref<Character>& source, const Bounds& mapBounds, Vec2 direction, float speed,
                   float totalDamage);
  void Launch() { _isLaunch = true; }
  Task<> DespawnAfter(float delayTime);
  void OnPhysicsStep() override;

  float thresholdDistance = 0.5f;  // how near to a corner it turns
  FIELDS(EnemyProjectile, thresholdDistance)

 private:
  void HeadFor(Vec2 direction, Vec2 from);
  Vec2 NextDirection() const;

  bool _isClockWiseDirection = false;
};
