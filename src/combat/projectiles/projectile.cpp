/*
 * Moves a shot in a straight line and spends it on its first valid touch. Each flight needs
 * `SetSource` and then `Init`, because disabling disarms it and `Init` reads the source's attack.
 * The touch handler is subscribed once, on creation, so the flags tell it whether a touch counts.
 */
#include "combat/projectiles/projectile.h"

#include "combat/actors/character.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/clock.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(Projectile)

void Projectile::OnCreate() {
  body = GetComponent<Rigidbody2D>();
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &Projectile::HandleOnTouch);
}

void Projectile::SetSource(const Ref<IAgent>& agent) {
  _source = agent.As<Character>();
  _isInit = true;
}

void Projectile::Init(Vec3 start, Vec3 end, float newSpeed, float dmgPercent, std::function<void(Vec3)> onComplete) {
  speed = newSpeed;
  isMoving = true;
  direct = Math::Normalized(end - start);
  GetTransform().SetPosition(start);
  GetTransform().SetRotation(RotationZ(Math::AngleOf(direct)));
  damageCal = _source->attributes->GetAttack() * dmgPercent;
  complete = std::move(onComplete);
  isFirstShot = false;
}

void Projectile::OnPhysicsStep() {
  if (!isMoving) return;
  if (body) {
    body->velocity = Vec2(direct) * speed;
  } else {
    GetTransform().Translate(direct * speed * Clock::PhysicsStep());
  }
}

void Projectile::HandleOnTouch(Collider2D& other) {
  if (isFirstShot || !_isInit) return;
  const Ref<Character> target = other.GetComponent<Character>();
  if (!target) {
    if (other.Layer() == Layers::Wall) Complete();
    return;
  }
  // With its source gone it does no damage, but still ends on a character.
  if (!_source) return Complete();
  // The dead and the source's own team are passed through.
  if (target->vitals->IsDead || target->vitals->TeamId() == _source->vitals->TeamId()) return;
  target->vitals->TakeDamage(
      Damage(damageCal, Vec3(0), other.GetTransform().Position(), DamageType::Kinetic, _source, target, sourceDamage));
  Complete();
}

void Projectile::Complete() {
  // Set first, so that another touch during the callback or the despawn is ignored.
  isFirstShot = true;
  if (complete) complete(GetTransform().Position());
  isMoving = false;
  PoolManager::Despawn(Owner());
}
