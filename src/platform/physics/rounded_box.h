#pragma once

#include <optional>

#include "platform/math/vector.h"

/// A box grown by a radius: the one solid of the 3D world. A sphere is a box of no size, and a capsule one with only a
/// height.
struct RoundedBox {
  Vec3 center{0};
  Quat rotation;
  Vec3 halfSize{0};
  float radius = 0;

  static RoundedBox Sphere(Vec3 center, float radius) { return {center, {}, Vec3(0), radius}; }
  static RoundedBox Box(Vec3 center, Vec3 size, Quat rotation = {}) {
    return {center, rotation, glm::abs(size) / 2.0f};
  }
  /// Around the line between the centres of its two ends.
  static RoundedBox Capsule(Vec3 from, Vec3 to, float radius);

  /// The size of the upright box around it.
  Vec3 BoundsSize() const;
};

/// How far one solid is from another, or how far it travels until it meets it.
struct Gap3D {
  float distance = 0;  // negative by the depth of an overlap
  Vec3 normal{0};      // the way the first solid gets away from the second
  Vec3 point{0};       // on the surface of the second
};

namespace Shapes {

Gap3D Separate(const RoundedBox& solid, const RoundedBox& other);

/// `direction` is a unit vector. Solids that touch from the start meet at distance 0, facing against the motion.
std::optional<Gap3D> Sweep(RoundedBox moving, Vec3 direction, float maxDistance, const RoundedBox& target);

}  // namespace Shapes
