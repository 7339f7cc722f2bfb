#pragma once

#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/transform.h"

class Character;
class CharacterActor;

/// An enemy's level shot: a laser that shows its line, and then a `Projectile`. Its caller minds the cooldown.
class Shooter : public Component {
 public:
  /// The first shot need not wait for the cooldown.
  void Initialize() { lastAttackTime = -attackCooldown; }
  bool IsAiming() const { return isAiming; }

  /// Shows the laser for `aimTime`, and then holds as long again.
  Task<> StartAim(Vec3 target, CancelToken token);
  /// The laser alone. It points the way that the owner faces.
  Task<> ArmAtTarget(Vec3 target, CancelToken token);
  /// Fires to the side on which the target lies.
  Task<> Shoot(Vec3 target, CancelToken token);
  void ForceStop();

  void OnBind() override;
  void OnEnable() override;
  void OnDisable() override { HideLaser(); }

  float attackCooldown = 2;
  float shootSpeed = 5;
  float aimTime = 1.5f;
  AssetRef bulletPrefab;
  Ref<Transform> startPosition;
  float distance = 0;
  LayerMask wallMask;
  Ref<CharacterActor> characterActor;
  Ref<Character> Agent;
  FIELDS(Shooter, attackCooldown, shootSpeed, aimTime, bulletPrefab, startPosition, distance, wallMask, characterActor,
         Agent)

  double lastAttackTime = -1;

 private:
  void HideLaser();

  bool isAiming = false;
  Rental laser;
};
