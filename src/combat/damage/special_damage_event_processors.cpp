/*
 * Splits the reaction to a hit by whether the shield faces it. Flinch and knock-back ask where the
 * attacker stands, while the text asks where the hit landed, so the two answers can differ for one
 * hit.
 */
#include "combat/damage/special_damage_event_processors.h"

#include "combat/actors/base_enemy.h"
#include "combat/vitals/agent_vitals.h"
#include "config/sound/sound_fx_wrapper.h"
#include "movement/body/character_actor.h"
#include "platform/physics/collider_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(Enemy1005DamageEventProcessor)

bool Enemy1005DamageEventProcessor::ShieldFaces(Vec3 point) const {
  return character->characterActor->IsFacing(shieldCollider->GetTransform().Position(), point);
}

bool Enemy1005DamageEventProcessor::ShieldFacesSource(const Damage& message) const {
  // A hit whose source is not a character counts as unblocked here, so it can still cause a flinch
  // and a knock-back.
  return message.Source.Is<Character>() && ShieldFaces(message.Source->MyTransform()->Position());
}

Task<> Enemy1005DamageEventProcessor::DoGetHurt(Damage message) {
  if (ShieldFacesSource(message) || character->vitals->IsDead) return {};
  return Flinch({}, [this] { OnHurt(true); }, [this] { OnHurt(false); });
}

Task<> Enemy1005DamageEventProcessor::KnockBack(Damage message) {
  return ShieldFacesSource(message) ? Task<>() : EnemyDamageEventProcessor::KnockBack(message);
}

void Enemy1005DamageEventProcessor::ShowTextDamage(const Damage& message) {
  // Status damage shows its number even when the shield faces the impact.
  if (message.SourceDamage.sourceType == SourceDamageType::StatusEffect || !ShieldFaces(message.ImpactPosition)) {
    return EnemyDamageEventProcessor::ShowTextDamage(message);
  }
  SpawnTextBlock();
  SoundFXWrapper::PlaySFX1005_Block();
}
