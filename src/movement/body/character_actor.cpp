/*
 * Runs a character's physics step in two halves around the simulation. The first half records the
 * requested velocity, cuts it down and fits the collider; the second reads the contacts, finds or
 * follows the ground, settles which velocity to keep and raises the state events. Both halves
 * share characterCollisionInfo, whose ground object decides whether the character is grounded. The
 * order inside each half matters, since later steps read the stability, position and velocity that
 * earlier ones leave. Resizing and teleporting work on the same position and collider between
 * steps.
 */
#include "movement/body/character_actor.h"

#include "movement/body/animator_link.h"
#include "movement/physics/collider_component.h"
#include "movement/physics/custom_utilities.h"
#include "movement/physics/physics_component.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_base.h"

REGISTER_COMPONENT(CharacterActor)

using namespace CharacterConstants;

namespace {

// Just under 90, so that an upright wall does not count as ground.
constexpr float kGroundContactMaxAngle = 89;
constexpr size_t kUsualContactCount = 10;

}  // namespace

CharacterBody& CharacterActor::GetCharacterBody() const {
  // Fetched on demand because OnBind already needs the body's size, before OnCreate has run.
  if (!characterBody) characterBody = Owner().GetOrAddComponent<CharacterBody>();
  return *characterBody;
}

const std::vector<Contact>& CharacterActor::Contacts() const { return physicsComponent->Contacts; }

const std::vector<Trigger>& CharacterActor::Triggers() const { return physicsComponent->Triggers; }

Task<> CharacterActor::ActivateHitBox(bool isActive, float delayActive, CancelToken cancellationToken) {
  // The wait ends early if either the caller cancels or the character is destroyed.
  co_await Delay(delayActive, cancellationToken | DestroyToken());
  GetColliderComponent().SetEnabled(isActive);
}

void CharacterActor::SetUpRootMotion(bool updateRootPosition, bool updateRootRotation) {
  SetUpRootMotion(updateRootPosition, rootMotionVelocityType, updateRootRotation, rootMotionRotationType);
}

void CharacterActor::SetUpRootMotion(bool updateRootPosition, RootMotionVelocityType velocityType,
                                     bool updateRootRotation, RootMotionRotationType rotationType) {
  UseRootMotion = true;
  UpdateRootPosition = updateRootPosition;
  rootMotionVelocityType = velocityType;
  UpdateRootRotation = updateRootRotation;
  rootMotionRotationType = rotationType;
}

void CharacterActor::UpdateDynamicRootMotionPosition(const AnimatorLink& link) {
  const Vec3 velocity = link.DeltaPosition() / Clock::DeltaTime();
  switch (rootMotionVelocityType) {
    case RootMotionVelocityType::SetVelocity:
      return SetVelocity(velocity);
    case RootMotionVelocityType::SetPlanarVelocity:
      return SetPlanarVelocity(velocity);
    case RootMotionVelocityType::SetVerticalVelocity:
      return SetVerticalVelocity(velocity);
  }
}

bool CharacterActor::IsFacing(const Transform& target) const {
  return IsFacing(GetTransform().Position(), target.Position());
}

bool CharacterActor::IsFacing(Vec3 currentPos, Vec3 targetPos) const {
  return IsFacingRight() ? currentPos.x < targetPos.x : currentPos.x > targetPos.x;
}

// Life

void CharacterActor::OnBind() {
  BodySize = DefaultBodySize();
  // Keeps the step height between the centres of the two round ends. For a body 1 wide and 2 high
  // the upper limit is 1.5, and the lower is 0.5 plus ColliderMinBottomOffset, so StepOffset comes
  // out no smaller than that offset.
  stepUpDistance = Math::Clamp(stepUpDistance, ColliderMinBottomOffset + BodySize.x / 2, BodySize.y - BodySize.x / 2);
  for (float* setting :
       {&maxGroundVelocityChange, &inheritedGroundPlanarVelocityThreshold, &inheritedGroundPlanarVelocityMultiplier,
        &inheritedGroundVerticalVelocityThreshold, &inheritedGroundVerticalVelocityMultiplier}) {
    CustomUtilities::SetPositive(*setting);
  }
}

void CharacterActor::OnCreate() {
  PhysicsActor::OnCreate();
  BodySize = DefaultBodySize();
  GetColliderComponent();

  RigidbodyComponent& body = GetRigidbodyComponent();
  body.SetKinematic(false);
  // Gravity and drag inside the simulation would change the velocity there and be counted in
  // ExternalVelocity.
  body.SetUseGravity(false);
  body.SetMass(GetCharacterBody().mass);
  body.SetLinearDrag(0);
  body.SetAngularDrag(0);
  body.SetConstraints(RigidbodyConstraints::FreezeRotation);

  physicsComponent = PhysicsComponent::CreateInstance(Owner());
  characterCollisions.Initialize(*this, *physicsComponent);
  groundTrigger = physicsComponent->AddFeeler({0, BodySize.x / 2 - GroundTriggerOffset, 0}, BodySize.x / 2);
  for (auto* contacts : {&WallContacts, &HeadContacts, &GroundContacts}) contacts->reserve(kUsualContactCount);
}

