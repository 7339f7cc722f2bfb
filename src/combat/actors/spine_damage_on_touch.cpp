/*
 * Hurts the player on contact with a hit box, and can widen that box as a shock wave. `OnBind`
 * finds the owner and the collider, `OnEnable` listens to the owner and sets the box's starting
 * state, and `OnStart` hooks up the touch. `hurtsByAttack` decides where the damage comes from:
 * the owner's events turn it on, a damage set by hand turns it off, and `DamageNow` reads it at
 * the touch.
 */
#include "combat/actors/spine_damage_on_touch.h"

#include "combat/actors/character.h"
#include "foundation/helpers/tags.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(SpineDamageOnTouch)

namespace {

// The wave comes by value, so the steps run on the coroutine's own copy. From 1 by 0.5 with a
// maximum of 2.2, the scale goes 1.5, 2, 2.5 and stops.
Task<> Grow(ShockWaveCollider wave, CancelToken token) {
  for (float x = wave.ColliderTransform->LocalScale().x; wave.IsCanScale();) {
    if (co_await Delay(wave.DelayScale, token).WasCancelled()) co_return;
    x += wave.ScaleFactor;
    wave.SetXScale(x);
  }
}

}  // namespace

void ShockWaveCollider::SetXScale(float xAxis) const {
  ColliderTransform->SetLocalScale({xAxis, ColliderTransform->LocalScale().y, 1});
}

void ShockWaveCollider::Flip(Vec3 direction) const {
  if (!ColliderTransform) return;
  ColliderTransform->SetEulerAngles({0, direction.x < 0 ? 180 : 0, 0});
  SetXScale(direction.x * MinScale);
}

Task<> ShockWaveCollider::ScaleProjectile(CancelToken tokenCancel) const {
  // The transform's own token ends the growth with it, since each step reads and writes its scale.
  return Grow(*this, tokenCancel | ColliderTransform->DestroyToken());
}

void SpineDamageOnTouch::OnBind() {
  if (!agent && !isProjectile) agent = GetComponentInParent<Character>();
  // Inactive children count too, so a hit box whose object starts switched off is still found.
  if (!collier2D) collier2D = GetComponentInChildren<Collider2D>(Inactive::Include);
}

void SpineDamageOnTouch::OnEnable() {
  if (agent) {
    // An owner that `SetAgent` gives after this point is not listened to until the next enabling.
    for (Event<>* event :
         {&agent->attributes->OnInitialized, &agent->vitals->OnInitialized, &agent->vitals->OnRevived}) {
      event->Subscribe(this, &SpineDamageOnTouch::TakeOwnersAttack).Until(DisableToken());
    }
  }
  ActivateHitBox(enableHitBoxStart);
  if (isShockWaveHitbox) ActivateShockWaveHitBox();
}

void SpineDamageOnTouch::OnStart() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &SpineDamageOnTouch::HandleOnTouch);
}

void SpineDamageOnTouch::TakeOwnersAttack() {
  if (!useManual) hurtsByAttack = true;
}

float SpineDamageOnTouch::DamageNow() const {
  // A negative attack counts as 0. The flag is set by an owner's event, and `HandleOnTouch` stops
  // without an agent before it asks for the damage.
  return hurtsByAttack ? std::max(agent->attributes->GetAttack(), 0.0f) : _damage;
}

SpineDamageOnTouch& SpineDamageOnTouch::SetAgent(Ref<Character> character) {
  agent = std::move(character);
  return *this;
}

SpineDamageOnTouch& SpineDamageOnTouch::SetDamage(float damageAmount) {
  _damage = std::max(damageAmount, 0.0f);
  hurtsByAttack = false;
  return *this;
}

SpineDamageOnTouch& SpineDamageOnTouch::SetDamage(const std::function<float()>& multiply) {
  if (!agent || !agent->attributes) return *this;
  // A snapshot: with an attack of 50 and a multiplier of 1.5 it stays 75, even if the attack rises
  // before the touch.
  _damage = multiply() * agent->attributes->GetAttack();
  hurtsByAttack = false;
  return *this;
}

SpineDamageOnTouch& SpineDamageOnTouch::SetColliderSize(Vec2 size) {
  if (const auto box = collier2D.As<BoxCollider2D>()) box->size = size;
  return *this;
}

SpineDamageOnTouch& SpineDamageOnTouch::SetColliderOffset(Vec2 offset) {
  if (collier2D) collier2D->offset = offset;
  return *this;
}

void SpineDamageOnTouch::ActivateHitBox(bool isActivate) {
  if (collier2D) collier2D->SetEnabled(isActivate);
}

void SpineDamageOnTouch::ActivateShockWaveHitBox() {
  if (!shockWaveCollider.ColliderTransform) return;
  // The growth starts from the current scale, so the reset has to come first.
  shockWaveCollider.ResetScale();
  shockWaveCollider.ScaleProjectile(growth.Renew() | DisableToken()).Forget();
}

void SpineDamageOnTouch::HandleOnTouch(Collider2D& other) {
  if (other.Owner().tag != Tags::Player) return;
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  if (!target) return Debug::LogWarning("TargetAgent is null !");
  if (!agent) return;

  // Stored before the blow and the event, so that listeners can read who was touched.
  TargetAgent = target;
  target->Vitals()->TakeDamage(Damage(DamageNow(), Vec3(0), other.GetTransform().Position(), DamageType::Kinetic, agent,
                                      target, SourceDamageType::Weapon));
  // Raised whether or not the hit took any health, as the result of the blow is not looked at.
  OnDamageTarget();
  if (useImpactFx && target) PoolManager::Spawn(impactEffect, {.position = target->MidPosition()}).Forget();
}
