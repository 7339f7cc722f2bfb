/*
 * Looks up a body's state controller and its two attack states, then answers queries about the
 * running attack from the controller's current state. FindIn must have found a controller before
 * any query, because they use it without a check.
 */
#include "combat/weapons/hero_attack_states.h"

#include "movement/body/character_actor.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"

void HeroAttackStates::FindIn(const CharacterActor& body) {
  stateController = body.GetComponentInChildren<CharacterStateController>(Inactive::Include);
  groundAttack = body.GetComponentInChildren<GroundAttack>(Inactive::Include);
  airAttack = body.GetComponentInChildren<AirAttack>(Inactive::Include);
}

Ref<Attack> HeroAttackStates::Current() const { return stateController->CurrentState.As<Attack>(); }

bool HeroAttackStates::IsGround() const { return stateController->IsIn(StateRole::GroundAttack); }

int HeroAttackStates::CurrentIndex() const {
  const Ref<Attack> attack = Current();
  return attack ? attack->CurrentAttack().attackIndex : 0;
}
