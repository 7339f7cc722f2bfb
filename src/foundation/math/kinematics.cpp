/*
 * Works out where to aim at a moving target, which force or torque to give a body, and how much a
 * camera sees at a distance. Bodies are only read here, so applying a result is up to the caller.
 * The LerpTo overloads for a body first step its velocity or rotation towards the target, then
 * hand the stepped value to the ForceToReach or TorqueToReach functions, which divide by the
 * physics step.
 */
#include "foundation/math/kinematics.h"

#include <algorithm>
#include <cmath>

#include "platform/core/clock.h"
#include "platform/math/noise.h"

namespace {

constexpr float kNegligible = 0.001f;

/// The angle in radians between two unit vectors with this cross product.
float AngleOfCross(Vec3 cross) { return std::asin(std::min(glm::length(cross), 1.f)); }

}  // namespace

// Works on each component, so one NaN leaves the other two as they were. Infinities pass through.
Vec3 MathUtils::ValidateNaN(Vec3 value) { return glm::mix(value, Vec3(0), glm::isnan(value)); }

Vec3 MathUtils::FastIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetVelocity) {
  // The flight time is measured to where the target is now: 10 away at speed 5 gives 2 seconds of
  // its movement.
  return ValidateNaN(targetPosition + targetVelocity * (glm::distance(position, targetPosition) / speed));
}

// Finds the earliest positive t at which localPosition + closingVelocity * t is speed * t long, or
// gives 0. At speed 5, a position of 16 and a velocity of 3 on the same axis make a = -16, b = 96
// and c = 256, so the roots are -2 and 8 and the answer is 8.
float MathUtils::InterceptTime(float speed, Vec3 localPosition, Vec3 closingVelocity) {
  if (Math::SqrLength(closingVelocity) < kNegligible) return 0;
  const float a = Math::SqrLength(closingVelocity) - speed * speed;
  const float b = 2 * glm::dot(localPosition, closingVelocity);
  const float c = Math::SqrLength(localPosition);
  // With a near zero the equation is linear, and the formula below would divide by almost nothing.
  // If b and c are both 0, fmax turns the NaN into 0.
  if (std::abs(a) < kNegligible) return std::fmax(-c / b, 0.f);
  const float discriminant = b * b - 4 * a * c;
  if (discriminant < 0) return 0;
  const float t1 = (std::sqrt(discriminant) - b) / (2 * a);
  const float t2 = (-b - std::sqrt(discriminant)) / (2 * a);
  if (t1 > 0) return t2 > 0 ? std::min(t1, t2) : t1;
  return std::fmax(t2, 0.f);
}

std::optional<Vec3> MathUtils::SafeIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetVelocity) {
  const Vec3 closingVelocity = targetVelocity - speed * Math::Normalized(position - targetPosition);
  const float time = InterceptTime(speed, targetPosition - position, closingVelocity);
  if (time > 0) return ValidateNaN(targetPosition + targetVelocity * time);
  return std::nullopt;
}

float MathUtils::QuadraticDrag(float dragCoefficient, float fluidDensity, float speed, float crossSectionArea) {
  return 0.5f * dragCoefficient * crossSectionArea * fluidDensity * speed * speed;
}

Vec3 MathUtils::QuadraticDrag(float dragCoefficient, float fluidDensity, Vec3 flowVelocity, float crossSectionArea) {
  return Math::Normalized(flowVelocity) *
         QuadraticDrag(dragCoefficient, fluidDensity, glm::length(flowVelocity), crossSectionArea);
}

Vec3 MathUtils::ForceToReachLinearVelocity(const BodyMotion& body, Vec3 targetVelocity) {
  // A mass of 2 and a gap of 3 at a step of 0.02 s give 300.
  return body.mass * ValidateNaN((targetVelocity - body.velocity) / Clock::PhysicsStep());
}

Vec3 MathUtils::ForceToReachAngularVelocity(const BodyMotion& body, Vec3 targetVelocity) {
  return body.mass * ValidateNaN((targetVelocity - body.angularVelocity) / Clock::PhysicsStep());
}

