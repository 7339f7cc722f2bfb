#pragma once

#include "combat/skills/active_skill.h"
#include "combat/skills/skill_projectile.h"
#include "platform/physics/layer_mask.h"

class Rigidbody2D;

/// Lobs a bomb that leaves a cloud of poison.
class Hero1Skill : public ActiveSkill {
 public:
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;

  AssetRef bulletPrefab;
  float distance = 0;
  float launchAngle = 0;  // degrees, between 0 and 90
  float explodeRadius = 0;
  float poisonCloudExpireTime = 0;
  float interval = 0;  // between two poisonings of one victim
  FIELDS(Hero1Skill, bulletPrefab, distance, launchAngle, explodeRadius, poisonCloudExpireTime, interval)
};

/// The bomb of `Hero1Skill`. It explodes on an enemy or a wall, and hurts all around but its thrower.
class Hero1BulletSkill : public SkillProjectile {
 public:
  /// An arc at the skill's angle, or a level throw at `speed`.
  NESTED_ENUM(ProjectileMode, VelocityByAngle, AnglesBySpeed)

  virtual void SetDamageData(const Ref<IAgent>& originator, float explodeRadius, const Damage& damage,
                             const Damage& damageWithoutMastery, float poisonCloudExpireTime, float interval);
  void SetBulletData(Ref<Hero> myHero);
  void Launch(Vec3 launchPoint, Vec3 targetPoint, float launchAngle);
  virtual Task<> Explosion(Ref<Collider2D> collider);
  void OnComplete(float delay);
  static void RemovePoison(const Rental& cloud, float delayTime);

  void OnBind() override;
  void OnPhysicsStep() override;

  /// With what it touched, once the damage is done.
  Event<Ref<Collider2D>> OnExplode;

 private:
  static constexpr size_t kMostVictims = 16;

  void OnTouch(Collider2D& other) override;
  Vec3 LaunchVelocity();
  void OnOriginReviced() { RemovePoison(_poisonCloud, 0); }

  Ref<Rigidbody2D> rb;
  LayerMask scanMask;
  float speedFactor = 2;  // the body needs its square as gravity scale to land on the target
  float speed = 30;
  ProjectileMode projectileMode = ProjectileMode::VelocityByAngle;
  AssetRef poisonCloudPrefab;
  FIELDS(Hero1BulletSkill, rb, scanMask, speedFactor, speed, projectileMode, poisonCloudPrefab)

  Vec3 _startPoint{0};
  Vec3 _targetPoint{0};
  Vec3 direction{1, 0, 0};
  float _launchAngle = 0;
  float _explodeRadius = 0;
  Damage _damageWithoutMastery;
  float _poisonCloudExpireTime = 0;
  float _interval = 0;
  bool _startLaunch = false;  // it is still being pushed, and not yet flying freely
  bool outOfReach = false;
  Rental _poisonCloud;
  Subscription revival;
};
