/*
 * Vector and curve arithmetic built on perpendiculars, with no state between calls.
 */
#include "movement/physics/custom_utilities.h"

namespace CustomUtilities {

Vec3 ProjectOnTangent(Vec3 input, Vec3 planeNormal, Vec3 up) {
  const Vec3 direction = Math::Normalized(input);
  if (Math::Approximately(direction, up)) return Vec3(0);
  // Straight down has no heading of its own, so it takes that of the slope.
  if (Math::Approximately(direction, -up)) input += planeNormal * 0.01f;
  // With input along x, up y and flat ground, right is z, and the normal crossed with it gives x
  // again. Swapping the arguments of one call would reverse the result.
  const Vec3 right = GetPerpendicularDirection(input, up);
  return GetPerpendicularDirection(planeNormal, right) * glm::length(input);
}

Vec3 DeflectVector(Vec3 input, Vec3 groundNormal, Vec3 planeNormal, bool keepMagnitude) {
  const Vec3 along = Math::Project(input, GetPerpendicularDirection(groundNormal, planeNormal));
  return keepMagnitude ? ChangeDirection(input, along) : along;
}

// With centre 5, height 2 and width 4, at 6 gives 1 and at 7 gives 0. The test on width avoids
// dividing by 0.
float GetTriangleValue(float center, float height, float width, float at) {
  return width > 0 ? height * Math::Clamp01(1 - std::abs(at - center) / (width / 2)) : 0;
}

}  // namespace CustomUtilities