Vec3 MathUtils::TorqueToReachDirection(const BodyMotion& body, Vec3 targetDirection) {
  // The cross product gives the axis to turn about, and its length is the sine of the angle.
  const Vec3 axis = glm::cross(body.rotation * Vec3(0, 0, 1), Math::Normalized(targetDirection));
  const Vec3 wanted = Math::Normalized(axis) * AngleOfCross(axis) / Clock::PhysicsStep();
  const Quat inertiaFrame = body.rotation * body.inertiaTensorRotation;
  // The inertia tensor is held as three factors along the body's principal axes, so the vector is
  // turned into that frame, scaled and turned back.
  const Vec3 weighted = inertiaFrame * (body.inertiaTensor * (glm::inverse(inertiaFrame) * wanted));
  return ValidateNaN((weighted - body.angularVelocity) * body.mass);
}

float MathUtils::TorqueToReachDirection2D(const BodyMotion& body, Vec2 targetDirection) {
  const float angle =
      AngleOfCross(glm::cross(body.rotation * Vec3(1, 0, 0), ToVec3(Math::Normalized(targetDirection))));
  return (angle / Clock::PhysicsStep() - body.angularVelocity.z) * body.mass * body.angularDrag;
}

Vec3 MathUtils::TorqueToReachRotation(const BodyMotion& body, Quat targetRotation) {
  return TorqueToReachDirection(body, targetRotation * Vec3(0, 0, 1));
}

Vec3 MathUtils::LerpTo(Vec3 position, Vec3 targetPosition, float speed, float deltaTime) {
  return ValidateNaN(Math::MoveTowards(position, targetPosition, speed * deltaTime));
}

Quat MathUtils::LerpTo(Quat rotation, Quat targetRotation, float speed, float deltaTime) {
  const float angle = Math::Angle(rotation, targetRotation);
  // This also catches an angle of 0, which the next line would divide by.
  if (speed * deltaTime >= angle) return targetRotation;
  const float share = Math::Clamp01(speed * deltaTime / angle);
  // A quaternion and its negative are the same rotation. A negative dot product means that the
  // blend would go the long way round, so the sign is flipped.
  const Quat nearer = glm::dot(rotation, targetRotation) < 0 ? -targetRotation : targetRotation;
  return glm::normalize(rotation * (1 - share) + nearer * share);
}

Vec3 MathUtils::LerpTo(const BodyMotion& subject, Vec3 targetVelocity, float acceleration, float deltaTime) {
  return ForceToReachLinearVelocity(subject, LerpTo(subject.velocity, targetVelocity, acceleration, deltaTime));
}

Vec3 MathUtils::LerpTo(const BodyMotion& subject, Quat targetRotation, float speed, float deltaTime) {
  return TorqueToReachRotation(subject, LerpTo(subject.rotation, targetRotation, speed, deltaTime));
}

Vec3 MathUtils::SimulateWindForce(float main, float frequency, float magnitude, float turbulence, Vec3 direction,
                                  float gameTime) {
  if (turbulence > 0) {
    // Turbulence sets how fast the veer changes, not how far it goes: noise of 0.75 is 45 degrees.
    const float veer = Math::Lerp(-90, 90, Math::PerlinNoise(turbulence * gameTime, 1));
    direction = Math::Normalized(EulerDegrees(0, veer, 0) * direction);
  }
  // The strength swings around main: 10 with a magnitude of 3 runs from 7 to 13.
  return direction * (main + std::sin(frequency * gameTime * 90) * magnitude);
}

float MathUtils::ScreenSizeAtDistance(const CameraLens& camera, float distance) {
  if (camera.orthographic) return 2 * camera.orthographicSize;
  return 2 * distance * std::tan(camera.fieldOfView * Math::kDegToRad / 2);
}

float MathUtils::ScalarByDistance(const CameraLens& camera, float naturalDistance, float testDistance) {
  // With a perspective camera this comes to testDistance / naturalDistance, and with an
  // orthographic one to 1.
  return ScreenSizeAtDistance(camera, testDistance) / ScreenSizeAtDistance(camera, naturalDistance);
}
