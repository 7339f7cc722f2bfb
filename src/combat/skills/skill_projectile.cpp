/*
 * Gives pooled projectiles their shared life: Arm opens it, Complete closes it, and touches are
 * passed on to OnTouch only in between. A derived kind sets `_hero` and `_damage` before arming,
 * then uses VictimOf, Hit and Stagger to deal with what it meets.
 */
#include "combat/skills/skill_projectile.h"

#include "combat/actors/enemy_1005.h"
#include "combat/actors/hero.h"
#include "combat/damage/enemy_damage_event_processor.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/draw/particle_system.h"
#include "platform/physics/physics_2d.h"

void SkillProjectile::OnBind() {
  if (!bulletCollider2D) bulletCollider2D = GetComponent<Collider2D>();
}

void SkillProjectile::OnCreate() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, [this](Collider2D& other) {
    if (!_isCompleted && _hero) OnTouch(other);
  });
}

Ref<Character> SkillProjectile::VictimOf(const Collider2D& other) const {
  const Ref<Character> character = other.GetComponent<Character>();
  return character == _hero ? nullptr : character;
}

void SkillProjectile::Hit(Character& victim) {
  _damage.Target = victim;
  victim.vitals->TakeDamage(_damage);
}

void SkillProjectile::Stagger(Character& victim, bool push) const {
  const Ref<BaseEnemy> enemy = Ref(&victim).As<BaseEnemy>();
  if (!enemy || !enemy->damageEventProcessor) return;
  const bool isShieldTurnedAway =
      enemy.Is<Enemy1005>() && enemy->CanTakeDamageWithShield(_hero->GetTransform().Position());
  // An enemy under kinematic control is left alone, except an Enemy1005 whose shield does not
  // cover the hero's side.
  if (enemy->characterActor->IsKinematic() && !isShieldTurnedAway) return;
  if (push) enemy->damageEventProcessor->KnockBack(_damage).Forget();
  enemy->damageEventProcessor->DoGetHurt(_damage).Forget();
}

void SkillProjectile::MirrorLikeHero() { GetTransform().SetLocalScale({_hero->characterActor->FacingSign(), 1, 1}); }

void SkillProjectile::Arm() {
  _isCompleted = false;
  bulletCollider2D->SetEnabled(true);
}

void SkillProjectile::Complete(float delay) {
  // The flag goes up before the collider is switched off, so a touch still reported afterwards is
  // dropped by the check in OnCreate.
  _isCompleted = true;
  bulletCollider2D->SetEnabled(false);
  if (const auto look = GetComponent<ParticleSystem>()) look->Stop();
  CallAfter(delay, RentalToken(), [this] { PoolManager::Despawn(Owner()); });
}
