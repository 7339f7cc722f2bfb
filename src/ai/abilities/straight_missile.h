#pragma once

#include "ai/abilities/skill_bases.h"

/// An enemy's shot that flies in a straight line at a steady speed. Its options say what ends it; every end gives it
/// back to its pool. Templates start from `enemy_missile`.
class StraightMissile : public EnemyProjectileBase {
 public:
  /// It touches nobody before this.
  void SetSource(const Ref<IAgent>& source);
  /// Puts it at `start` and sends it towards `end`.
  virtual void Initialize(float damageAmount, Vec3 start, Vec3 end, float speed);
  bool Launching() const { return _isLaunch; }
  /// For one that hangs harmless before its flight: whoever is inside it as the hit box comes on is hit.
  void ActiveHitbox(bool isActive);
  /// Back to the pool, with the impact effect.
  virtual void OnComplete();

  void Completed() final { OnComplete(); }
  void HandleOnTouch(Collider2D& other) override;
  /// The hit lands at the target's feet.
  Damage ConfigDamageData(Ref<Character> target) const override;
  void OnPhysicsStep() override;
  void OnDisable() override { _isLaunch = _isInit = false; }

  bool pierces = false;       // it flies on after a hit, and hurts again at each new touch
  bool endsAtWall = false;    // also at floors and ceilings
  float arrivalDistance = 0;  // it ends this near to its end point; at 0 it flies past it
  AssetRef ImpactVFX;         // optional
  FIELDS(StraightMissile, pierces, endsAtWall, arrivalDistance, ImpactVFX)

 protected:
  /// Asked in each step of the flight.
  virtual bool HasArrived() const;
  virtual void Hit(const Ref<Character>& hero);
  virtual bool ShowsImpact() const { return !ImpactVFX.key.empty(); }
  virtual Vec3 ImpactPosition() const;
  Vec2 Position() const;

  Vec2 _direction{0};
  Vec3 _endPos{0};
  float _speed = 0;
  bool _isLaunch = false;
};

/// The hero, if this is his body. An object that is tagged as his and is no character is logged.
Ref<Character> TouchedHero(const Collider2D& collider);

/// A plain weapon hit by an enemy, which lands at its target's feet.
Damage EnemyHitAtFeet(float value, const Ref<IAgent>& source, const Ref<IAgent>& target);
