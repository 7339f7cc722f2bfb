// How a character rides ground that moves, and what it takes along when it leaves.

#include "movement/body/character_actor.h"
#include "movement/physics/collider_component.h"
#include "movement/physics/custom_utilities.h"
#include "movement/physics/physics_component.h"
#include "movement/physics/spaces.h"
#include "platform/core/clock.h"

namespace {

/// Ground that jerks within this angle of up throws its rider into the air.
constexpr float kLaunchAngle = 45;
constexpr int kPushOutPasses = 2;

}  // namespace

bool CharacterActor::IsGroundAKinematicRigidbody() const {
  return ::IsKinematic(GroundRigidbody2D().Get()) || ::IsKinematic(GroundRigidbody3D().Get());
}

Ref<RigidbodyComponent> CharacterActor::GroundRigidbodyComponent() {
  if (!IsStable()) groundRigidbodyComponent = nullptr;
  return groundRigidbodyComponent;
}

// A body's own position goes before the transform's, which serves only for ground without a body.
// A 2D body has no depth, so z comes from its transform.
Vec3 CharacterActor::GroundPosition() const {
  if (const Ref<Rigidbody2D> body = GroundRigidbody2D()) return {body->Position(), body->GetTransform().Position().z};
  if (const Ref<Rigidbody3D> body = GroundRigidbody3D()) return body->Position();
  return IsGrounded() ? GroundTransform()->Position() : Vec3(0);
}

Quat CharacterActor::GroundRotation() const {
  if (const Ref<Rigidbody2D> body = GroundRigidbody2D()) return RotationZ(body->Rotation());
  if (const Ref<Rigidbody3D> body = GroundRigidbody3D()) return body->Rotation();
  return IsGrounded() ? GroundTransform()->Rotation() : Quat();
}

Vec3 CharacterActor::GetGroundPointVelocity(Vec3 point) const {
  if (const Ref<Rigidbody2D> body = GroundRigidbody2D()) return {body->GetPointVelocity(Vec2(point)), 0};
  return GroundRigidbody3D() ? GroundRigidbody3D()->GetPointVelocity(point) : Vec3(0);
}

Vec3 CharacterActor::GroundAcceleration() const { return GroundDeltaVelocity() / Clock::PhysicsStep(); }

bool CharacterActor::IsAllowedToFollowRigidbodyReference() const {
  const Ref<Rigidbody2D> body = GroundRigidbody2D();
  const bool canMove = body ? body->bodyType != BodyType::Static : IsGroundARigidbody();
  // IsStable is false without ground, so it has to be tested before the ground object's layer is
  // read.
  return canMove && supportDynamicGround && IsStable() && dynamicGroundLayerMask.Contains(GroundObject()->Layer());
}

// Keeps the character's offset from the ground for FollowGround to apply once the ground has
// moved. With ground at (5, 0) and the character at (7, 1) the offset is (2, 1); ground that moves
// to (6, 0) then carries the character to (8, 1).
void CharacterActor::RecordGroundReference(Vec3 position) {
  if (!IsAllowedToFollowRigidbodyReference()) return;
  preSimulationGroundRotation = GroundRotation();
  groundToCharacter = position - GroundPosition();
}

