/*
 * Tests points against bounds and ellipses, finds nearest points and turns transforms about z. The
 * turns towards a target reduce to a direction and pass it on, and the ellipse test is the
 * ellipsoid test with no depth.
 */
#include "foundation/math/geometry_utils.h"

#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

namespace {

constexpr float kAlignedDegrees = 0.1f;

}  // namespace

bool MathUtils::IsEmptyBound(const Bounds& bounds) {
  // Only a size of zero on all three axes is empty; bounds that are flat on one axis still count.
  if (bounds.size != Vec3(0)) return false;
  Log::Error("<color=red> Something when wrong: </color> \n This bounds do not calculate.>");
  return true;
}

bool MathUtils::IsInBound(const Bounds& bounds, Vec3 verifyPosition) {
  return !IsEmptyBound(bounds) && bounds.Contains(verifyPosition);
}

Vec2 MathUtils::ClampToBound(Vec2 modifyPosition, const Bounds& bounds) {
  return IsEmptyBound(bounds) ? modifyPosition : ToVec2(bounds.ClosestPoint(ToVec3(modifyPosition)));
}

void MathUtils::Rotate2DTowardsDirection(Transform& transform, Vec2 direction) {
  transform.SetRotation(RotationZ(Math::AngleOf(direction)));
}

void MathUtils::Rotate2DTowardsTarget(Transform& transform, Vec2 targetPosition) {
  Rotate2DTowardsDirection(transform, targetPosition - ToVec2(transform.Position()));
}

Task<> MathUtils::SmoothRotate2DTowardsDirection(Ref<Transform> transform, Vec2 direction, float rotateSpeed,
                                                 CancelToken cancellationToken) {
  const float wanted = Math::AngleOf(direction);
  while (transform && !cancellationToken.IsCancelled()) {
    // The step is a share of what is left, so it shrinks: at speed 5 and a frame of 0.02 s, 90
    // degrees become 81.
    const float angle = Math::LerpAngle(transform->EulerAngles().z, wanted, Clock::DeltaTime() * rotateSpeed);
    // Such steps alone would only creep up on the wanted angle, so the last tenth of a degree is
    // snapped.
    const bool aligned = std::abs(Math::DeltaAngle(angle, wanted)) < kAlignedDegrees;
    transform->SetRotation(RotationZ(aligned ? wanted : angle));
    if (aligned) co_return;
    co_await NextFrame();
  }
}

Task<> MathUtils::SmoothRotate2DTowardsTarget(Ref<Transform> transform, Vec2 targetPosition, float rotateSpeed,
                                              CancelToken cancellationToken) {
  // The direction is taken once, at the call, so later movement of the transform is not allowed
  // for.
  const Vec2 direction = targetPosition - ToVec2(transform->Position());
  return SmoothRotate2DTowardsDirection(transform, direction, rotateSpeed, std::move(cancellationToken));
}

Vec3 MathUtils::NearestPointOnLineSegment(Vec3 lineStart, Vec3 lineEnd, Vec3 subject) {
  const Vec3 along = Math::Normalized(lineEnd - lineStart);
  // On a segment from 0 to 10 along x, a subject at x = 12 projects to 12 and is clamped to the
  // end at 10.
  return lineStart + along * Math::Clamp(glm::dot(subject - lineStart, along), 0, glm::distance(lineStart, lineEnd));
}

Vec3 MathUtils::NearestPointOnLine(Vec3 lineStart, Vec3 lineDirection, Vec3 subject) {
  return lineStart + Math::Project(subject - lineStart, lineDirection);
}

bool MathUtils::EllipseContains(Vec2 center, float xRadius, float yRadius, Vec2 point) {
  return EllipsoidContains(ToVec3(center), xRadius, yRadius, 1, ToVec3(point));
}

bool MathUtils::EllipsoidContains(Vec3 center, float xRadius, float yRadius, float zRadius, Vec3 point) {
  const Vec3 offset = point - center, radii(xRadius, yRadius, zRadius);
  // Radii of 3 and 2 with an offset of 1.5 and 1 give 0.25 + 0.25, which is inside.
  const Vec3 shares = offset * offset / (radii * radii);
  return shares.x + shares.y + shares.z <= 1;
}

Vec2 MathUtils::GetPointOnEllipse(Vec2 center, float xRadius, float yRadius, float angle) {
  const float radians = angle * Math::kDegToRad;
  return center + Vec2(xRadius * std::sin(radians), yRadius * std::cos(radians));
}
