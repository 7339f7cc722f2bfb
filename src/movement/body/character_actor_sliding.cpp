// How a character turns the velocity that it was given into a move through free space.

#include "movement/body/character_actor.h"
#include "movement/physics/custom_utilities.h"
#include "movement/physics/physics_component.h"
#include "platform/physics/physics_2d.h"

using namespace CharacterConstants;

// Bodies are left out because StopAtBodies deals with them; one-way platforms are added even if
// the body's own collision mask lacks them.
LayerMask CharacterActor::ObstaclesLayerMask() const {
  return (physicsComponent->CollisionLayerMask() & ~bodiesLayerMask) | oneWayPlatformsLayerMask;
}

LayerMask CharacterActor::ObstaclesWithoutOWPLayerMask() const {
  return physicsComponent->CollisionLayerMask() & ~(bodiesLayerMask | oneWayPlatformsLayerMask);
}

HitInfoFilter CharacterActor::MovementFilter() const {
  return {.collisionLayerMask = ObstaclesLayerMask(), .ignorePhysicsLayerMask = oneWayPlatformsLayerMask};
}

bool CharacterActor::CanPush(const HitInfo& hit) const {
  return canPushDynamicRigidbodies && hit.IsDynamicRigidbody() && pushableRigidbodyLayerMask.Contains(hit.layer);
}

void CharacterActor::SweepAndTeleport(Vec3 destination, const HitInfoFilter& filter) {
  SetPosition(Position() + characterCollisions.CastBody(Position(), destination - Position(), 0, filter).displacement);
}

void CharacterActor::ProcessVelocity(float dt) {
  Vec3 position = Position();
  if (IsStable()) {
    ApplyWeight(GroundContactPoint());
    // Stable ground bears the character, so leftover falling speed must not enter the move along
    // the slope.
    SetVerticalVelocity(Vec3(0));
    StableCollideAndSlide(position, StopAtBodies(AlongGround(Velocity() * dt)), false);
    // Uses the planned position, not the present one, so that FollowGround keeps this frame's
    // walking when it places the character again.
    RecordGroundReference(position);
  } else {
    ProcessInheritedVelocity();
    UnstableCollideAndSlide(position, Velocity() * dt);
  }
  GetRigidbodyComponent().Move(position, dt);
}

// Shortens a 2D move so that it ends where the nearest body ahead begins. With both bodies 1 wide,
// centres 1.4 apart and a wanted move of 1, the room is 0.4, and the whole displacement is scaled
// by it so that its slope is kept. A zero x returns early, which also avoids dividing by zero.
Vec3 CharacterActor::StopAtBodies(Vec3 displacement) const {
  const LayerMask bodies = bodiesLayerMask & physicsComponent->CollisionLayerMask();
  if (bodies.IsEmpty() || !Is2D() || displacement.x == 0) return displacement;
  const float wanted = std::abs(displacement.x);
  const float heading = displacement.x > 0 ? 1 : -1;
  float room = wanted;
  const Vec2 middle = Vec2(Center()) + Vec2(displacement.x / 2, 0);
  for (const Ref<Collider2D>& other : Physics2D::OverlapBox(middle, BodySize + Vec2(wanted, 0), 0, bodies)) {
    const Bounds body = other->GetBounds();
    const float ahead = (body.center.x - Position().x) * heading;
    // Bodies level with or behind the character are passed over, so two that overlap can still
    // walk apart. Clamping to the room left so far keeps the tightest limit.
    if (ahead > 0) room = std::clamp(ahead - (body.size.x + BodySize.x) / 2, 0.0f, room);
  }
  return displacement * (room / wanted);
}

void CharacterActor::StableCollideAndSlide(Vec3& position, Vec3 displacement, bool useFullBody) {
  const HitInfoFilter filter = MovementFilter();
  Vec3 lastWall(0);
  for (int iteration = 0; iteration < MaxSlideIterations; ++iteration) {
    // Unless the full body is asked for, the cast leaves out the step height, so low steps do not
    // block; ProbeGround settles the height afterwards.
    const CollisionInfo& collision =
        characterCollisions.CastBody(position, displacement, useFullBody ? 0 : StepOffset(), filter);
    const HitInfo& hit = collision.hitInfo;
    const bool standsOnIt = Is2D() ? hit.rigidbody2D == GroundRigidbody2D() : hit.rigidbody3D == GroundRigidbody3D();
    // A pushable body is walked into and left to the simulation, except the one being stood on,
    // which must not be pushed by its own rider.
    if (!hit.hit || CheckOneWayPlatformLayerMask(collision) || (CanPush(hit) && !standsOnIt)) {
      position += displacement;
      return;
    }
    if (Is2D() || !slideOnWalls) {
      if (!WallCollision()) position += collision.displacement;
      return;
    }
    position += collision.displacement;
    displacement =
        CustomUtilities::DeflectVector(displacement - collision.displacement, GroundStableNormal(), hit.normal);
    // The deflected rest heads back into the previous wall, so going on would bounce between the
    // two. lastWall starts at zero, so the first wall cannot end the loop here.
    if (glm::dot(displacement, lastWall) < 0) return;  // wedged in a corner
    lastWall = hit.normal;
  }
}

