/*
 * Solves throws in closed form and checks given ones. The 3D functions start from one known, such
 * as the angle, time or speed, and those that work from a slope turn it into a velocity in
 * `Launch`. They read the world's gravity on each call and expect it to be negative. The
 * `Solution2D` overloads choose their own gravity in `Lob` instead.
 */
#include "combat/projectiles/ballistics.h"

#include <cmath>

#include "foundation/math/solvers.h"
#include "platform/physics/physics_2d.h"

namespace BallisticsCalculator {
namespace {

constexpr float kTinyLength = 0.00001f;
constexpr float kHeightTolerance = 0.04f;

float G() { return Physics2D::Gravity().y; }
float Across(Vec3 vector) { return std::sqrt(vector.x * vector.x + vector.z * vector.z); }
float Sign(float distance) { return std::abs(distance) <= kTinyLength ? 0 : std::copysign(1.0f, distance); }

/// The velocity with this speed across towards `way`, climbing at that slope.
Vec3 Launch(Vec3 way, float speedAcross, float slope) {
  // `way` needs some length across. Towards (3, 0, 4) at speed 10 and slope 0.5 this gives (6, 5,
  // 8).
  const float h = Across(way);
  return Vec3(way.x / h, slope, way.z / h) * speedAcross;
}

bool CanLob(Vec2 from, Vec2 to, float speed) { return speed > 0 && glm::dot(to - from, to - from) >= 1e-10f; }

// The parabola through `from.y` at 0, `top` at half of `time` and `to.y` at `time`. From 0 to 0
// with a top of 5 in 2 seconds, it climbs at 10 under a gravity of 10, where positive means
// downward.
void Lob(Vec2 from, Vec2 to, float top, float speedAcross, float time, Vec2& velocity, float& gravity) {
  velocity = {speedAcross * Sign(to.x - from.x), (4 * top - 3 * from.y - to.y) / time};
  gravity = -4 * (to.y + from.y - 2 * top) / (time * time);
}

}  // namespace

Vec3 VelocityByAngle(Vec3 start, Vec3 end, float elevationAngle) {
  const Vec3 d = end - start;
  const float h = Across(d);
  const float slope = std::tan(glm::radians(elevationAngle));
  // The slope must be steeper than the straight line to `end`, or the root has no finite real
  // value.
  return Launch(d, std::sqrt(G() / (2 * ((d.y / h - slope) / h))), slope);
}

Vec3 VelocityByTime(Vec3 start, Vec3 end, float time) { return (end - start) / time - Vec3(0, G() * time / 2, 0); }

Vec3 VelocityByHeight(Vec3 start, Vec3 end, float heightFromEnd) {
  const float up = end.y + heightFromEnd - start.y;
  const auto timeToFall = [](float height) { return std::sqrt(-2 * height / G()); };
  // Below zero the top is at `start`, so only the fall takes time. Otherwise rise and fall add up:
  // with G() at -10, rising 5 and falling 20 takes 1 + 2 seconds.
  return VelocityByTime(start, end, up < 0 ? timeToFall(start.y - end.y) : timeToFall(up) + timeToFall(heightFromEnd));
}

Vec3 VelocityByA(Vec3 start, Vec3 end, float a) {
  const Vec3 d = end - start;
  const float h = Across(d);
  // `a` equals G() / (2 * speedAcross^2), so it must have gravity's sign.
  return Launch(d, std::sqrt(G() / (2 * a)), d.y / h - h * a);
}

bool AnglesBySpeed(Vec3 start, Vec3 end, float speed, float& lowAngle, float& highAngle) {
  lowAngle = highAngle = 0;
  const Vec3 d = end - start;
  const float h = Across(d);
  const float s = 2 * speed * speed / (h * G());
  // The tangent u of the angle solves u^2 + s * u + 1 - d.y * s / h = 0. With G() at -10, a level
  // target 10 away and a squared speed of 125, s is -2.5 and the roots are 0.5 and 2.
  const float discriminant = s * s - 4 * (1 - d.y * s / h);
  if (discriminant < 0) return false;
  lowAngle = glm::degrees(std::atan((-s - std::sqrt(discriminant)) / 2));
  highAngle = glm::degrees(std::atan((std::sqrt(discriminant) - s) / 2));
  return true;
}

bool VelocitiesBySpeed(Vec3 start, Vec3 end, float speed, Vec3& lowAngleV, Vec3& highAngleV) {
  lowAngleV = highAngleV = Vec3(0);
  float low = 0;
  float high = 0;
  if (!AnglesBySpeed(start, end, speed, low, high)) return false;
  // `Launch` would divide by the distance across, so here the call succeeds with both velocities
  // zero.
  if (Across(end - start) <= kTinyLength) return true;
  const auto at = [&](float degrees) {
    return Launch(end - start, speed * std::cos(glm::radians(degrees)), std::tan(glm::radians(degrees)));
  };
  lowAngleV = at(low);
  highAngleV = at(high);
  return true;
}

float ElevationalReach(Vec3 start, float endElevation, float speed, float& angle) {
  angle = 0;
  const float s = 2 * speed * speed / G();
  const float q = 4 / (s * s + (endElevation - start.y) * 4 * s);
  // Negative when the height is above the top of a vertical throw, which is 5 for speed 10 under
  // -10.
  if (q <= 0) return -1;
  const float reach = std::sqrt(1 / q);
  angle = glm::degrees(std::atan(s / reach * -0.5f));
  return reach;
}

bool VerticalFlightTest(Vec3 start, Vec3 end, Vec3 startVelocity, Vec2& timesOfFlight) {
  timesOfFlight = Vec2(-1);
  const float discriminant = startVelocity.y * startVelocity.y - 2 * G() * (start.y - end.y);
  if (discriminant < 0) return false;
  const float root = std::sqrt(discriminant);
  // Dividing by a negative gravity puts the rising pass first. A negative time lies before the
  // launch.
  timesOfFlight = Vec2(root - startVelocity.y, -startVelocity.y - root) / G();
  return true;
}

bool FlightTest(Vec3 start, Vec3 end, Vec3 startVelocity, FlightTestMode testMode, float& timeOfFlight) {
  timeOfFlight = -1;
  const float t = Across(end - start) / Across(startVelocity);
  switch (testMode) {
    case FlightTestMode::Both:
      timeOfFlight = t;
      return std::abs(start.y + startVelocity.y * t + G() * t * t / 2 - end.y) < kHeightTolerance;
    case FlightTestMode::Horizontal:
      timeOfFlight = t;
      return Across(startVelocity) != 0 || Across(end - start) == 0;
    case FlightTestMode::VerticalA:
    case FlightTestMode::VerticalB:
      if (Vec2 times; VerticalFlightTest(start, end, startVelocity, times)) {
        timeOfFlight = testMode == FlightTestMode::VerticalA ? times.x : times.y;
      }
      return timeOfFlight >= 0;
  }
  return false;
}

bool Solution2D(Vec2 projectile, float linearSpeed, Vec2 target, float arcCeiling, float minTimeThreshold,
                Vec2& firingVelocity, float& gravity) {
  firingVelocity = Vec2(0);
  gravity = 0;
  const float width = std::abs(target.x - projectile.x);
  if (!CanLob(projectile, target, linearSpeed) || width == 0) return false;
  // A near target gets a slower throw: 2 away at speed 10 with a threshold of 0.5 takes 0.5
  // seconds at speed 4.
  const float time = std::max(width / linearSpeed, minTimeThreshold);
  Lob(projectile, target, projectile.y + arcCeiling, width / time, time, firingVelocity, gravity);
  return true;
}

bool Solution2D(Vec2 projectile, float linearSpeed, Vec2 target, Vec2 targetVelocity, float arcCeiling,
                Vec2& firingVelocity, float& gravity, Vec2& impactPoint) {
  firingVelocity = impactPoint = Vec2(0);
  gravity = 0;
  if (!CanLob(projectile, target, linearSpeed)) return false;
  const float dx = target.x - projectile.x;
  float time = INFINITY;
  // Solves (dx + targetVelocity.x * t)^2 = (linearSpeed * t)^2. With 10, 5 and 10 the roots are 2
  // and -2/3, so they meet after 2 seconds, 20 across. A target that outruns the shot leaves no
  // positive root.
  for (const double root : MathUtils::SolveQuadric(targetVelocity.x * targetVelocity.x - linearSpeed * linearSpeed,
                                                   2 * dx * targetVelocity.x, dx * dx)) {
    if (root > 0) time = std::min(time, static_cast<float>(root));
  }
  if (std::isinf(time)) return false;
  impactPoint = target + targetVelocity * time;
  // Counted from the higher end, so a positive ceiling keeps the gravity downward.
  const float top = std::max(projectile.y, impactPoint.y) + arcCeiling;
  Lob(projectile, impactPoint, top, linearSpeed, time, firingVelocity, gravity);
  return true;
}

}  // namespace BallisticsCalculator
