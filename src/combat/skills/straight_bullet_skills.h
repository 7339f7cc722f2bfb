#pragma once

#include "combat/skills/active_skill.h"
#include "combat/skills/skill_projectile.h"

/// A bullet that flies straight, through walls, until it meets a character other than its hero or its range is spent.
class StraightSkillBullet : public SkillProjectile {
 public:
  static constexpr float TOLERANCE = 1;
  static constexpr float MAX_DISTANCE = 50;

  void SetBulletData(Ref<Hero> myHero, float mySpeed, const Damage& myDamage, Vec3 direction);
  void Launch(Vec3 launchPoint);
  virtual void DoDamage(Character& enemy) = 0;
  virtual void OnComplete();

  void OnFrame() override;

 protected:
  bool IsUnshielded(const Character& enemy) const;

 private:
  void OnTouch(Collider2D& other) override;

  AssetRef ImpactVFX;  // where it ends
  FIELDS(StraightSkillBullet, ImpactVFX)

  Vec3 _direction{1, 0, 0};
  float _speed = 0;
  float travelled = 0;
};

/// Hurts whom it meets, shield or not, and sets all around alight.
class Hero2BulletSkill : public StraightSkillBullet {
 public:
  void SetBulletData(Ref<Hero> myHero, float mySpeed, const Damage& myDamage, float explosionRadius);
  void DoDamage(Character& enemy) override;
  void Explode();

 private:
  static constexpr size_t kMostVictims = 10;
  float _explosionRadius = 0;
};

/// Chills.
class Hero3BulletSkill : public StraightSkillBullet {
 public:
  void DoDamage(Character& enemy) override;
  void OnComplete() override;
};

/// Sets off chain lightning.
class Hero4BulletSkill : public StraightSkillBullet {
 public:
  void DoDamage(Character& enemy) override;
  void OnComplete() override;
};

/// A skill that fires `StraightSkillBullet`s.
class StraightBulletSkill : public ActiveSkill {
 public:
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;

  AssetRef bulletPrefab;
  float projectileSpeed = 0;
  FIELDS(StraightBulletSkill, bulletPrefab, projectileSpeed)

 protected:
  virtual Task<> Fire(Ref<Hero> hero, Damage damage, CancelToken token) = 0;
  Task<> FireOne(Ref<Hero> hero, Damage damage, Vec3 from, Vec3 direction, CancelToken token);
  /// A little ahead of the hero's middle.
  static Vec3 Muzzle(const Hero& hero);
};

/// One bolt of fire.
class Hero2Skill : public StraightBulletSkill {
 public:
  float explosionRadius = 0;
  FIELDS(Hero2Skill, explosionRadius)

 private:
  Task<> Fire(Ref<Hero> hero, Damage damage, CancelToken token) override;
};

/// A fan of ice.
class Hero3Skill : public StraightBulletSkill {
 public:
  int bulletCount = 0;
  float bulletAngle = 0;  // degrees between neighbours
  FIELDS(Hero3Skill, bulletCount, bulletAngle)

 private:
  Task<> Fire(Ref<Hero> hero, Damage damage, CancelToken token) override;
};

/// A string of lightning bolts, all from where the first left.
class Hero4Skill : public StraightBulletSkill {
 public:
  int bulletCount = 0;
  int timeOffset = 0;  // milliseconds after each
  FIELDS(Hero4Skill, bulletCount, timeOffset)

 private:
  Task<> Fire(Ref<Hero> hero, Damage damage, CancelToken token) override;
};
