#pragma once

#include <vector>

#include "combat/skills/active_skill.h"
#include "combat/skills/skill_projectile.h"

class Rigidbody2D;

/// Slides level to a point, and hurts and throws back each character on the way once.
class SkillWave : public SkillProjectile {
 public:
  void Launch(Vec3 launchPoint, Vec3 target);
  void SetBulletData(Ref<Hero> hero, float speed, const Damage& damage);
  void OnComplete() { Complete(delayComplete); }

  void OnBind() override;
  void OnPhysicsStep() override;

 protected:
  virtual bool Strikes(const Collider2D& other) const { return true; }
  virtual void ShowImpact(const Ref<IAgent>& victim) const = 0;

 private:
  void OnTouch(Collider2D& other) override;

  Ref<Rigidbody2D> body;
  Vec3 targetPos{0};
  Vec3 direction{0};
  float _speed = 0;
  std::vector<Ref<Character>> _hitEnemies;
};

/// The wave of water, which strikes only its hero's foes.
class Hero06BulletSkill : public SkillWave {
  bool Strikes(const Collider2D& other) const override;
  void ShowImpact(const Ref<IAgent>& victim) const override;
};

/// The wave of the second form.
class Hero09BulletSkill : public SkillWave {
  void ShowImpact(const Ref<IAgent>& victim) const override;
};

/// A skill that sends waves.
class WaveSkill : public ActiveSkill {
 public:
  AssetRef bulletPrefab;
  float distance = 0;
  float speed = 0;
  FIELDS(WaveSkill, bulletPrefab, distance, speed)

 protected:
  /// At the hero's left edge, whichever way he faces, and at this share of his height.
  static Vec3 LeftEdge(const Hero& hero, float height);
  Task<> SendWave(Ref<Hero> hero, float height, CancelToken cancellation);
};

/// One piercing wave.
class Hero06Skill : public WaveSkill {
 public:
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;
};