void CharacterActor::FollowGround(float dt) {
  if (!IsAllowedToFollowRigidbodyReference()) return;
  const auto isWithGround = [&](const Contact& contact) {
    if (!contact.isKinematicRigidbody) return false;
    if (contact.collider2D) return GroundRigidbody2D() == contact.collider2D->AttachedRigidbody();
    return contact.collider3D && GroundRigidbody3D() == contact.collider3D->AttachedRigidbody();
  };
  // Being carried is not being shoved.
  if (std::ranges::any_of(Contacts(), isWithGround)) SetVelocity(PreSimulationVelocity);

  // The turn since the reference was recorded: the present rotation times the inverse of the old
  // one. It also swings the offset, so a rider away from the pivot travels round it.
  const Quat groundTurn = GroundRotation() * glm::conjugate(preSimulationGroundRotation);
  Vec3 position = GroundPosition() + groundTurn * groundToCharacter;
  Quat rotation = Rotation();
  // Flattened against up, so that tilting ground turns the character's heading without tilting the
  // body.
  if (!Is2D() && rotateForwardDirection)
    rotation = Math::LookRotation(Math::ProjectOnPlane(groundTurn * Forward(), Up()), Up());

  // On landing, the part of the planar velocity that runs along the ground's motion is dropped, as
  // the ground now supplies it: (3, 0, 2) on ground moving along x leaves (0, 0, 2).
  if (!WasGrounded)
    SetPlanarVelocity(Math::ProjectOnPlane(PlanarVelocity(), GetGroundPointVelocity(GroundContactPoint())));

  // Ground that changes speed too sharply does not carry its rider along. The character goes on at
  // the ground's previous velocity, so 2 units a second over 0.02 s moves it by 0.04, and it
  // leaves the ground only if the new motion points near enough to up.
  if (!IsGroundAOneWayPlatform() && glm::length(GroundDeltaVelocity()) > maxGroundVelocityChange) {
    if (Math::Angle(GroundVelocity, Up()) < kLaunchAngle) ForceNotGrounded();
    SetVelocity(PreviousGroundVelocity);
    SetPosition(Position() + PreviousGroundVelocity * dt);
    SetRotation(rotation);
    return;
  }

  const PenetrationDelegate pushOut = [this](Vec3& at, Quat&, Transform& other, Vec3 direction, float distance) {
    RemovePenetrationAction(at, other, direction, distance);
  };
  int passes = 0;
  while (passes < kPushOutPasses && GetColliderComponent().ComputePenetration(position, rotation, pushOut)) ++passes;
  SetPosition(position);
  // The turn is applied only if the first pass found no overlap. Otherwise just the corrected
  // position is kept, since turning could press the body into the obstacle.
  if (passes == 0) SetRotation(rotation);
}

void CharacterActor::RemovePenetrationAction(Vec3& position, Transform& other, Vec3 direction, float distance) {
  // One-way platforms do not push a rider aside; their collision is switched off instead.
  if (oneWayPlatformsLayerMask.Contains(other.Owner().Layer())) return physicsComponent->IgnoreCollision(other, true);
  // The push is flattened onto the ground's plane so that it does not lift the character off or
  // press it in.
  position += CustomUtilities::ChangeMagnitude(Math::ProjectOnPlane(direction, GroundStableNormal()),
                                               distance + CharacterConstants::SkinWidth);
}

void CharacterActor::ProcessInheritedVelocity() {
  if (!forceNotGroundedFlag || !inheritVelocityFlag) return;
  const Vec3 vertical = Math::Project(GroundVelocity, Up());
  const Vec3 planar = GroundVelocity - vertical;
  Vec3 added(0);
  if (glm::length(planar) >= inheritedGroundPlanarVelocityThreshold)
    added += planar * inheritedGroundPlanarVelocityMultiplier;
  // A character already falling at least as fast as the ground rises gets no vertical share: with
  // ground rising at 3, a vertical velocity of -2 qualifies and -4 does not.
  if (glm::length(vertical) >= inheritedGroundVerticalVelocityThreshold &&
      LocalVelocity().y > -ToLocal(GroundVelocity).y) {
    added += vertical * inheritedGroundVerticalVelocityMultiplier;
  }
  SetVelocity(Velocity() + added);
  // Both are cleared so that a further call while the flags are still set adds nothing more.
  GroundVelocity = PreviousGroundVelocity = Vec3(0);
}

// Presses on the ground body at the point of contact, so weight off the centre can tip it. A mass
// of 2 with a weightGravity of 10 gives a force of 20.
void CharacterActor::ApplyWeight(Vec3 contactPoint) {
  if (!applyWeightToGround || !IsGroundARigidbody() || !applyWeightLayerMask.Contains(GroundObject()->Layer())) return;
  const Vec3 weight = -Up() * GetCharacterBody().mass * weightGravity;
  if (const Ref<Rigidbody2D> body = GroundRigidbody2D()) body->AddForceAtPosition(Vec2(weight), Vec2(contactPoint));
  if (const Ref<Rigidbody3D> body = GroundRigidbody3D()) body->AddForceAtPosition(weight, contactPoint);
}
