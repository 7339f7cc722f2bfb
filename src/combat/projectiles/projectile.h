#pragma once

#include <functional>

#include "combat/vitals/damage.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;
class Collider2D;
class Rigidbody2D;

/// A pooled bullet. It flies straight on until it hits a character of another team, or a wall.
class Projectile : public Component {
 public:
  /// Arms it. Call it before `Init`.
  void SetSource(const Ref<IAgent>& agent);
  void SetSourceDamage(SourceDamage value) { sourceDamage = value; }
  /// It flies past `end`. Its damage is fixed now, as that multiple of the source's attack. `onComplete` gets the
  /// place where it is spent.
  void Init(Vec3 start, Vec3 end, float speed, float dmgPercent, std::function<void(Vec3)> onComplete = {});

  void OnCreate() override;
  void OnPhysicsStep() override;
  void OnDisable() override { isMoving = _isInit = false; }

 private:
  void HandleOnTouch(Collider2D& other);
  void Complete();

  Ref<Rigidbody2D> body;  // with one, it cannot jump over a thin wall
  Ref<Character> _source;
  float speed = 0;
  bool isMoving = false;
  Vec3 direct{0};
  float damageCal = 0;
  bool _isInit = false;
  std::function<void(Vec3)> complete;
  SourceDamage sourceDamage;
  bool isFirstShot = false;  // it is spent
};
