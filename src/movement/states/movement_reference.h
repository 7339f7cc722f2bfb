#pragma once

#include "platform/core/ref.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"

class CharacterActor;
class Transform;

/// Whose axes the stick is read in: the world's, another object's, or the body's as it first stood.
ENUM(MovementReferenceMode, World, External, Character)

/// Turns the stick into a direction in the world.
class MovementReferenceParameters {
 public:
  void Initialize(Ref<CharacterActor> body);
  void UpdateData(Vec2 movementInput);
  void UpdateMovementReferenceData();

  MovementReferenceMode movementReferenceMode = MovementReferenceMode::World;
  Ref<Transform> externalReference;
  FIELDS(MovementReferenceParameters, movementReferenceMode, externalReference)

  /// Where the stick points; zero while it is held down.
  Vec3 InputMovementReference{0};
  Vec3 MovementReferenceForward{0};
  Vec3 MovementReferenceRight{0};

 private:
  Ref<CharacterActor> characterActor;
  Vec3 characterInitialForward{0};
  Vec3 characterInitialRight{0};
};
