/*
 * Finds the passive holder once, stands in a shared one when there is none, and deals the blow
 * that ends the actor.
 */
#include "combat/actors/game_actor.h"

#include "combat/passives/passive_source_handler.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/global.h"

void GameActor::Initialize() {
  // The flag is set before the lookup, so a second call does nothing even if no holder was found.
  if (std::exchange(isInitialzed, true)) return;
  passive = GetComponent<IPassiveSourceHandler>();
  HandlerPassive().Initialize(GetCharacterActor());
}

IPassiveSourceHandler& GameActor::HandlerPassive() const {
  return passive ? *passive : Global<NullEquipmentHandlerPassive>();
}

void GameActor::ForceDie() {
  Damage blow(Vitals()->Health, DamageType::Kinetic, nullptr, this, {});
  blow.CanGetHurt = false;
  Vitals()->TakeDamage(blow);
}
