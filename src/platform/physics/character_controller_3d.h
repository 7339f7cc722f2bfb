#pragma once

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// A ball that walks through the 3D world, falls, and slides along what it meets. Nothing pushes it.
class CharacterController3D : public Component {
 public:
  /// One frame's travel at this velocity, whose y is left to gravity.
  void SimpleMove(Vec3 speed);
  /// How fast the last move really was.
  Vec3 Velocity() const { return velocity; }

  float radius = 0.5f;
  FIELDS(CharacterController3D, radius)

 private:
  /// False if something was in the way.
  bool Slide(Vec3 travel);

  Vec3 velocity{0};
  float fallVelocity = 0;
};