void CharacterActor::UnstableCollideAndSlide(Vec3& position, Vec3 displacement) {
  HitInfoFilter filter = MovementFilter();
  // While the character is being kept off the ground, rigidbodies are ignored so that the one it
  // leaves cannot catch it.
  filter.ignoreRigidbodies = forceNotGroundedFrames != 0;
  Vec3 firstNormal(0);
  Vec3 secondNormal(0);
  for (int iteration = 0; iteration < MaxSlideIterations && !Math::Approximately(displacement, Vec3(0)); ++iteration) {
    const CollisionInfo& collision = characterCollisions.CastBody(position, displacement, 0, filter);
    const HitInfo& hit = collision.hitInfo;
    if (CheckOneWayPlatformLayerMask(collision)) return MeetOneWayPlatform(position, displacement, collision);
    if (!hit.hit || hit.IsKinematicRigidbody() || CanPush(hit)) {
      position += displacement;  // The simulation settles what happens between two bodies.
      return;
    }

    position += collision.displacement;
    displacement -= collision.displacement;
    // The first surface leaves a plane to slide in, the second only the line where both meet. A
    // floor facing y and then a wall facing x turn (1, -1, 2) into (1, 0, 2) and then (0, 0, 2).
    // Later hits only shorten what is left.
    if (firstNormal == Vec3(0)) {
      firstNormal = hit.normal;
      displacement = SlideAlong(displacement, collision);
    } else if (secondNormal == Vec3(0)) {
      secondNormal = hit.normal;
      displacement = Math::Project(displacement, CustomUtilities::GetPerpendicularDirection(firstNormal, secondNormal));
    }
  }
}

Vec3 CharacterActor::SlideAlong(Vec3 displacement, const CollisionInfo& collision) const {
  const Vec3 slide = Math::ProjectOnPlane(displacement, collision.hitInfo.normal);
  // Surfaces at 90 degrees or more are walls or ceilings and slide as usual; only slopes between
  // the limit and 90 are kept from being climbed.
  const bool tooSteep = !IsWalkable(collision.contactSlopeAngle) && collision.contactSlopeAngle < 90;
  if (!preventUnstableClimbing || !tooSteep) return slide;
  const Vec3 vertical = Math::Project(displacement, Up());
  // Rising against a steep slope keeps just the upward part, so pushing into it gains no extra
  // height.
  if (ToLocal(displacement).y > 0) return vertical;
  // Running hard into the slope while falling would be deflected upwards, and so climb it hop by hop.
  return ToLocal(slide).y > 0 ? Math::ProjectOnPlane(vertical, collision.hitInfo.normal) : slide;
}

// One-way platforms

bool CharacterActor::IsGroundAOneWayPlatform() const {
  return IsGrounded() && oneWayPlatformsLayerMask.Contains(GroundObject()->Layer());
}

bool CharacterActor::CheckOneWayPlatformLayerMask(const CollisionInfo& collisionInfo) const {
  return collisionInfo.hitInfo.hit && oneWayPlatformsLayerMask.Contains(collisionInfo.hitInfo.layer);
}

// Tells whether the platform was met from above, by the angle between up and the line from the
// contact to the bottom centre. An arc of 120 accepts up to 60 either way: a contact straight
// below gives 0, one level with the centre gives 90 and is refused.
bool CharacterActor::CheckOneWayPlatformCollision(Vec3 contactPoint, Vec3 characterPosition) const {
  const Vec3 toCenter = GetBottomCenter(characterPosition) - contactPoint;
  const float angle = Is2D() ? Math::Angle(Vec2(toCenter), Vec2(Up())) : Math::Angle(toCenter, Up());
  return angle <= oneWayPlatformsValidArc / 2;
}

void CharacterActor::MeetOneWayPlatform(Vec3& position, Vec3 displacement, CollisionInfo collision) {
  if (!CheckOneWayPlatformCollision(collision.hitInfo.point, position + collision.displacement)) {
    // Met from below or the side, the platform does not block and the whole move goes through.
    position += displacement;
    return;
  }
  position += collision.displacement;
  // Has to come before RecordGroundReference, which measures the offset from the ground stored
  // here. The touchdown is applied at once, while the slide along the surface goes back to the
  // caller through position.
  SetGroundInfo(collision);
  SetPosition(position);
  position += Math::ProjectOnPlane(displacement - collision.displacement, collision.hitInfo.normal);
  RecordGroundReference(position);
}
