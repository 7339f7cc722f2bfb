// How a character finds its ground, and decides whether it can stand there.

#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "movement/physics/custom_utilities.h"
#include "platform/physics/physics_2d.h"

using namespace CharacterConstants;

namespace {

constexpr float kAngleNoise = 0.01f;  // so that a slope built at exactly the limit can be stood on
constexpr float kEdgeProbeLength = 0.2f;
constexpr float kForcedGroundingShareOfHeight = 0.8f;

}  // namespace

CharacterActorState CharacterActor::StateOf(bool grounded, bool stable) {
  using enum CharacterActorState;
  return !grounded ? NotGrounded : stable ? StableGrounded : UnstableGrounded;
}

Ref<Transform> CharacterActor::GroundTransform() const {
  return IsGrounded() ? &GroundObject()->GetTransform() : nullptr;
}

bool CharacterActor::IsWalkable(float slopeAngle) const { return slopeAngle <= slopeLimit + kAngleNoise; }

// Layer and kind of ground are judged before the slope. A character who was stable at the last
// flag update is judged by the stored stable normal, which at an edge may be flatter than the
// contact. Landing uses the contact normal instead, unless useStableEdgeWhenLanding is set.
bool CharacterActor::IsStable() const {
  const SceneObject* ground = characterCollisionInfo.groundObject.Get();
  if (!ground || !EvaluateGroundStability(ground->GetTransform())) return false;
  return IsWalkable(WasStable || useStableEdgeWhenLanding ? GroundSlopeAngle()
                                                          : Math::Angle(Up(), GroundContactNormal()));
}

bool CharacterActor::EvaluateGroundStability(const Transform& ground) const {
  return stableLayerMask.Contains(ground.Owner().Layer()) &&
         (allowCharactersAsStableSurfaces || !ground.GetComponent<CharacterActor>());
}

Vec3 CharacterActor::AlongGround(Vec3 vector) const {
  return CustomUtilities::ProjectOnTangent(vector, GroundStableNormal(), Up());
}

// At an edge the contact normal can lean although a walkable surface lies beside it. Two walkable
// sides give up while the contact is below the limit; otherwise the upper side wins over the
// lower, and the contact normal is left when neither can be walked on. With a limit of 45, sides
// of 10 and 80 give the upper normal, even for a contact at 60.
Vec3 CharacterActor::GetGroundSlopeNormal(const CollisionInfo& collision) const {
  if (!collision.isAnEdge) return collision.hitInfo.normal;
  const bool upper = IsWalkable(collision.edgeUpperSlopeAngle);
  const bool lower = IsWalkable(collision.edgeLowerSlopeAngle);
  if (upper && lower && collision.contactSlopeAngle < slopeLimit) return Up();
  return upper ? collision.edgeUpperNormal : lower ? collision.edgeLowerNormal : collision.hitInfo.normal;
}

void CharacterActor::UpdateStabilityFlags() {
  const bool grounded = IsGrounded();
  // Read before WasStable is overwritten, because IsStable depends on it. The HasBecome flags
  // compare with the previous call, so a second call with nothing changed clears them.
  const bool stable = IsStable();
  HasBecomeGrounded = grounded && !WasGrounded;
  HasBecomeStable = stable && !WasStable;
  HasBecomeNotGrounded = !grounded && WasGrounded;
  HasBecomeUnstable = !stable && WasStable;
  WasGrounded = grounded;
  WasStable = stable;
}

void CharacterActor::ForceGrounded() {
  if (!CanEnterGroundedState()) return;
  const CollisionInfo& collision = characterCollisions.CheckForGround(
      Position(), kForcedGroundingShareOfHeight * BodySize.y, stepDownDistance, MovementFilter());
  if (!collision.hitInfo.hit || !IsWalkable(Math::Angle(Up(), GetGroundSlopeNormal(collision)))) return;
  SetPosition(Position() + collision.displacement);
  SetGroundInfo(collision);
  RecordGroundReference(Position());
}

void CharacterActor::ForceNotGrounded(int frames) {
  forceNotGroundedFrames = frames;
  // Asked while the ground is still known, since the reset below would turn the answer to false.
  // The flags are updated before the reset too, so that WasGrounded remembers the ground being
  // left and the next update can report the loss.
  inheritVelocityFlag = IsAllowedToFollowRigidbodyReference();
  UpdateStabilityFlags();
  characterCollisionInfo.ResetGroundInfo();
  forceNotGroundedFlag = true;
}

void CharacterActor::ProbeGround(float dt) {
  const HitInfoFilter anyGround{ObstaclesLayerMask()};
  CollisionInfo collision = characterCollisions.CheckForGround(Position(), StepOffset(), stepDownDistance, anyGround);
  if (!collision.hitInfo.hit) {
    // Sets the flags without which the inherited velocity would not be added.
    ForceNotGrounded();
    ProcessInheritedVelocity();
    return;
  }

  const bool unstableHit = !IsWalkable(Math::Angle(Up(), GetGroundSlopeNormal(collision))) ||
                           !EvaluateGroundStability(*collision.hitInfo.transform);
  Vec3 newPosition = Position() + collision.displacement;
  if (edgeCompensation && collision.isAnEdge && IsWalkable(collision.edgeUpperSlopeAngle)) {
    // Lifts the character to the height of the edge itself: with the contact at 1.0 and the new
    // position at 0.9, it rises by 0.1.
    newPosition += Math::Project(collision.hitInfo.point - newPosition, Up());
  }
  // Only a rise of more than the skin width is checked, as that is where a step can push the body
  // into an obstacle. One-way platforms do not count.
  const bool steppedIntoSomething =
      ToLocal(newPosition - Position()).y > SkinWidth &&
      characterCollisions.CheckOverlap(newPosition, StepOffset(), {ObstaclesWithoutOWPLayerMask()});

  if (steppedIntoSomething || unstableHit) {
    if (preventBadSteps && WasGrounded) {
      // Undoes the step by replaying the frame from where it began, shifted by the ground's own
      // travel. The full body is cast this time, so that the obstacle blocks instead of being
      // climbed.
      const Vec3 start = preSimulationPosition + GroundVelocity * dt;
      newPosition = start;
      StableCollideAndSlide(newPosition, AlongGround(InputVelocity * dt), true);
      // In 2D the velocity becomes what the replay really covered: 0.05 in 0.02 s gives 2.5.
      if (Is2D()) SetVelocity(dt > 0 ? (newPosition - start) / dt : Vec3(0));
    }
    collision = characterCollisions.CheckForGroundRay(newPosition, anyGround);
  }
  SetGroundInfo(collision);
  // The ground is recorded even when it is unstable, but the character is moved onto it only when
  // IsStable accepts what was just recorded.
  if (IsStable()) SetPosition(newPosition);
}

