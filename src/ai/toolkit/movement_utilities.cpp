/*
 * Judges what an agent sees in the side view by distance and angle first, and by a clear line
 * last. WithinSight tests one object and hands back its angle, by which WithinSight2D picks the
 * best of the colliders around the agent. WithinRangePlatform asks for closeness alone. Rays and
 * distances are flat, while the angle is taken between 3D vectors.
 */
#include "ai/toolkit/movement_utilities.h"

#include "foundation/helpers/debug_extensions.h"
#include "platform/math/geometry.h"

namespace MovementUtilities {

RaycastHit2D RayCast(Vec2 rayOriginPoint, Vec2 rayDirection, float rayDistance, LayerMask mask,
                     std::optional<Color> color) {
  if (color) {
    DebugExtensions::OnLine()({ToVec3(rayOriginPoint), ToVec3(rayOriginPoint + rayDirection * rayDistance), *color, 0});
  }
  return Physics2D::Raycast(rayOriginPoint, rayDirection, rayDistance, mask);
}

Ref<Transform> LineOfSight(const Transform& transform, Vec3 positionOffset, const SceneObject& targetObject,
                           Vec3 targetOffset, LayerMask ignoreLayerMask) {
  const RaycastHit2D hit =
      Physics2D::Linecast(Vec2(transform.TransformPoint(positionOffset)),
                          Vec2(targetObject.GetTransform().TransformPoint(targetOffset)), ~ignoreLayerMask);
  return hit ? &hit.collider->GetTransform() : nullptr;
}

bool IsAncestor(const Transform& target, const Transform& hitTransform) {
  return hitTransform.IsChildOf(target) || target.IsChildOf(hitTransform);
}

Sighting WithinSight(const Transform& transform, const View& view, const Ref<SceneObject>& targetObject) {
  if (!targetObject) return {};
  const Transform& target = targetObject->GetTransform();
  const Vec3 offset = target.TransformPoint(view.targetOffset) - transform.TransformPoint(view.positionOffset);
  // Subtracting turns the view clockwise: a z rotation of 90 with an angleOffset2D of 30 looks
  // along 60 degrees.
  const Vec3 ahead = EulerDegrees(transform.EulerAngles() - Vec3(0, 0, view.angleOffset2D)) * Vec3(1, 0, 0);
  const float angle = Math::Angle(offset, ahead);
  // The angle counts to either side of the middle, so a field of 90 ends at 45. Both limits are
  // exclusive.
  if (glm::length(Vec2(offset)) >= view.viewDistance || angle >= view.fieldOfViewAngle / 2) return {nullptr, angle};

  const Ref<Transform> hit =
      LineOfSight(transform, view.positionOffset, *targetObject, view.targetOffset, view.ignoreLayerMask);
  // A target without a collider can't stop the line, so for it no hit means a clear view. One with
  // a collider has to be hit itself, or through a parent or child. The collider lookup is
  // remembered until ClearCache.
  const bool seen =
      hit ? IsAncestor(target, *hit) : !GetComponentForType<Collider2D>(*targetObject) && targetObject->IsActive();
  return {seen ? targetObject : nullptr, angle};
}

Ref<SceneObject> WithinSight2D(const Transform& transform, const View& view, LayerMask objectLayerMask, size_t limit) {
  Sighting best{nullptr, Math::kInfinity};
  // The circle lies about the position, but WithinSight measures from positionOffset, so an object
  // has to pass both.
  for (const Ref<Collider2D>& collider :
       Physics2D::OverlapCircle(Vec2(transform.Position()), view.viewDistance, objectLayerMask, limit)) {
    const Sighting sighting = WithinSight(transform, view, collider->Owner());
    if (sighting.object && sighting.angle < best.angle) best = sighting;
  }
  return best.object;
}

Ref<SceneObject> WithinRangePlatform(const Transform& transform, Vec3 positionOffset, float viewDistance,
                                     LayerMask objectLayerMask, size_t limit) {
  for (const Ref<Collider2D>& collider :
       Physics2D::OverlapCircle(Vec2(transform.TransformPoint(positionOffset)), viewDistance, objectLayerMask, limit)) {
    // Own colliders are passed over only after the query, so they still count towards the limit.
    if (&collider->Owner() != &transform.Owner()) return collider->Owner();
  }
  return nullptr;
}

}  // namespace MovementUtilities
