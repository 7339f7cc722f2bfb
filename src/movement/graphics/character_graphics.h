#pragma once

#include "movement/body/character_constants.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CharacterActor;

ENUM(VectorComponent, X, Y, Z)

/// Goes on the visible part of a character, below its body, and adapts that part to the body in each frame.
class CharacterGraphics : public Component {
 public:
  static constexpr int kExecutionOrder = CharacterGraphicsOrder;

  /// Found in its branch.
  Ref<CharacterActor> characterActor;

  void OnCreate() override;

 protected:
  /// Switches this component off if the body is gone.
  bool HasActor();
};

/// Stretches the graphics as the body changes its size.
class CharacterGraphicsScaler : public CharacterGraphics {
 public:
  static constexpr int kExecutionOrder = CharacterGraphicsOrder + 1;

  /// The axis of the graphics that runs from foot to head.
  VectorComponent scaleHeightComponent = VectorComponent::Y;

  void OnStart() override;
  void OnFrame() override;

 private:
  Vec3 initialLocalScale{1};

  FIELDS(CharacterGraphicsScaler, scaleHeightComponent)
};
