/*
 * Supplies the shared parts of enemy attacks: building a hit, finding the owner's components, and
 * turning touches into calls. A melee skill shows its detection zone and waits for a unit to be
 * reported. Projectiles and touch damage instead subscribe to the trigger events of an object and
 * leave the reaction to a virtual method. References set in the data are kept; OnBind fills in
 * just the empty ones, before the later steps use them.
 */
#include "ai/abilities/skill_bases.h"

#include "ai/abilities/character_detection_zone.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/helpers/tags.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(BaseSkill)
REGISTER_COMPONENT(EnemyMeleeSkill)
REGISTER_COMPONENT(BaseEnemyDamageOnTouch)

using ComponentUtilities::GetComponentInBranch;

Damage EnemyHit(float value, const Ref<IAgent>& source, const Ref<IAgent>& target, Vec3 pushVelocity) {
  return {value, pushVelocity, target->MidPosition(), DamageType::Kinetic, source, target, SourceDamageType::Weapon};
}

Ref<Character> HeroOf(const Collider2D& collider) {
  return collider.Owner().tag == Tags::Player ? collider.GetComponent<Character>() : nullptr;
}

void BaseSkill::OnBind() {
  if (!character) character = GetComponentInBranch<Character>(*this);
}

void EnemyMeleeSkill::OnEnable() {
  // The zone is told whom to look for and then hidden, so the skill starts each life switched off
  // until DoSkill.
  characterDetectionZone->DetectUnit(Tags::Player);
  ShowZone(false);
}

void EnemyMeleeSkill::OnStart() {
  characterDetectionZone->OnUnitInRange.Subscribe(this, &EnemyMeleeSkill::OnUnitInRange);
}

void EnemyMeleeSkill::ShowZone(bool active) const {
  if (characterDetectionZone) characterDetectionZone->Owner().SetActive(active);
}

void EnemyMeleeSkill::OnUnitInRange(Ref<Character> target) {
  // If either side is dead, the zone stays as it is and no hit is spent.
  if (target->vitals->IsDead || character->vitals->IsDead) return;
  Damage hit = EnemyHit(character->attributes->GetAttack(), character, target);
  hit.ImpactPosition = target->GetTransform().Position();
  target->vitals->TakeDamage(hit);
  // Hiding the zone limits one DoSkill to one hit. It is done here as well as in EndSkill, which a
  // derived skill may override.
  ShowZone(false);
  if (onHitBox) onHitBox();
  EndSkill();
}

void EnemyRangedShotBase::OnBind() {
  if (!characterActor) characterActor = GetComponentInParent<CharacterActor>();
  if (!agent) agent = GetComponentInParent<Character>();
}

void EnemyProjectileBase::OnBind() {
  if (!rb2D) rb2D = GetComponent<Rigidbody2D>();
}

void EnemyProjectileBase::OnStart() {
  // The subscription is made once and outlasts the returns to the pool, so a derived shot has to
  // reset its own state for each flight.
  TouchEvents<Collider2D>& touches = Physics2D::TouchesOf(Owner());
  (collisionType == CollisionType::Stay ? touches.OnTriggerStay : touches.OnTriggerEnter)
      .Subscribe(this, &EnemyProjectileBase::HandleOnTouch);
}

Damage EnemyProjectileBase::ConfigDamageData(Ref<Character> target) const {
  return EnemyHit(_totalDamage, _source, target);
}

void EnemyProjectileBase::DespawnProjectile() {
  if (IsAlive()) PoolManager::Despawn(Ref(&Owner()));
}

void BaseEnemyDamageOnTouch::OnBind() {
  if (!characterActor) characterActor = GetComponentInParent<CharacterActor>();
  if (!agent) agent = GetComponentInParent<Character>();
  if (damageOnTouch || !characterActor) return;
  for (const Ref<Collider2D>& collider : characterActor->GetComponentsInChildren<Collider2D>(Inactive::Include)) {
    // The test of damageOnTouch inside the loop keeps the first match; later triggers on the layer
    // do not replace it.
    if (!damageOnTouch && collider->isTrigger && collider->Owner().Layer() == Layers::Damage) damageOnTouch = collider;
  }
}

void BaseEnemyDamageOnTouch::OnCreate() {
  // Listens on the hit box's object, which may be a child, and so needs the reference that OnBind
  // has chosen.
  Physics2D::TouchesOf(damageOnTouch->Owner()).OnTriggerEnter.Subscribe(this, &BaseEnemyDamageOnTouch::HandleOnTouch);
}

void BaseEnemyDamageOnTouch::HandleOnTouch(Collider2D& other) {
  if (other.Owner().tag == Tags::Player) HandleOnTouchPlayer(other.GetComponent<IAgent>());
}
