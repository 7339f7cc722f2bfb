/*
 * Casts rays or boxes to find a target and checks whether an obstacle hides it. The side casts
 * share `_raycastOrigin` and `_distanceToTarget`: a check sets the origin, calls `CastSides`,
 * stores the distance and only then asks `IsHidden`. The line of sight check works alone, from the
 * collider's centre towards the candidate target.
 */
#include "ai/considerations/sight_considerations.h"

#include "ai/engine/brain.h"
#include "ai/toolkit/movement_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_TYPE(AIInRangeConsideration)
REGISTER_TYPE(AIDecisionDetectTargetLineConsideration)
REGISTER_TYPE(AILineOfSightConsideration)

RaycastHit2D SideCastConsideration::CastSides(float reach) const {
  const float facing = characterActor->FacingSign();
  // The box is a fifth of the reach long and starts with its rear edge at the origin. For a reach
  // of 10 it is 2 long, centred 1 away and swept by 8, so its front edge ends at exactly 10.
  const Vec2 boxSize(reach / 5, RayWidth);
  for (const Vec2& side : {Vec2(1, 0), Vec2(-1, 0)}) {
    const DetectionDirections which = side.x == facing ? DetectionDirections::Front : DetectionDirections::Back;
    if (DetectionDirection != DetectionDirections::Both && DetectionDirection != which) continue;
    const RaycastHit2D hit =
        DetectMethod == DetectMethods::Ray
            ? MovementUtilities::RayCast(_raycastOrigin, side, reach, TargetLayer)
            : Physics2D::Cast(ConvexShape::Box(_raycastOrigin + side * (boxSize.x / 2), boxSize, 0), side,
                              reach - boxSize.x, TargetLayer);
    if (hit) return hit;
  }
  return {};
}

bool SideCastConsideration::IsHidden(Vec2 point) const {
  const RaycastHit2D obstacle = Physics2D::Linecast(_raycastOrigin, point, ObstaclesLayer);
  // Needs `_distanceToTarget` to be up to date. An obstacle at or behind that distance hides
  // nothing.
  return obstacle && _distanceToTarget > obstacle.distance;
}

float AIInRangeConsideration::DetectTarget(const Ref<Component>&) {
  _distanceToTarget = 0;
  _raycastOrigin = Vec2(characterActor->Position()) + Vec2(0, DetectionOriginOffset.y);
  const RaycastHit2D hit = CastSides(MaxDetectionDistance);
  // Seeing nothing counts as out of range, so it gives 1 with `CheckOutOfRange`. A target that is
  // hit but hidden gives 0 either way.
  if (!hit) return CheckOutOfRange;
  hitPoint = hit.point;
  _distanceToTarget = ignoreYAxis ? std::abs(hitPoint.x - _raycastOrigin.x) : glm::distance(_raycastOrigin, hitPoint);
  if (IsHidden(hitPoint)) return 0;

  const float min = MinDetectionDistance;
  const float max = MaxDetectionDistance;
  if (_distanceToTarget < min) return CheckOutOfRange;
  // The corner of a wide ray reaches further than its length, and that counts as in range.
  if (_distanceToTarget > max) return !CheckOutOfRange;
  if (CheckOutOfRange) return 0;
  const float ideal = resultType == ResultType::NearMax ? max : resultType == ResultType::Mid ? (min + max) / 2 : min;
  // In a band from 2 to 10, a distance of 4 misses the `Mid` ideal of 6 by 2 / 8 and grades 0.75;
  // `NearMax` grades it 0.25. A band without width would divide by zero, so its miss is 0.
  const float miss = max > min ? std::abs(_distanceToTarget - ideal) / (max - min) : 0;
  return inverse ? miss : 1 - miss;
}

float AIDecisionDetectTargetLineConsideration::DetectTarget() {
  const float facing = characterActor->FacingSign();
  // The offset's x is halved and follows the facing: (2, 1) becomes (-1, 1) for an enemy that
  // faces left.
  _raycastOrigin = Vec2(characterActor->Position()) + Vec2(DetectionOriginOffset) * Vec2(facing / 2, 1);
  const RaycastHit2D hit = CastSides(DetectionDistance);
  _distanceToTarget = hit ? glm::distance(_raycastOrigin, hit.point) : 0;
  // The line runs to the position of the target's object, but the distance was measured to the hit
  // point, so an obstacle between the two does not hide it.
  return hit && !IsHidden(Vec2(hit.collider->GetTransform().Position()));
}

void AILineOfSightConsideration::OnInitialized() { Collider = brain->GetComponentInParent<Collider2D>(); }

float AILineOfSightConsideration::CheckLineOfSight(const Ref<Component>& target) {
  if (!target) return 0;
  RaycastOrigin = Collider->GetBounds().center + lineOfSightOffset;
  const Vec3 offset = target->GetTransform().Position() - RaycastOrigin;
  DirectionToTarget = {offset.x, ignoreYAxis ? 0 : offset.y};
  const Vec2 origin(RaycastOrigin);
  const float distance = glm::length(offset);
  const RaycastHit2D obstacle = DetectMethod == DetectMethods::Ray
                                    ? MovementUtilities::RayCast(origin, DirectionToTarget, distance, obstacleLayerMask)
                                    : Physics2D::Cast(ConvexShape::Box(origin, Vec2(RayWidth), 0), DirectionToTarget,
                                                      distance, obstacleLayerMask);
  // A clear line gives 1, or 0 with `inverse`. A missing target has already given 0 in both cases.
  return static_cast<bool>(obstacle) == inverse;
}
