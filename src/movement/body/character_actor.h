#pragma once

#include <unordered_map>
#include <vector>

#include "movement/body/character_body.h"
#include "movement/body/character_collision_info.h"
#include "movement/body/character_collisions.h"
#include "movement/body/physics_actor.h"
#include "platform/core/task.h"

class PhysicsComponent;

ENUM(CharacterActorState, NotGrounded, StableGrounded, UnstableGrounded)
/// The part of the body that stays in place when its size changes.
ENUM(SizeReferenceType, Top, Center, Bottom)
/// Which velocity a character keeps after a step: the one it asked for, the one its casts allowed, or the one that
/// collisions left it with.
ENUM(CharacterVelocityMode, UseInputVelocity, UsePreSimulationVelocity, UsePostSimulationVelocity)
ENUM(VerticalReferenceMode, Towards, Away)

/// Says which way is up: towards or away from an object, or else a fixed direction.
struct VerticalAlignmentSettings {
  Ref<Transform> alignmentReference;
  VerticalReferenceMode referenceMode = VerticalReferenceMode::Away;
  Vec3 alignmentDirection{0, 1, 0};
  FIELDS(VerticalAlignmentSettings, alignmentReference, referenceMode, alignmentDirection)
};

/// The body of every hero and enemy: an upright capsule whose position is its foot. Whoever controls it sets its
/// velocity, gravity included. Before each physics step it cuts that down to a move that hits nothing, and after the
/// step it feels for the ground. See docs/characters.md.
class CharacterActor : public PhysicsActor {
 public:
  /// For how many steps a character that loses its ground does not look for more.
  static constexpr int kAirborneSteps = 3;

  // Settings

  LayerMask oneWayPlatformsLayerMask;
  /// A platform holds the character when it touches within this arc of its underside.
  float oneWayPlatformsValidArc = 175;

  float slopeLimit = 55;
  LayerMask stableLayerMask = LayerMask::Everything();
  bool allowCharactersAsStableSurfaces = true;
  bool preventUnstableClimbing = true;
  /// Takes a move back if it ends on something that cannot be stood on.
  bool preventBadSteps = true;
  /// From the foot. At least a little over half the width, since the round underside rides up that far by itself.
  float stepUpDistance = 0.5f;
  float stepDownDistance = 0.5f;

  bool alwaysNotGrounded = false;
  bool forceGroundedAtStart = true;
  bool useGroundTrigger = true;
  /// Keeps the foot level with a rim, instead of letting the round underside sink past it.
  bool edgeCompensation = false;
  bool useStableEdgeWhenLanding = true;
  bool detectGroundWhileAscending = false;

  bool supportDynamicGround = true;
  LayerMask dynamicGroundLayerMask = LayerMask::Everything();
  bool rotateForwardDirection = true;  // 3D only
  /// Ground whose velocity jumps by more than this in a step leaves the character behind.
  float maxGroundVelocityChange = 30;
  float inheritedGroundPlanarVelocityThreshold = 2;
  float inheritedGroundPlanarVelocityMultiplier = 1;
  float inheritedGroundVerticalVelocityThreshold = 2;
  float inheritedGroundVerticalVelocityMultiplier = 1;

  bool slideOnWalls = true;  // 3D only
  bool resetVelocityOnTeleport = true;
  CharacterVelocityMode stablePostSimulationVelocity = CharacterVelocityMode::UsePostSimulationVelocity;
  CharacterVelocityMode unstablePostSimulationVelocity = CharacterVelocityMode::UsePostSimulationVelocity;

  bool constraintRotation = true;
  Ref<Transform> upDirectionReference;
  VerticalReferenceMode upDirectionReferenceMode = VerticalReferenceMode::Away;
  Vec3 constraintUpDirection{0, 1, 0};

  /// On foot it cannot walk into a body on these layers, but always away from one. In the air it passes them.
  LayerMask bodiesLayerMask;
  bool canPushDynamicRigidbodies = true;
  LayerMask pushableRigidbodyLayerMask = LayerMask::Everything();
  bool applyWeightToGround = true;
  LayerMask applyWeightLayerMask = LayerMask::Everything();
  float weightGravity = CharacterConstants::DefaultGravity;

  // Parts

  CharacterBody& GetCharacterBody() const;
  RigidbodyComponent& GetRigidbodyComponent() const override { return GetCharacterBody().GetRigidbodyComponent(); }
  ColliderComponent& GetColliderComponent() const { return GetCharacterBody().GetColliderComponent(); }
  PhysicsComponent& GetPhysicsComponent() const { return *physicsComponent; }
  CharacterCollisions& GetCharacterCollisions() { return characterCollisions; }

