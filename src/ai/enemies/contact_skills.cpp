/*
 * Two contact attacks: the first adds a sideways shove to the base class's handling of a hero in
 * range, and the second damages everyone whom its detection zone lists when the clip event comes.
 */
#include "ai/enemies/contact_skills.h"

#include "ai/abilities/character_detection_zone.h"
#include "ai/abilities/straight_missile.h"
#include "combat/actors/character.h"
#include "foundation/helpers/tags.h"
#include "movement/body/character_actor.h"

REGISTER_COMPONENT(Enemy1201Skill0)
REGISTER_COMPONENT(Enemy1401Skill0)

void Enemy1201Skill0::OnUnitInRange(Ref<Character> target) {
  EnemyMeleeSkill::OnUnitInRange(target);
  // At equal x the shove goes left.
  const float side = target->GetTransform().Position().x > GetTransform().Position().x ? 1 : -1;
  target->characterActor->GetRigidbodyComponent().AddForce(Vec3(side * knockBackForce, 0, 0));
}

void Enemy1401Skill0::OnEnable() {
  // Whoever stood in it as the last life ended is announced again if he is still there.
  characterDetectionZone->Targets.clear();
  characterDetectionZone->DetectUnit(Tags::Player);
}

void Enemy1401Skill0::OnTriggerEvent() {
  // It walks a copy, so a change to Targets during a hit cannot invalidate the loop.
  for (const Ref<Character>& target : std::vector(characterDetectionZone->Targets)) {
    if (target) target->vitals->TakeDamage(EnemyHitAtFeet(character->attributes->GetAttack(), character, target));
  }
}
