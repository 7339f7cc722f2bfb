#pragma once

#include "ai/abilities/skill_bases.h"
#include "platform/physics/layer_mask.h"

class StraightMissile;
class Transform;

/// Fires a `StraightMissile` from a muzzle at a point.
class MissileShooter : public EnemyRangedShotBase {
 public:
  AssetRef bulletPrefab;
  Ref<Transform> startPosition;  // the muzzle
  float shootSpeed = 5;
  float distance = 500;
  LayerMask wallMask;  // what cuts the line of the shot short
  FIELDS(MissileShooter, bulletPrefab, startPosition, shootSpeed, distance, wallMask)

 protected:
  Vec3 Muzzle() const;
  Vec3 AimAt(Vec3 target) const;
  /// For a picture that faces left.
  Vec3 ScaleFacing(Vec3 target) const;
  /// It hurts by this multiple of the enemy's attack.
  void Launch(StraightMissile& missile, Vec3 aim, float attackFactor = 1) const;
};

/// By the angle between the way the actor faces and the aim; clockwise for an aim to the left.
Quat TiltOfShot(const CharacterActor& actor, Vec3 aim);