  /// Switches the collider, by which it is hit, after a delay of at least a frame. Its casts go on either way.
  Task<> ActivateHitBox(bool isActive, float delayActive = 0, CancelToken cancellationToken = {});

  void SetUpRootMotion(bool updateRootPosition = true, bool updateRootRotation = true);
  void SetUpRootMotion(bool updateRootPosition, RootMotionVelocityType velocityType, bool updateRootRotation,
                       RootMotionRotationType rotationType);

  // Shape

  /// Width and height just now. Change it with `SetSize`.
  Vec2 BodySize{0};
  Vec2 DefaultBodySize() const { return GetCharacterBody().bodySize; }
  /// How much of the body's lower end passes over steps.
  float StepOffset() const { return std::max(stepUpDistance - BodySize.x / 2, 0.0f); }

  Vec3 GetCenter(Vec3 position) const { return position + Up() * (BodySize.y / 2); }
  Vec3 GetTop(Vec3 position) const { return position + Up() * (BodySize.y - CharacterConstants::SkinWidth); }
  Vec3 GetBottom(Vec3 position) const { return position + Up() * CharacterConstants::SkinWidth; }
  /// The centres of its two round ends.
  Vec3 GetTopCenter(Vec3 position, Vec2 size) const { return position + Up() * (size.y - size.x / 2); }
  Vec3 GetTopCenter(Vec3 position) const { return GetTopCenter(position, BodySize); }
  Vec3 GetBottomCenter(Vec3 position, Vec2 size, float bottomOffset = 0) const {
    return position + Up() * (size.x / 2 + bottomOffset);
  }
  Vec3 GetBottomCenter(Vec3 position, float bottomOffset = 0) const {
    return GetBottomCenter(position, BodySize, bottomOffset);
  }
  Vec3 GetBottomCenterToTopCenter(Vec2 size) const { return Up() * (size.y - size.x); }
  Vec3 GetBottomCenterToTopCenter() const { return GetBottomCenterToTopCenter(BodySize); }

  Vec3 Center() const { return GetCenter(Position()); }
  Vec3 Top() const { return GetTop(Position()); }
  Vec3 Bottom() const { return GetBottom(Position()); }
  Vec3 TopCenter() const { return GetTopCenter(Position()); }
  Vec3 BottomCenter() const { return GetBottomCenter(Position()); }
  Vec3 OffsettedBottomCenter() const { return GetBottomCenter(Position(), StepOffset()); }

  void SetSize(Vec2 size, SizeReferenceType reference);
  /// Each of the rest tells whether the size fits, and changes nothing when it does not.
  bool CheckSize(Vec3 position, Vec2 size);
  bool CheckSize(Vec2 size) { return CheckSize(Position(), size); }
  bool CheckAndSetSize(Vec2 size, SizeReferenceType reference);
  bool SetBodySize(Vec2 size) { return CheckAndSetSize(size, SizeReferenceType::Bottom); }
  bool CheckAndInterpolateSize(Vec2 targetSize, float lerpFactor, SizeReferenceType reference);
  bool CheckAndInterpolateHeight(float targetHeight, float lerpFactor, SizeReferenceType reference);

  // Facing

  bool IsFacingRight() const { return Forward().x > 0; }
  /// 1 to the right, -1 to the left.
  float FacingSign() const { return IsFacingRight() ? 1 : -1; }
  /// Something level with it in x is in front of neither facing.
  bool IsFacing(const Transform& target) const;
  bool IsFacing(Vec3 currentPos, Vec3 targetPos) const;
  void FacingTarget(Vec3 target) { SetYaw(Vec3(Position().x > target.x ? -1 : 1, 0, 0)); }

  // Ground

  bool IsGrounded() const { return static_cast<bool>(characterCollisionInfo.groundObject); }
  /// On ground that it can stand and walk on.
  bool IsStable() const;
  bool IsOnUnstableGround() const { return IsGrounded() && !IsWalkable(GroundSlopeAngle()); }
  CharacterActorState CurrentState() const { return StateOf(IsGrounded(), IsStable()); }
  CharacterActorState PreviousState() const { return StateOf(WasGrounded, WasStable); }

  bool CanEnterGroundedState() const { return !alwaysNotGrounded && forceNotGroundedFrames == 0; }
  /// Snaps to stable ground between its chest and `stepDownDistance` below its foot, if there is any.
  void ForceGrounded();
  /// Leaves the ground and does not look for it during so many physics steps. Every jump begins with this.
  void ForceNotGrounded(int frames = kAirborneSteps);
  void CancelForceNotGroundedFrame() { forceNotGroundedFrames = 0; }
  /// Speeds up its fall for one step, unless it stands on stable ground.
  void ApplyGravity(float gravity, float dt);

