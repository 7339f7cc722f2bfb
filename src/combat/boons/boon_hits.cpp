/*
 * Holds the steps that boon attacks share: finding targets, building a hit and applying an
 * element's status. The searches return characters whether or not they can be hurt, so a caller
 * that cares asks CanBeHurt itself.
 */
#include "combat/boons/boon_hits.h"

#include <algorithm>

#include "combat/actors/character.h"
#include "combat/status/character_status_applier.h"
#include "combat/vitals/agent_vitals.h"
#include "movement/body/character_actor.h"
#include "platform/physics/physics_2d.h"

Damage BoonHit(const Ref<IAgent>& source, const Ref<IAgent>& target, DamageType element, float percent, int boonId) {
  Damage hit(source->Attributes()->GetAttack(), element, source, target, {SourceDamageType::Boon, boonId});
  // BonusDamage is a fraction, so 150 percent is stored as 1.5.
  hit.BonusDamage = percent / 100;
  return hit;
}

void Afflict(const Ref<IAgent>& source, const Ref<IAgent>& target, DamageType element) {
  const Ref<Character> character = target.As<Character>();
  // A target that is no Character, or has no applier, is left without a status and without an
  // error.
  if (!character || !character->statusApplier) return;
  CharacterStatusApplier& applier = *character->statusApplier;
  if (element == DamageType::Fire) applier.ApplyFireStatusEffect(source, StatusDataIds::FireStatus);
  if (element == DamageType::Cold) applier.ApplyColdStatusEffect(source, StatusDataIds::SlowStatus);
  if (element == DamageType::Poison) {
    // Poison alone is also given the source's attack, read at the moment of the hit.
    applier.ApplyPoisonStatusEffect(source, StatusDataIds::PoisonStatus, source->Attributes()->GetAttack());
  }
}

StatusManager& StatusesOf(const Character& character) { return *character.statusApplier->statusManager; }

bool CanBeHurt(const Character& target) {
  return target.Owner().IsActive() && !target.vitals->IsDead && !target.vitals->takeNoDamage;
}

bool ShieldFaces(const Character& target, const Ref<IAgent>& other) {
  return target.HasShieldBlock() && target.characterActor->IsFacing(*other->MyTransform());
}

std::vector<Ref<Character>> CharactersAround(Vec3 center, float radius, LayerMask layers, size_t limit) {
  std::vector<Ref<Character>> found;
  // The limit counts colliders, before those without a Character are dropped: with a limit of 10
  // and 4 such colliders, at most 6 characters come back.
  for (const Ref<Collider2D>& collider : Physics2D::OverlapCircle(Vec2(center), radius, layers, limit)) {
    if (const Ref<Character> character = collider->GetComponent<Character>()) found.push_back(character);
  }
  return found;
}

Ref<Character> NearestTo(Vec3 point, const std::vector<Ref<Character>>& characters) {
  const auto nearest = std::ranges::min_element(characters, {}, [&](const Ref<Character>& character) {
    // Depth is left out, so only the distance in the plane counts.
    return glm::distance(Vec2(point), Vec2(character->GetTransform().Position()));
  });
  // An empty list gives null, which the caller has to expect.
  return nearest == characters.end() ? nullptr : *nearest;
}
