/*
 * Gathers the wielder's hit boxes and answers their trigger events with damage to agents tagged as
 * the player. OnBind must run before OnCreate, which subscribes only to the boxes known by then.
 * Subclasses replace HandleOnTouch to choose other targets.
 */
#include "combat/weapons/melee_weapon.h"

#include "combat/actors/character.h"
#include "combat/weapons/damage_on_touch.h"
#include "foundation/helpers/tags.h"
#include "movement/body/character_actor.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(MeleeWeapon)

void MeleeWeapon::OnBind() {
  // References that are already set are kept; only empty ones are searched for.
  if (!characterActor) characterActor = GetComponentInParent<CharacterActor>();
  if (!agent) agent = GetComponentInParent<Character>();
  if (damageOnTouch.empty() && characterActor) {
    damageOnTouch = characterActor->GetComponentsInChildren<DamageOnTouch>(Inactive::Include);
  }
}

void MeleeWeapon::OnCreate() {
  for (const Ref<DamageOnTouch>& hitBox : damageOnTouch) {
    hitBox->OnTriggerEnter().Subscribe(this, &MeleeWeapon::HandleOnTouch);
  }
}

void MeleeWeapon::HandleOnTouch(Collider2D& other) {
  const Ref<IAgent> target = other.GetComponent<IAgent>();
  if (!target || other.Owner().tag != Tags::Player) return;
  Damage damage(agent->attributes->GetAttack(), Vec3(0), other.GetTransform().Position(), DamageType::Kinetic, agent,
                target, SourceDamageType::Weapon);
  // Listeners may alter the damage, so this precedes TakeDamage.
  OnBeforeHit(damage, 0);
  target->Vitals()->TakeDamage(damage);
  agent->OnDealDamageSuccess(damage);
}
