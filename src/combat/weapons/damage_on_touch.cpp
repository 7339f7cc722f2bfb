/*
 * Reaches the touch event that physics keeps for the object, and despawns the object on a touch if
 * destroyOnTouch is set.
 */
#include "combat/weapons/damage_on_touch.h"

#include "foundation/pools/pool_manager.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(DamageOnTouch)
REGISTER_COMPONENT(SpearTipDamageOnTouch)

Event<Collider2D&>& DamageOnTouch::OnTriggerEnter() const { return Physics2D::TouchesOf(Owner()).OnTriggerEnter; }

void DamageOnTouch::OnStart() {
  // The flag is read at each touch, so it can still be changed after the start.
  OnTriggerEnter().Subscribe(this, [this] {
    if (destroyOnTouch) PoolManager::Despawn(Owner());
  });
}
