/*
 * Turns a character's movement questions into capsule, sphere and ray casts, and the hits into
 * distances that the body may travel. Casts start early, and `UpdateCollisionInfo` takes that head
 * start and the contact gap off again, so both must be given the same `preDistance`. The casts
 * that return a `CollisionInfo` share one stored result, which the next of them overwrites. The
 * overlap and size checks answer yes or no and leave it alone.
 */
#include "movement/body/character_collisions.h"

#include "movement/body/character_actor.h"
#include "movement/physics/custom_utilities.h"
#include "movement/physics/physics_component.h"
#include "platform/physics/physics_2d.h"

using namespace CharacterConstants;

namespace {

/// The edge rays start this far short of the contact. From the contact itself, the lower one would start on the very
/// face that it is to find.
constexpr float kEdgeRaysBackstep = 0.05f;

}  // namespace

void CharacterCollisions::Initialize(CharacterActor& actor, PhysicsComponent& physics) {
  characterActor = actor;
  physicsComponent = physics;
}

float CharacterCollisions::ContactOffset() const {
  return characterActor->Is2D() ? Physics2D::kContactOffset : SkinWidth;
}

// With a width of 1, the cast radius is 0.5 in 2D and 0.495 in 3D, where the skin is taken off the
// shape itself.
float CharacterCollisions::CollisionRadius() const {
  return characterActor->BodySize.x / 2 - (characterActor->Is2D() ? 0 : ContactOffset());
}

// In 2D the gap is later subtracted from the hit distance, so the cast looks that much further.
// Otherwise a surface just past the end of the move would go unseen and the body would stop inside
// the gap.
float CharacterCollisions::Overreach(float preDistance) const {
  return preDistance + (characterActor->Is2D() ? ContactOffset() : 0);
}

const CollisionInfo& CharacterCollisions::CastBody(Vec3 position, Vec3 displacement, float bottomOffset,
                                                   const HitInfoFilter& filter) {
  const Vec3 direction = Math::Normalized(displacement);
  const float back = BackstepDistance();
  // Without a direction there is nothing to cast along. The empty hit still clears the previous
  // result, so callers don't read a stale one.
  if (direction == Vec3(0)) return UpdateCollisionInfo({}, back);
  const Vec3 start = position - direction * back;
  return UpdateCollisionInfo(physicsComponent->CapsuleCast(characterActor->GetBottomCenter(start, bottomOffset),
                                                           characterActor->GetTopCenter(start), CollisionRadius(),
                                                           displacement + direction * Overreach(back), filter),
                             back);
}

const CollisionInfo& CharacterCollisions::CheckForGround(Vec3 position, float stepOffset, float stepDownDistance,
                                                         const HitInfoFilter& filter) {
  // Starting above the step height lets ground higher than the foot be found. In 3D, a
  // `stepOffset` of 0.3 makes this 0.31. Ground met after 0.115 then gives 0.115 - 0.31 - 0.005 =
  // -0.2 along the downward cast, which is a lift of 0.2.
  const float preDistance = BackstepDistance() + stepOffset;
  const Vec3 reach = -characterActor->Up() * (std::max(stepDownDistance, GroundCheckDistance) + Overreach(preDistance));
  UpdateCollisionInfo(physicsComponent->SphereCast(characterActor->GetBottomCenter(position, preDistance),
                                                   CollisionRadius(), reach, filter),
                      preDistance);
  // The edge rays are aimed from where the centre of the underside will be once the body has moved
  // to the ground.
  if (collisionInfo.hitInfo.hit)
    UpdateEdgeInfo(characterActor->GetBottomCenter(position + collisionInfo.displacement), filter);
  return collisionInfo;
}

const CollisionInfo& CharacterCollisions::CheckForGroundRay(Vec3 position, const HitInfoFilter& filter) {
  // The ray starts at the centre of the round underside, half a width above the foot, so that much
  // is taken off the hit distance. The edge fields keep their defaults here.
  const float preDistance = characterActor->BodySize.x / 2;
  const Vec3 reach =
      -characterActor->Up() * (std::max(characterActor->stepDownDistance, GroundCheckDistance) + preDistance);
  return UpdateCollisionInfo(physicsComponent->Raycast(characterActor->GetBottomCenter(position), reach, filter),
                             preDistance);
}

bool CharacterCollisions::CheckOverlap(Vec3 position, float bottomOffset, const HitInfoFilter& filter) {
  // The skin comes off in 2D as well, unlike in `CollisionRadius`, so a surface that is merely
  // touched doesn't count as an overlap.
  return physicsComponent->OverlapCapsule(characterActor->GetBottomCenter(position, bottomOffset),
                                          characterActor->GetTopCenter(position),
                                          characterActor->BodySize.x / 2 - SkinWidth, filter);
}

bool CharacterCollisions::CheckBodySize(Vec2 size, Vec3 position, const HitInfoFilter& filter) {
  // Sweeping a sphere from the lower centre to the upper one covers the whole capsule of the
  // proposed size.
  const Vec3 bottom = characterActor->GetBottomCenter(position, size);
  return !physicsComponent->SphereCast(bottom, size.x / 2, characterActor->GetBottomCenterToTopCenter(size), filter)
              .hit;
}

bool CharacterCollisions::CheckBodySize(Vec2 size, const HitInfoFilter& filter) {
  return CheckBodySize(size, characterActor->Position(), filter);
}

const CollisionInfo& CharacterCollisions::UpdateCollisionInfo(const HitInfo& hit, float preDistance) {
  collisionInfo.Reset();
  if (!hit.hit) return collisionInfo;
  collisionInfo.hitInfo = hit;
  // In 3D a cast that began 0.01 early and hit at 0.315 allows 0.315 - 0.01 - 0.005 = 0.3. A
  // surface already inside the gap makes the factor negative, which moves the body back out.
  collisionInfo.displacement = hit.direction * (hit.distance - preDistance - ContactOffset());
  collisionInfo.contactSlopeAngle = Math::Angle(characterActor->Up(), hit.normal);
  return collisionInfo;
}

// Needs the hit already stored in `collisionInfo`, because both rays are placed around its contact
// point.
void CharacterCollisions::UpdateEdgeInfo(Vec3 reference, const HitInfoFilter& filter) {
  CollisionInfo& info = collisionInfo;
  const Vec3 up = characterActor->Up();
  const Vec3 direction = Math::Normalized(info.hitInfo.point - reference);
  const auto normalAt = [&](float height) {
    const Vec3 origin = info.hitInfo.point + up * height - direction * kEdgeRaysBackstep;
    return physicsComponent->Raycast(origin, direction * (EdgeRaysCastDistance + kEdgeRaysBackstep), filter).normal;
  };
  info.edgeUpperNormal = normalAt(EdgeRaysSeparation);
  info.edgeLowerNormal = normalAt(-EdgeRaysSeparation);
  info.edgeUpperSlopeAngle = Math::Angle(up, info.edgeUpperNormal);
  info.edgeLowerSlopeAngle = Math::Angle(up, info.edgeLowerNormal);
  info.edgeAngle = Math::Angle(info.edgeUpperNormal, info.edgeLowerNormal);
  // On flat ground both rays meet the same face, so the angle is 0 and neither flag is set. At the
  // rim of a box they meet its top and its side, 90 degrees apart, which counts as both an edge
  // and a step.
  info.isAnEdge = CustomUtilities::isBetween(info.edgeAngle, MinEdgeAngle, MaxEdgeAngle, true);
  info.isAStep = CustomUtilities::isBetween(info.edgeAngle, MinStepAngle, MaxStepAngle, true);
}
