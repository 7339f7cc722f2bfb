/*
 * Gives states what they share: references to the parts of their hero, a copy of the player's
 * actions, and short calls to the body and the controller. OnCreate fills the references, and the
 * other helpers rely on them.
 */
#include "movement/states/character_state.h"

#include "combat/attributes/agent_attributes.h"
#include "movement/body/character_actor.h"
#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"

// typeid sees the object's real class, so a derived state goes by its own name.
std::string CharacterState::ClassName() const { return CharacterStateController::SimpleName(typeid(*this)); }

SceneObject& CharacterState::BodyObject() const {
  // A state with no body above it searches from its own object instead.
  const Ref<CharacterActor> body = GetComponentInParent<CharacterActor>();
  return body ? body->Owner() : Owner();
}

void CharacterState::OnCreate() {
  FindInBody(characterActor);
  FindInBody(stateController);
  FindInBody(characterBrain);
  FindInBody(agentAttributes);
}

void CharacterState::OnStart() { StateNameHash = AnimatorId(ClassName()).hash; }

CharacterActions CharacterState::Actions() const {
  return characterBrain ? characterBrain->characterActions : CharacterActions();
}

bool CharacterState::IsAnimatorValid() const { return characterActor->IsAnimatorValid(); }

void CharacterState::Enqueue(StateRole role) const { stateController->EnqueueTransition(role); }

void CharacterState::Stop() const { characterActor->SetVelocity(Vec3(0)); }

Vec3 CharacterState::HeldDirection() const {
  const Vector2Action movement = Actions().movement;
  return movement.Detected() ? Vec3(movement.Left() ? -1 : 1, 0, 0) : characterActor->Forward();
}
