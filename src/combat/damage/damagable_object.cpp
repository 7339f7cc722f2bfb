/*
 * The setters only store what the strike will need, and DealDamage reads it all at once, so they
 * may be chained in any order as long as it comes last.
 */
#include "combat/damage/damagable_object.h"

#include "combat/vitals/agent_vitals.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(DamagableObject)

namespace {

constexpr size_t kMostColliders = 10;

}  // namespace

DamagableObject& DamagableObject::SetDamage(float damage) {
  this->damage = damage;
  return *this;
}

DamagableObject& DamagableObject::SetMaxTarget(int target) {
  maxTarget = target;
  return *this;
}

DamagableObject& DamagableObject::SetLayerTarget(LayerMask target) {
  layerMask = target;
  return *this;
}

DamagableObject& DamagableObject::SetPosition(Vec2 target) {
  GetTransform().SetPosition(Vec3(target, 0));
  return *this;
}

void DamagableObject::DealDamage() {
  int hits = 0;
  for (const auto& collider :
       Physics2D::OverlapCircle(Vec2(GetTransform().Position()), radius, layerMask, kMostColliders)) {
    // A collider without an agent does not count towards `maxTarget`, yet it does take up one of
    // the ten places in the query.
    if (!collider) continue;
    if (const Ref<IAgent> agent = collider->GetComponent<IAgent>()) {
      agent->Vitals()->TakeDamage(Damage(damage, DamageType::Lightning, nullptr, agent, SourceDamageType::Trap));
      ++hits;
    }
    if (hits >= maxTarget) break;
  }
}
