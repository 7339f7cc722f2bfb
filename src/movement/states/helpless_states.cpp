#include "movement/states/helpless_states.h"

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
  if (!characterActor->IsGrounded()) jumpState->ProcessGravity(dt);
}

void GetHurtState::CheckExitTransition() {
  if (timer < getHurtTime) return;
  const StateRole attack = characterActor->IsGrounded() ? StateRole::GroundAttack : StateRole::AirAttack;
  stateController->ForceState(Actions().attack.Started ? attack : StateRole::Movement);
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
