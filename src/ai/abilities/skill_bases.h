#pragma once

// The shapes that the parts of an enemy's kit take. Its actions find and drive them.

#include <functional>

#include "combat/vitals/damage.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;
class CharacterActor;
class CharacterDetectionZone;
class Collider2D;
class Rigidbody2D;

/// A plain weapon hit by an enemy, which lands in the middle of its target.
Damage EnemyHit(float value, const Ref<IAgent>& source, const Ref<IAgent>& target, Vec3 pushVelocity = Vec3(0));
/// The hero, if this is his body.
Ref<Character> HeroOf(const Collider2D& collider);

/// Something that an action switches on and off. The enemy lists these as its `skills`.
class BaseSkill : public Component {
 public:
  void OnBind() override;
  virtual void DoSkill() {}
  virtual void EndSkill() {}
  virtual void OnTriggerEvent() {}

  Ref<Character> character;
  FIELDS(BaseSkill, character)
};

/// From `DoSkill` on, it hits the first hero to enter its zone, once.
class EnemyMeleeSkill : public BaseSkill {
 public:
  void OnEnable() override;
  void OnStart() override;
  void DoSkill() override { ShowZone(true); }
  void EndSkill() override { ShowZone(false); }
  virtual void OnUnitInRange(Ref<Character> target);

  Ref<CharacterDetectionZone> characterDetectionZone;  // on an object of its own
  FIELDS(EnemyMeleeSkill, characterDetectionZone)

  std::function<void()> onHitBox;

 private:
  void ShowZone(bool active) const;
};

/// An enemy's shot, aimed or not.
class EnemyRangedShotBase : public Component {
 public:
  void OnBind() override;
  virtual Task<> Shoot(Vec3 target, CancelToken token) { return {}; }
  virtual Task<> Shoot(CancelToken token) { return {}; }

  Ref<CharacterActor> characterActor;
  Ref<Character> agent;
  FIELDS(EnemyRangedShotBase, characterActor, agent)
};

/// A pooled shot that hurts on touch. Whoever fires it sets its source and its damage after each spawn.
class EnemyProjectileBase : public Component {
 public:
  /// Whether it hears of a touch once, or in every step.
  NESTED_ENUM(CollisionType, Enter, Stay)

  void OnBind() override;
  void OnStart() override;
  virtual void HandleOnTouch(Collider2D& other) = 0;
  virtual Damage ConfigDamageData(Ref<Character> target) const;
  virtual void Completed() { DespawnProjectile(); }
  virtual void DespawnProjectile();

  Ref<Rigidbody2D> rb2D;
  CollisionType collisionType = CollisionType::Enter;
  FIELDS(EnemyProjectileBase, rb2D, collisionType)

 protected:
  Ref<Character> _source;
  float _totalDamage = 0;
  bool _isInit = false;
};

/// Reacts when the hero enters one of the enemy's hit boxes.
class BaseEnemyDamageOnTouch : public Component {
 public:
  void OnBind() override;
  void OnCreate() override;
  virtual void HandleOnTouch(Collider2D& other);
  virtual void HandleOnTouchPlayer(Ref<IAgent> player) {}

  Ref<CharacterActor> characterActor;
  Ref<Character> agent;
  Ref<Component> damageOnTouch;  // anything on the hit box's object; the first trigger on `Damage` unless set
  FIELDS(BaseEnemyDamageOnTouch, characterActor, agent, damageOnTouch)
};
