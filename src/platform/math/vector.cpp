/*
 * Converts between Euler angles in degrees and quaternions. Trigonometry runs in double and is
 * narrowed to float late, so that common angles come out exact.
 */
#include "platform/math/vector.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double kRadiansPerDegree = std::numbers::pi / 180;

Quat Turn(float degrees, Vec3 axis) {
  // In double, the cosine of 90 degrees is about 6e-17; snapping it to 0 makes a half turn exact.
  const auto snapped = [](double value) { return std::abs(value) < 1e-12 ? 0.f : static_cast<float>(value); };
  const double half = degrees * kRadiansPerDegree / 2;
  return Quat(snapped(std::cos(half)), axis * snapped(std::sin(half)));
}

float PositiveDegrees(double radians) {
  const double degrees = radians / kRadiansPerDegree;
  // Turns -90 into 270, but a rounding error such as -0.00001 into 0 rather than almost 360.
  return static_cast<float>(degrees < -1e-4 ? degrees + 360 : std::max(degrees, 0.0));
}

}  // namespace

Quat EulerDegrees(float x, float y, float z) { return Turn(y, {0, 1, 0}) * Turn(x, {1, 0, 0}) * Turn(z, {0, 0, 1}); }

Vec3 ToEulerDegrees(Quat rotation) {
  const glm::dmat3 m = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
  // Rounding may carry the sine past 1, where asin would give NaN.
  const double sinX = std::clamp(-m[2][1], -1.0, 1.0);
  const float x = PositiveDegrees(std::asin(sinX));
  // Looking straight up or down, y and z turn about the same axis.
  if (std::abs(sinX) > 0.999999) return {x, PositiveDegrees(std::atan2(-m[0][2], m[0][0])), 0};
  return {x, PositiveDegrees(std::atan2(m[2][0], m[2][2])), PositiveDegrees(std::atan2(m[0][1], m[1][1]))};
}
