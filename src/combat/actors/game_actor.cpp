#include "combat/actors/game_actor.h"

#include "combat/vitals/agent_vitals.h"
#include "platform/core/global.h"

void GameActor::Initialize() { isInitialzed = true; }

void GameActor::ForceDie() {
  Damage blow(Vitals()->Health, DamageType::Kinetic, nullptr, this, {});
  blow.CanGetHurt = false;
  Vitals()->TakeDamage(blow);
}