void CharacterActor::UnstableProbeGround(Vec3& position, float dt) {
  const CollisionInfo collision =
      CanEnterGroundedState() ? characterCollisions.CheckForGround(position, StepOffset(), GroundPredictionDistance,
                                                                   {ObstaclesWithoutOWPLayerMask()})
                              : CollisionInfo();
  const HitInfo& hit = collision.hitInfo;
  PredictedGround = hit.hit ? &hit.transform->Owner() : nullptr;
  PredictedGroundDistance = glm::length(collision.displacement);
  if (!hit.hit || PredictedGroundDistance > GroundCheckDistance) {
    // Touching time must be unbroken, so separate brushes against the ground do not add up to a
    // landing.
    unstableGroundContactTime = 0;
    characterCollisionInfo.ResetGroundInfo();
    return;
  }
  unstableGroundContactTime += dt;
  // A rising character is not pulled down by a surface it passes, unless contact lasts long
  // enough, the surface is a rigidbody or detectGroundWhileAscending is set.
  if (detectGroundWhileAscending || !IsAscending() || unstableGroundContactTime >= MaxUnstableGroundContactTime ||
      hit.IsRigidbody()) {
    position += collision.displacement;
    SetGroundInfo(collision);
  }
}

void CharacterActor::SetGroundInfo(CollisionInfo collision, bool setGroundContact) {
  const HitInfo& hit = collision.hitInfo;
  // Compared before groundObject is replaced below, as GroundTransform still gives the old ground.
  // OnNewGroundEnter therefore also runs while the old ground info is in place.
  if (hit.transform != GroundTransform()) {
    groundRigidbodyComponent = CustomUtilities::GetOrRegisterValue(groundRigidbodyComponents, hit.transform);
    OnNewGroundEnter();
  }
  CharacterCollisionInfo& info = characterCollisionInfo;
  if (!hit.transform) return info.ResetGroundInfo();

  info.isOnEdge = collision.isAnEdge;
  info.edgeAngle = collision.edgeAngle;
  info.groundContactPoint = hit.point;
  if (Is2D()) info.groundContactPoint.z = Position().z;
  // A contact at 90 degrees or more cannot serve as a floor normal, so up stands in for it.
  info.groundContactNormal = collision.contactSlopeAngle < 90 ? hit.normal : Up();
  info.groundStableNormal = GetGroundSlopeNormal(collision);
  info.groundSlopeAngle = Math::Angle(Up(), info.groundStableNormal);
  info.groundObject = hit.transform->Owner();
  info.groundLayer = hit.layer;
  info.groundCollider2D = hit.collider2D;
  info.groundCollider3D = hit.collider3D;
  info.groundRigidbody2D = hit.rigidbody2D;
  info.groundRigidbody3D = hit.rigidbody3D;
  if (!setGroundContact) return;

  // Needs the ground bodies stored above, because the velocity is read from the current ground.
  // The contact also keeps it relative to the character: ground at 3 and character at 1 give 2.
  const Vec3 pointVelocity = GetGroundPointVelocity(hit.point);
  Contact& contact =
      GroundContacts.emplace_back(hit.point, info.groundContactNormal, pointVelocity, pointVelocity - Velocity());
  contact.collider2D = hit.collider2D;
  contact.collider3D = hit.collider3D;
  contact.gameObject = info.groundObject;
}

// Edges

bool CharacterActor::GetCurrentEdge(Vec3& edgePoint) const {
  edgePoint = IsOnEdge() ? GroundContactPoint() + Forward() * EdgeDetectionOffset : Vec3(0);
  return IsOnEdge();
}

void CharacterActor::ApplyGravity(float gravity, float dt) {
  if (!IsStable()) SetVerticalVelocity(VerticalVelocity() - Up() * gravity * dt);
}

bool CharacterActor::IsPointOnGround2D(Vec3 point) const {
  // Starts a skin width above the point, so that a point lying exactly on the surface is still
  // found.
  return static_cast<bool>(
      Physics2D::Raycast(Vec2(point) + Vec2(0, SkinWidth), {0, -1}, kEdgeProbeLength, Layers::TerrainMask));
}

bool CharacterActor::WillFallIfContinueMoving(Vec3 direction) const {
  Vec3 edgePoint;
  // The edge must lie in the direction of movement; walking away from it, or a zero direction,
  // gives false.
  return GetCurrentEdge(edgePoint) && glm::dot(direction, edgePoint - Position()) > 0 && !IsPointOnGround2D(edgePoint);
}
