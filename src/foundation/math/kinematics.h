#pragma once

#include <optional>

#include "platform/math/geometry.h"

/// What the kinematic helpers read of a rigid body. A body in the plane has its angular velocity in z.
struct BodyMotion {
  Vec3 position{0};
  Vec3 velocity{0};
  Vec3 angularVelocity{0};
  Quat rotation{1, 0, 0, 0};
  float mass = 1;
  float angularDrag = 0;
  Vec3 inertiaTensor{1};
  Quat inertiaTensorRotation{1, 0, 0, 0};
};

/// What they read of a camera.
struct CameraLens {
  bool orthographic = true;
  /// Half the height of the view.
  float orthographicSize = 0;
  /// Vertical, in degrees.
  float fieldOfView = 60;
};

/// Interception, forces and integration.
namespace MathUtils {

/// Components that are not numbers become 0; infinities pass.
Vec3 ValidateNaN(Vec3 value);

/// Where the target will be after the time that it takes to reach where it is now.
Vec3 FastIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetVelocity);
inline Vec3 FastIntercept(Vec3 position, float speed, const BodyMotion& targetSubject) {
  return FastIntercept(position, speed, targetSubject.position, targetSubject.velocity);
}
inline Vec3 FastIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetHeading, float targetSpeed) {
  return FastIntercept(position, speed, targetPosition, targetHeading * targetSpeed);
}
/// 0 when they never meet.
float InterceptTime(float speed, Vec3 localPosition, Vec3 closingVelocity);
std::optional<Vec3> SafeIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetVelocity);
inline std::optional<Vec3> SafeIntercept(Vec3 position, float speed, const BodyMotion& targetSubject) {
  return SafeIntercept(position, speed, targetSubject.position, targetSubject.velocity);
}
inline std::optional<Vec3> SafeIntercept(Vec3 position, float speed, Vec3 targetPosition, Vec3 targetHeading,
                                         float targetSpeed) {
  return SafeIntercept(position, speed, targetPosition, targetHeading * targetSpeed);
}

float QuadraticDrag(float dragCoefficient, float fluidDensity, float speed, float crossSectionArea);
Vec3 QuadraticDrag(float dragCoefficient, float fluidDensity, Vec3 flowVelocity, float crossSectionArea);

// What it takes to get there within one physics step.
Vec3 ForceToReachLinearVelocity(const BodyMotion& body, Vec3 targetVelocity);
Vec3 ForceToReachAngularVelocity(const BodyMotion& body, Vec3 targetVelocity);
Vec3 TorqueToReachDirection(const BodyMotion& body, Vec3 targetDirection);
float TorqueToReachDirection2D(const BodyMotion& body, Vec2 targetDirection);
Vec3 TorqueToReachRotation(const BodyMotion& body, Quat targetRotation);

inline Vec3 Torque(Vec3 force, Vec3 position, Vec3 pivot) { return glm::cross(position - pivot, force); }
inline float Torque2D(Vec2 force, Vec2 position, Vec2 pivot) { return Math::Cross(position - pivot, force); }
inline Vec3 Acceleration(float mass, Vec3 force) { return force / mass; }
inline Vec2 Acceleration2D(float mass, Vec2 force) { return force / mass; }
template <Math::Vector V>
V ElasticityAcceleration(float mass, V displacement, float elasticity) {
  return displacement * elasticity / mass;
}
inline float FallDistance(float gravity, float time) { return 0.5f * gravity * time * time; }

// One step of at most speed x deltaTime; for a body, the force or torque that makes that step.
Vec3 LerpTo(Vec3 position, Vec3 targetPosition, float speed, float deltaTime);
Quat LerpTo(Quat rotation, Quat targetRotation, float speed, float deltaTime);
Vec3 LerpTo(const BodyMotion& subject, Vec3 targetVelocity, float acceleration, float deltaTime);
Vec3 LerpTo(const BodyMotion& subject, Quat targetRotation, float speed, float deltaTime);

template <Math::Vector V>
V TimeCorrectedVerletIntegration(V currentPosition, V priorPosition, float inertia, V acceleration, float scale,
                                 float currentTimestep, float priorTimestep) {
  return currentPosition + (currentPosition - priorPosition) * inertia * currentTimestep / priorTimestep +
         acceleration * scale * currentTimestep * (currentTimestep + priorTimestep) * 0.5f;
}
Vec3 SimulateWindForce(float main, float frequency, float magnitude, float turbulence, Vec3 direction, float gameTime);

float ScreenSizeAtDistance(const CameraLens& camera, float distance);
float ScalarByDistance(const CameraLens& camera, float naturalDistance, float testDistance);

inline Quat QuaternionDifference(Quat fromRotation, Quat toRotation) { return toRotation * glm::inverse(fromRotation); }
inline Quat QuaternionSum(Quat fromRotation, Quat quantityRotation) { return quantityRotation * fromRotation; }

}  // namespace MathUtils
