/*
 * Turns the stick into a world direction. UpdateData refreshes the forward and right axes for the
 * chosen mode, then weighs them by the stick. Initialize has to come first, because the body
 * supplies the up axis, the 2D test and the starting axes.
 */
#include "movement/states/movement_reference.h"

#include "movement/body/character_actor.h"
#include "movement/input/character_actions.h"
#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

void MovementReferenceParameters::Initialize(Ref<CharacterActor> body) {
  if (!body) return Log::Info("CharacterActor component is null!");
  characterActor = body;
  // Taken once, so the axes stay put when the body turns later.
  characterInitialForward = body->Forward();
  characterInitialRight = body->Right();
}

void MovementReferenceParameters::UpdateMovementReferenceData() {
  switch (movementReferenceMode) {
    case MovementReferenceMode::World:
      MovementReferenceForward = {0, 0, 1};
      MovementReferenceRight = {1, 0, 0};
      break;
    case MovementReferenceMode::Character:
      MovementReferenceForward = characterInitialForward;
      MovementReferenceRight = characterInitialRight;
      break;
    case MovementReferenceMode::External:
      // Without a reference the axes keep their last values.
      if (!externalReference) {
        return Log::Info("CharacterStateController: the external reference is null! assign a Transform.");
      }
      // Flattening against the body's up keeps a tilted reference from steering into the ground or
      // shortening the axes.
      const auto level = [&](Vec3 axis) { return Math::Normalized(Math::ProjectOnPlane(axis, characterActor->Up())); };
      MovementReferenceForward = level(externalReference->Forward());
      MovementReferenceRight = level(externalReference->Right());
  }
}

void MovementReferenceParameters::UpdateData(Vec2 movementInput) {
  UpdateMovementReferenceData();
  const Vec3 sideways = MovementReferenceRight * movementInput.x;
  if (movementInput.y <= Vector2Action::downThreshold) {
    InputMovementReference = Vec3(0);
  } else if (characterActor->Is2D()) {
    InputMovementReference = sideways;
  } else {
    // A full diagonal (1, 1) of length 1.41 is cut to 1, while a half-pushed stick keeps its
    // smaller length.
    InputMovementReference = Math::ClampLength(sideways + MovementReferenceForward * movementInput.y, 1);
  }
}