void CharacterActor::OnEnable() {
  PhysicsActor::OnEnable();
  OnTeleport.Subscribe(this, &CharacterActor::OnTeleportMethod).Until(DisableToken());
}

void CharacterActor::OnStart() {
  PhysicsActor::OnStart();
  // Only for its side effect: a one-way platform that it starts inside of must not push it out.
  characterCollisions.CheckOverlap(Position(), 0, MovementFilter());
  if (forceGroundedAtStart) ForceGrounded();
  // Comes after ForceGrounded because the collider's shape depends on whether the character is
  // stable.
  SetColliderSize();
  ActivateHitBox(true).Forget();
}

void CharacterActor::OnTeleportMethod() {
  if (resetVelocityOnTeleport) SetVelocity(Vec3(0));
  // Following the ground, and taking back a bad step, start from where a teleport has put him.
  preSimulationPosition = Position();
  RecordGroundReference(Position());
}

// Size

void CharacterActor::SetSize(Vec2 size, SizeReferenceType reference) {
  const float share = reference == SizeReferenceType::Top ? 1 : reference == SizeReferenceType::Center ? 0.5f : 0;
  // Shrinking from 2 to 1 high moves the foot up by 1 for Top, by 0.5 for Center and not at all
  // for Bottom, which keeps the named part in place.
  SetPosition(Position() + Up() * (BodySize.y - size.y) * share);
  BodySize = size;
  SetColliderSize();
}

bool CharacterActor::CheckSize(Vec3 position, Vec2 size) {
  return characterCollisions.CheckBodySize(size, position, {ObstaclesWithoutOWPLayerMask(), true});
}

bool CharacterActor::CheckAndSetSize(Vec2 size, SizeReferenceType reference) {
  if (!CheckSize(size)) return false;
  SetSize(size, reference);
  return true;
}

bool CharacterActor::CheckAndInterpolateSize(Vec2 targetSize, float lerpFactor, SizeReferenceType reference) {
  // The full target is tested although this call goes only part of the way, so a change that could
  // not finish does not start.
  if (!CheckSize(targetSize)) return false;
  SetSize(Math::Lerp(BodySize, targetSize, lerpFactor), reference);
  return true;
}

bool CharacterActor::CheckAndInterpolateHeight(float targetHeight, float lerpFactor, SizeReferenceType reference) {
  return CheckAndInterpolateSize({DefaultBodySize().x, targetHeight}, lerpFactor, reference);
}

/// A standing character's collider floats above the steps that its casts lift it over.
void CharacterActor::SetColliderSize() {
  // The top stays put while the bottom rises. At 0.6 wide, 1.8 high and a step of 0.5, StepOffset
  // is 0.2; if that exceeds the minimum, the collider is 1.6 high with its centre at 1.0. Off
  // stable ground it reaches down to the foot.
  const float bottomOffset = IsStable() ? std::max(StepOffset(), ColliderMinBottomOffset) : 0;
  const float height = BodySize.y - bottomOffset;
  GetColliderComponent().SetSize({BodySize.x, height, BodySize.x});
  GetColliderComponent().SetOffset({0, bottomOffset + height / 2, 0});
}

// The step

void CharacterActor::PreSimulationUpdate(float dt) {
  UpdateStabilityFlags();
  physicsComponent->ClearContacts();
  // Must be read before ProcessVelocity changes it, since KeepVelocity may restore it.
  InputVelocity = Velocity();
  if (alwaysNotGrounded && WasGrounded) ForceNotGrounded();
  if (!IsKinematic()) ProcessVelocity(dt);
  // Refitted here because leaving the ground or moving may have changed the stability.
  SetColliderSize();
  PreSimulationVelocity = Velocity();
  preSimulationPosition = Position();
  groundTrigger->SetEnabled(useGroundTrigger);
}