  Ref<SceneObject> GroundObject() const { return characterCollisionInfo.groundObject; }
  Ref<Transform> GroundTransform() const;
  Ref<Collider2D> GroundCollider2D() const { return characterCollisionInfo.groundCollider2D; }
  Ref<Collider3D> GroundCollider3D() const { return characterCollisionInfo.groundCollider3D; }
  Ref<Rigidbody2D> GroundRigidbody2D() const { return characterCollisionInfo.groundRigidbody2D; }
  Ref<Rigidbody3D> GroundRigidbody3D() const { return characterCollisionInfo.groundRigidbody3D; }
  Vec3 GroundContactPoint() const { return characterCollisionInfo.groundContactPoint; }
  Vec3 GroundContactNormal() const { return characterCollisionInfo.groundContactNormal; }
  Vec3 GroundStableNormal() const { return characterCollisionInfo.groundStableNormal; }
  float GroundSlopeAngle() const { return characterCollisionInfo.groundSlopeAngle; }

  bool IsOnEdge() const { return characterCollisionInfo.isOnEdge; }
  float EdgeAngle() const { return characterCollisionInfo.edgeAngle; }
  /// When it is on an edge, a point a little ahead of its ground contact; otherwise zero and false.
  bool GetCurrentEdge(Vec3& edgePoint) const;
  bool IsPointOnGround2D(Vec3 point) const;
  bool WillFallIfContinueMoving(Vec3 direction) const;

  /// The velocity laid along the ground.
  Vec3 StableVelocity() const { return AlongGround(Velocity()); }
  void SetStableVelocity(Vec3 velocity) { SetVelocity(AlongGround(velocity)); }

  // As the current step began.
  bool WasGrounded = false;
  bool WasStable = false;
  bool HasBecomeGrounded = false;
  bool HasBecomeStable = false;
  bool HasBecomeNotGrounded = false;
  bool HasBecomeUnstable = false;

  // For how long it has been so, on its own clock.
  float GroundedTime = 0;
  float NotGroundedTime = 0;
  float StableElapsedTime = 0;
  float UnstableElapsedTime = 0;

  /// The snap up or down a step that the last ground probe made, and its two ends.
  Vec3 GroundProbingDisplacement{0};
  Vec3 PreGroundProbingPosition{0};
  Vec3 PostGroundProbingPosition{0};
  /// What an airborne character would come down on. One-way platforms do not count.
  Ref<SceneObject> PredictedGround;
  float PredictedGroundDistance = 0;

  // One-way platforms

  bool IsGroundAOneWayPlatform() const;
  bool CheckOneWayPlatformLayerMask(const CollisionInfo& collisionInfo) const;
  /// Whether a platform that touches there would hold the character.
  bool CheckOneWayPlatformCollision(Vec3 contactPoint, Vec3 characterPosition) const;

  // Moving ground

  bool IsGroundARigidbody() const { return GroundRigidbody2D() || GroundRigidbody3D(); }
  bool IsGroundAKinematicRigidbody() const;
  Ref<RigidbodyComponent> GroundRigidbodyComponent();
  Vec3 GroundPosition() const;
  Quat GroundRotation() const;
  Vec3 GetGroundPointVelocity(Vec3 point) const;
  Vec3 GroundDeltaVelocity() const { return GroundVelocity - PreviousGroundVelocity; }
  Vec3 GroundAcceleration() const;
  bool IsGroundAscending() const { return ToLocal(GroundVelocity).y > 0; }

  Vec3 GroundVelocity{0};
  Vec3 PreviousGroundVelocity{0};

  // Obstacles

  LayerMask ObstaclesLayerMask() const;
  LayerMask ObstaclesWithoutOWPLayerMask() const;
  /// Moves up to the first obstacle on the way to `destination`. With nothing in the way it stays where it is.
  void SweepAndTeleport(Vec3 destination, const HitInfoFilter& filter);
  void SweepAndTeleport(Vec3 destination) { SweepAndTeleport(destination, {ObstaclesWithoutOWPLayerMask()}); }

  bool WallCollision() const { return characterCollisionInfo.wallCollision; }
  float WallAngle() const { return characterCollisionInfo.wallAngle; }
  const Contact& WallContact() const { return characterCollisionInfo.wallContact; }
  bool HeadCollision() const { return characterCollisionInfo.headCollision; }
  float HeadAngle() const { return characterCollisionInfo.headAngle; }
  const Contact& HeadContact() const { return characterCollisionInfo.headContact; }
  const std::vector<Contact>& Contacts() const;
  const std::vector<Trigger>& Triggers() const;
  /// The one entered last, or an empty one.
  Trigger CurrentTrigger() const { return Triggers().empty() ? Trigger() : Triggers().back(); }

  std::vector<Contact> WallContacts;
  std::vector<Contact> HeadContacts;
  std::vector<Contact> GroundContacts;

