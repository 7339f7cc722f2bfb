/*
 * Lets the hurt state gate the reaction to damage: a hit enters the state through the knock-back,
 * and later hits are dropped until he leaves it.
 */
#include "combat/damage/knuckle_damage_event_processor.h"

#include "combat/actors/character.h"
#include "movement/states/character_state_controller.h"

REGISTER_COMPONENT(KnuckleDamageEventProcessor)

namespace {

constexpr char kHurtState[] = "KnuckleGetHurt";

}  // namespace

void KnuckleDamageEventProcessor::On(const Damage& message) {
  const Ref<CharacterState> hurt = characterStateController->GetState(kHurtState);
  // While he reels only a killing blow gets through.
  if (hurt && characterStateController->CurrentState == hurt && !agent->vitals->IsDead) return;
  CharacterDamageEventProcessor::On(message);
}

void KnuckleDamageEventProcessor::ApplyKnockBack(const Damage& message) {
  // Leaves before the base call as well, so a skipped hurt also means no knock-back.
  if (skipGetHurt) return;
  characterStateController->ForceState(characterStateController->GetState(kHurtState));
  CharacterDamageEventProcessor::ApplyKnockBack(message);
}
