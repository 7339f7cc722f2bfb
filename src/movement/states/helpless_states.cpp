/*
 * Keeps the hero from acting for a set time after a blow or a push, and for as long as he is dead.
 * Entering a stagger clears its timer and stops him; updates advance it, defer his input and let
 * him fall by Jump's gravity, while Death falls by its own.
 */
#include "movement/states/helpless_states.h"

#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/jump.h"

REGISTER_COMPONENT(GetHurtState)
REGISTER_COMPONENT(ExternalForceState)
REGISTER_COMPONENT(Death)

void StaggerState::OnBind() { FindInBody(jumpState); }

void StaggerState::EnterBehaviour(float dt, CharacterState& fromState) {
  CharacterState::EnterBehaviour(dt, fromState);
  timer = 0;
  Stop();
}

void StaggerState::UpdateBehaviour(float dt) {
  timer += dt;
  characterBrain->characterActions.Defer();
  if (!characterActor->IsGrounded()) jumpState->ProcessGravity(dt);
}

void GetHurtState::CheckExitTransition() {
  if (timer < getHurtTime) return;
  const CharacterActions actions = Actions();
  const StateRole attack = characterActor->IsGrounded() ? StateRole::GroundAttack : StateRole::AirAttack;
  // An attack pressed together with a dash or a jump is not forced; he goes to Movement instead.
  const bool strikes = actions.attack.Started && !actions.dash.Started && !actions.jump.Started;
  stateController->ForceState(strikes ? attack : StateRole::Movement);
}

void ExternalForceState::CheckExitTransition() {
  if (timer >= time) Enqueue(StateRole::Movement);
}

void Death::EnterBehaviour(float dt, CharacterState& fromState) {
  CharacterState::EnterBehaviour(dt, fromState);
  Stop();
}

void Death::ProcessGravity(float dt) {
  if (characterActor) characterActor->ApplyGravity(gravity, dt);
}