  // The velocity at each stage of the last step

  Vec3 InputVelocity{0};
  Vec3 PreSimulationVelocity{0};
  Vec3 PostSimulationVelocity{0};
  Vec3 ExternalVelocity{0};  // what collisions and outside forces added
  Vec3 LastGroundedVelocity{0};

  // Events. Those of the grounded and stable states come a step after the change; the two enters bring the local
  // velocity.

  Event<const Contact&> OnHeadHit;
  Event<const Contact&> OnWallHit;
  Event<Vec3> OnGroundedStateEnter;
  Event<> OnGroundedStateExit;
  Event<> OnNewGroundEnter;
  Event<Vec3> OnStableStateEnter;
  Event<> OnStableStateExit;

  void OnBind() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;

 protected:
  void PreSimulationUpdate(float dt) override;
  void PostSimulationUpdate(float dt) override;
  void UpdateDynamicRootMotionPosition(const AnimatorLink& link) override;
  virtual void ApplyWeight(Vec3 contactPoint);

 private:
  static CharacterActorState StateOf(bool grounded, bool stable);

  // character_actor.cpp
  void OnTeleportMethod();
  void SetColliderSize();
  void HandleRotation();
  void UpdateContacts();
  void KeepVelocity();
  void RaiseStateEvents();

  // character_actor_sliding.cpp
  void ProcessVelocity(float dt);
  HitInfoFilter MovementFilter() const;
  bool CanPush(const HitInfo& hit) const;
  Vec3 StopAtBodies(Vec3 displacement) const;
  void StableCollideAndSlide(Vec3& position, Vec3 displacement, bool useFullBody);
  void UnstableCollideAndSlide(Vec3& position, Vec3 displacement);
  Vec3 SlideAlong(Vec3 displacement, const CollisionInfo& collision) const;
  void MeetOneWayPlatform(Vec3& position, Vec3 displacement, CollisionInfo collision);

  // character_actor_grounding.cpp
  bool IsWalkable(float slopeAngle) const;
  bool EvaluateGroundStability(const Transform& ground) const;
  Vec3 AlongGround(Vec3 vector) const;
  Vec3 GetGroundSlopeNormal(const CollisionInfo& collision) const;
  void UpdateStabilityFlags();
  void ProbeGround(float dt);
  void UnstableProbeGround(Vec3& position, float dt);
  void SetGroundInfo(CollisionInfo collision, bool setGroundContact = true);

  // character_actor_moving_ground.cpp
  bool IsAllowedToFollowRigidbodyReference() const;
  void RecordGroundReference(Vec3 position);
  void FollowGround(float dt);
  void RemovePenetrationAction(Vec3& position, Transform& other, Vec3 direction, float distance);
  void ProcessInheritedVelocity();

  mutable Ref<CharacterBody> characterBody;
  Ref<PhysicsComponent> physicsComponent;
  Ref<ColliderBase> groundTrigger;
  CharacterCollisions characterCollisions;
  CharacterCollisionInfo characterCollisionInfo;

  int forceNotGroundedFrames = 0;
  bool forceNotGroundedFlag = false;  // it was forced off the ground in this step
  bool inheritVelocityFlag = false;   // and that ground was carrying it
  float unstableGroundContactTime = 0;
  Vec3 preSimulationPosition{0};

  Vec3 groundToCharacter{0};
  Quat preSimulationGroundRotation;
  Ref<RigidbodyComponent> groundRigidbodyComponent;
  std::unordered_map<Ref<Transform>, Ref<RigidbodyComponent>> groundRigidbodyComponents;

  FIELDS(CharacterActor, oneWayPlatformsLayerMask, oneWayPlatformsValidArc, slopeLimit, stableLayerMask,
         allowCharactersAsStableSurfaces, preventUnstableClimbing, preventBadSteps, stepUpDistance, stepDownDistance,
         alwaysNotGrounded, forceGroundedAtStart, useGroundTrigger, edgeCompensation, useStableEdgeWhenLanding,
         detectGroundWhileAscending, supportDynamicGround, dynamicGroundLayerMask, rotateForwardDirection,
         maxGroundVelocityChange, inheritedGroundPlanarVelocityThreshold, inheritedGroundPlanarVelocityMultiplier,
         inheritedGroundVerticalVelocityThreshold, inheritedGroundVerticalVelocityMultiplier, slideOnWalls,
         resetVelocityOnTeleport, stablePostSimulationVelocity, unstablePostSimulationVelocity, constraintRotation,
         upDirectionReference, upDirectionReferenceMode, constraintUpDirection, bodiesLayerMask,
         canPushDynamicRigidbodies, pushableRigidbodyLayerMask, applyWeightToGround, applyWeightLayerMask,
         weightGravity)
};
