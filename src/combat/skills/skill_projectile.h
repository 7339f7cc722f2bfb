#pragma once

#include "combat/vitals/damage.h"
#include "foundation/pools/pool_manager.h"
#include "platform/data/fields.h"

class Character;
class Collider2D;
class Hero;

/// What a skill sends out: a pooled trigger that carries its hero's hit.
class SkillProjectile : public Component {
 public:
  /// Spawns a template of which it is the root.
  template <class Kind>
  static Task<Ref<Kind>> Spawn(AssetRef prefab, Vec3 position, CancelToken token) {
    const Ref<SceneObject> object = co_await PoolManager::Spawn(prefab, {.position = position, .token = token});
    co_return object->GetComponent<Kind>();
  }

  void OnBind() override;
  void OnCreate() override;

 protected:
  /// Only while it is not completed, and its hero is still there.
  virtual void OnTouch(Collider2D& other) = 0;

  /// The character that the collider belongs to, unless that is the hero.
  Ref<Character> VictimOf(const Collider2D& other) const;
  void Hit(Character& victim);
  /// Makes an enemy flinch, and if asked pushes it, unless it is held in place.
  void Stagger(Character& victim, bool push) const;
  void MirrorLikeHero();
  void Arm();
  /// Touches nothing more, fades, and goes back to the pool after so many seconds.
  void Complete(float delay);

  Ref<Collider2D> bulletCollider2D;  // its own, unless set
  float delayComplete = 0.5f;
  FIELDS(SkillProjectile, bulletCollider2D, delayComplete)

  Ref<Hero> _hero;
  Damage _damage;
  bool _isCompleted = true;
};
