#pragma once

#include <functional>

#include "combat/vitals/agent.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/transform.h"

class Character;
class Collider2D;

/// Widens a hit box along x, step by step, as a shock wave runs over the ground.
struct ShockWaveCollider {
  bool IsCanScale() const { return ColliderTransform->LocalScale().x < MaxScale; }
  void SetXScale(float xAxis) const;
  void ResetScale() const { SetXScale(MinScale); }
  void Flip(Vec3 direction) const;
  /// The last step may pass `MaxScale`.
  Task<> ScaleProjectile(CancelToken tokenCancel) const;

  Ref<Transform> ColliderTransform;
  float MaxScale = 0;
  float MinScale = 0;
  float DelayScale = 0;   // seconds between steps
  float ScaleFactor = 0;  // added at each
  FIELDS(ShockWaveCollider, ColliderTransform, MaxScale, MinScale, DelayScale, ScaleFactor)
};

/// The hit box of an enemy's swing, charge, shot or blast. It hurts the hero once each time the hero enters it, by its
/// owner's attack unless it is given a damage of its own.
class SpineDamageOnTouch : public Component {
 public:
  SpineDamageOnTouch& SetAgent(Ref<Character> character);
  /// Holds until the owner is next initialised or revived; with `useManual`, for good.
  SpineDamageOnTouch& SetDamage(float damageAmount);
  /// A multiple of the owner's attack. Without an owner nothing changes.
  SpineDamageOnTouch& SetDamage(const std::function<float()>& multiply);
  /// For a box collider only.
  SpineDamageOnTouch& SetColliderSize(Vec2 size);
  SpineDamageOnTouch& SetColliderOffset(Vec2 offset);

  void ActivateHitBox(bool isActivate);
  /// Lets the shock wave grow from its start.
  void ActivateShockWaveHitBox();

  void OnBind() override;
  void OnEnable() override;
  void OnStart() override;

  Ref<Character> agent;       // the character above it, unless it is a projectile
  Ref<Collider2D> collier2D;  // the first on or below its object, unless set
  bool isProjectile = false;  // it is given its owner after it has been spawned
  bool enableHitBoxStart = true;
  bool useImpactFx = false;
  AssetRef impactEffect;
  bool useManual = false;
  bool isShockWaveHitbox = false;
  ShockWaveCollider shockWaveCollider;

  /// Whom it hit last.
  Ref<IAgent> TargetAgent;
  Event<> OnDamageTarget;

 private:
  void TakeOwnersAttack();
  float DamageNow() const;
  void HandleOnTouch(Collider2D& other);

  float _damage = 0;
  bool hurtsByAttack = false;  // as it is at the touch, since it may rise while the owner lives
  CancelSource growth;

  FIELDS(SpineDamageOnTouch, agent, collier2D, isProjectile, enableHitBoxStart, useImpactFx, impactEffect, useManual,
         Named("damage", _damage), isShockWaveHitbox, shockWaveCollider)
};