void CharacterActor::PostSimulationUpdate(float dt) {
  // Comes before the contacts, whose angles are measured from the up direction.
  HandleRotation();
  UpdateContacts();
  PostSimulationVelocity = Velocity();
  // Taken before KeepVelocity may overwrite what the simulation left.
  ExternalVelocity = PostSimulationVelocity - PreSimulationVelocity;

  PreGroundProbingPosition = PostGroundProbingPosition = Position();
  if (!IsKinematic() && !IsStable()) {
    Vec3 position = Position();
    UnstableProbeGround(position, dt);
    RecordGroundReference(position);
    SetPosition(position);
  }
  // Not an else: a character that the probe above has just landed goes on to follow and probe its
  // ground in the same step.
  if (!IsKinematic() && IsStable()) {
    FollowGround(dt);
    PreGroundProbingPosition = Position();
    // Asked again because following the ground can end with the character no longer stable.
    if (IsStable()) ProbeGround(dt);
    PostGroundProbingPosition = Position();
  }
  GroundProbingDisplacement = PostGroundProbingPosition - PreGroundProbingPosition;

  KeepVelocity();
  const bool stable = IsStable();
  StableElapsedTime = stable ? StableElapsedTime + dt : 0;
  UnstableElapsedTime = stable ? 0 : UnstableElapsedTime + dt;
  GroundedTime = IsGrounded() ? GroundedTime + dt : 0;
  NotGroundedTime = IsGrounded() ? 0 : NotGroundedTime + dt;
  // Raised once velocity and timers are settled, so subscribers read the values this step ends
  // with.
  RaiseStateEvents();

  // Counted down at the end, so a count of 3 set before a step keeps CanEnterGroundedState false
  // through three steps and frees the fourth.
  if (forceNotGroundedFrames > 0) --forceNotGroundedFrames;
  forceNotGroundedFlag = inheritVelocityFlag = false;
}

void CharacterActor::HandleRotation() {
  if (!constraintRotation) return;
  if (upDirectionReference) {
    Vec3 towards = upDirectionReference->Position() - Position();
    if (Is2D()) towards.z = 0;
    // With the reference at the origin and the character at (0, 5), towards is (0, -5); Away turns
    // that into an up of (0, 1).
    constraintUpDirection =
        Math::Normalized(upDirectionReferenceMode == VerticalReferenceMode::Away ? -towards : towards);
  }
  SetUp(constraintUpDirection);
}

void CharacterActor::UpdateContacts() {
  for (auto* contacts : {&WallContacts, &HeadContacts, &GroundContacts}) contacts->clear();
  for (const Contact& contact : Contacts()) {
    const float angle = Math::Angle(Up(), contact.normal);
    // The tests are independent, as one contact can belong to two lists: 88 degrees counts as
    // ground, and also as a wall if the tolerance reaches 2.
    if (CustomUtilities::isCloseTo(angle, 90, WallContactAngleTolerance)) WallContacts.push_back(contact);
    if (angle >= HeadContactMinAngle) HeadContacts.push_back(contact);
    if (angle <= kGroundContactMaxAngle) GroundContacts.push_back(contact);
  }

  const auto take = [&](const Contact& first, bool& colliding, Contact& contact, float& angle, const auto& onHit) {
    contact = first;
    angle = Math::Angle(Up(), first.normal);
    // The contact and angle are refreshed in each step of a lasting touch, but the event is raised
    // only when the flag was still down.
    if (!std::exchange(colliding, true)) onHit(contact);
  };
  CharacterCollisionInfo& info = characterCollisionInfo;
  if (WallContacts.empty()) {
    info.ResetWallInfo();
  } else {
    take(WallContacts.front(), info.wallCollision, info.wallContact, info.wallAngle, OnWallHit);
  }
  if (HeadContacts.empty()) {
    info.ResetHeadInfo();
  } else {
    take(HeadContacts.front(), info.headCollision, info.headContact, info.headAngle, OnHeadHit);
  }
}

void CharacterActor::KeepVelocity() {
  const bool stable = IsStable();
  // UsePostSimulationVelocity needs no branch below, because the body already has that velocity.
  const CharacterVelocityMode mode = stable ? stablePostSimulationVelocity : unstablePostSimulationVelocity;
  if (mode == CharacterVelocityMode::UseInputVelocity) SetVelocity(InputVelocity);
  if (mode == CharacterVelocityMode::UsePreSimulationVelocity) SetVelocity(PreSimulationVelocity);
  if (stable) {
    // The next step drops the vertical part, which would cost speed at every step along a slope.
    if (WasStable && mode != CharacterVelocityMode::UseInputVelocity) {
      // A velocity of 4 along and 3 up has length 5, so the planar part is stretched from 4 to 5.
      // WasStable keeps a landing from turning fall speed into running speed.
      SetPlanarVelocity(CustomUtilities::ChangeMagnitude(PlanarVelocity(), glm::length(Velocity())));
    }
    // The old value moves to PreviousGroundVelocity in the same statement, which
    // GroundDeltaVelocity relies on.
    PreviousGroundVelocity = std::exchange(GroundVelocity, GetGroundPointVelocity(GroundContactPoint()));
  }
  if (IsGrounded()) LastGroundedVelocity = Velocity();
}

void CharacterActor::RaiseStateEvents() {
  if (HasBecomeGrounded) OnGroundedStateEnter(LocalVelocity());
  if (HasBecomeNotGrounded) OnGroundedStateExit();
  if (HasBecomeStable) OnStableStateEnter(LocalVelocity());
  if (HasBecomeUnstable) OnStableStateExit();
}
