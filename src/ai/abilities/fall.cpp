/*
 * Applies gravity to the body in each physics step, unless the switch is off or the body is
 * kinematic.
 */
#include "ai/abilities/fall.h"

#include "movement/body/character_actor.h"

REGISTER_COMPONENT(Fall)

void Fall::OnBind() {
  if (!characterActor) characterActor = GetComponentInParent<CharacterActor>();
}

void Fall::OnPhysicsStep() {
  if (EnableGravity && !characterActor->IsKinematic()) ProcessGravity(characterActor->FixedDeltaTime());
}

void Fall::ProcessGravity(float dt) { characterActor->ApplyGravity(gravity, dt); }
