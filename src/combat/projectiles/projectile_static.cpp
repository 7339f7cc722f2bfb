/*
 * Deals one stored damage on each entry until its time runs out. A hit does not use it up, so
 * whoever leaves and comes back is hurt again.
 */
#include "combat/projectiles/projectile_static.h"

#include "combat/actors/character.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(ProjectileStatic)

void ProjectileStatic::OnCreate() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &ProjectileStatic::HandleOnTouch);
}

void ProjectileStatic::Init(float durationLife, Damage damage, OnDamage onDamage) {
  _damage = std::move(damage);
  _onDamage = std::move(onDamage);
  // Bound to the disable token, so that an early disable does not leave a timer to end the next
  // use.
  CallAfter(durationLife, DisableToken(), [this] { OnComplete(); });
  isInit = true;
}

void ProjectileStatic::OnComplete() {
  isInit = false;
  PoolManager::Despawn(Owner());
}

void ProjectileStatic::HandleOnTouch(Collider2D& other) {
  const Ref<Character> target = other.GetComponent<Character>();
  if (!isInit || !target || target == _damage.Source.As<Character>()) return;
  _damage.Target = target;
  const CalculatedDamage result = target->vitals->TakeDamage(_damage);
  if (_onDamage) _onDamage(_damage, result);
}
