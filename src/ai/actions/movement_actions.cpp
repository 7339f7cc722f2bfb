/*
 * Drives a chase and a patrol by setting a velocity on each physics step, and reports the planar
 * speed to the animator before and after the body is simulated. Both keep their heading under
 * `EnemyDirection` on the blackboard: the chase reads it to look out for ledges, and the patrol
 * picks it up on starting, so it goes on the way the body was last sent. In the patrol an obstacle
 * starts a pause, the pause ends in facing the new way, and a delay then holds off the next pause.
 * Finishing either one stops the body.
 */
#include "ai/actions/movement_actions.h"

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "ai/engine/targeting.h"
#include "combat/attributes/agent_attributes.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"
#include "platform/scene/transform.h"

REGISTER_TYPE(AIMoveTowardsTargetAction)
REGISTER_TYPE(AIMoveAndPatrolAction)

namespace {

constexpr float kDistanceSpread = 0.5f;
constexpr float kBoundTolerance = 0.2f;
constexpr float kTurnBraking = 100;

}  // namespace

void GroundMovementAction::PreCharacterSimulation(float) {
  SetBoolAnimation(groundedParameter, characterActor->IsGrounded());
  SetFloatAnimation(planarSpeedParameter, glm::length(characterActor->PlanarVelocity()));
}

void GroundMovementAction::PostCharacterSimulation(float) {
  // The simulation can change the speed, so the animator is given it again.
  SetFloatAnimation(planarSpeedParameter, glm::length(characterActor->PlanarVelocity()));
}

float GroundMovementAction::Speed() const { return agent->Attributes()->GetBase(AttributeType::MovementSpeed); }

void AIMoveTowardsTargetAction::OnStart() {
  GroundMovementAction::OnStart();
  _target = Targeting::FindObject(*blackBoard, gameObjectKeyName);
  if (!_target) Log::Warning("{} has nobody to chase", characterActor->Owner().name);
  characterActor->SetVelocity(Vec3(0));
  SetBoolAnimation(chaseParameter, true);
  // Only the first start varies the distance, or the offsets would add up over restarts. The
  // default of 1 ends up between 0.5 and 1.5.
  if (!std::exchange(_isInit, true)) minimumDistance += Random::Range(-kDistanceSpread, kDistanceSpread);
}

void AIMoveTowardsTargetAction::DoMove() {
  if (!_target) return characterActor->StopMove();
  Vec3 goal = _target->GetTransform().Position();
  const Vec2 direction = blackBoard->GetVector2(GameWorldIds::EnemyDirection);
  if (avoidFalling && characterActor->WillFallIfContinueMoving(ToVec3(direction))) {
    const Vec3 toTarget = Math::Normalized(goal - characterActor->Position());
    // The sign tells on which side of the ledge the target is. Above 0 it lies ahead, over the
    // drop, and the body waits. Below 0 it lies behind: the body turns and stands for this step,
    // and the next one tests the flipped heading. At exactly 0, as with no heading yet, its own
    // position becomes the goal, which `MoveUpdate` takes as arrived for any positive
    // `minimumDistance`.
    const float along = glm::dot(direction, Vec2(toTarget));
    if (along < 0) {
      characterActor->SetYaw(toTarget);
      blackBoard->SetVector2(GameWorldIds::EnemyDirection, -direction);
    }
    if (along != 0) return characterActor->SetVelocity(Vec3(0));
    goal = characterActor->Position();
  }
  MoveUpdate(characterActor->FixedDeltaTime(), goal, minimumDistance, ChasingSpeed());
}

float AIMoveTowardsTargetAction::ChasingSpeed() const {
  // A boost of 50 gives 1.5 times the speed; a negative one counts as 0 and never slows the chase.
  return Speed() * (1 + static_cast<float>(std::max(boostSpeedPercent, 0)) / 100);
}

void AIMoveTowardsTargetAction::OnFinish() {
  GroundMovementAction::OnFinish();
  characterActor->SetVelocity(Vec3(0));
  SetBoolAnimation(chaseParameter, false);
}

Vec2 AIMoveAndPatrolAction::Facing() const { return {characterActor->FacingSign(), 0}; }

void AIMoveAndPatrolAction::OnInitialized() {
  GroundMovementAction::OnInitialized();
  _direction = Facing();
}

void AIMoveAndPatrolAction::OnStart() {
  GroundMovementAction::OnStart();
  _direction = blackBoard->GetVector2(GameWorldIds::EnemyDirection);
  if (Math::Approximately(_direction, Vec2(0))) _direction = Facing();
  blackBoard->SetVector2(GameWorldIds::EnemyDirection, _direction);
  _configBrain = brain->GetComponent<EnemyBrainConfigs>();
  hasTurned = isTurning = false;
}

void AIMoveAndPatrolAction::OnUpdate() {
  // Copies just the patrol part of the component on each update, so changes to it take effect
  // while walking. Where the component exists, it overrides whatever `SetBoundPatrolConfig` has
  // set.
  if (_configBrain) static_cast<PatrolSettings&>(*this) = *_configBrain;
}

void AIMoveAndPatrolAction::SetBoundPatrolConfig(bool patrols, bool isBound, bool isHorizontal, Vec2 start, Vec2 end) {
  static_cast<PatrolSettings&>(*this) = {patrols, isBound, isHorizontal, start, end};
}

void AIMoveAndPatrolAction::OnFixedUpdate() {
  if (usePatrol) Patrol();
}

void AIMoveAndPatrolAction::Patrol() { ProcessPlanarMovement(characterActor->FixedDeltaTime()); }

bool AIMoveAndPatrolAction::IsInBound(Vec3 position, float tolerance) const {
  // The ends may be given in either order, and only the patrol's own axis is compared.
  const float start = AlongPatrol(boundPatrolStart), end = AlongPatrol(boundPatrolEnd), at = AlongPatrol(position);
  return at >= std::min(start, end) - tolerance && at <= std::max(start, end) + tolerance;
}

bool AIMoveAndPatrolAction::IsAtBound(Vec3 position, float tolerance) const {
  return std::abs(AlongPatrol(Vec2(position) - boundPatrolStart)) <= tolerance ||
         std::abs(AlongPatrol(Vec2(position) - boundPatrolEnd)) <= tolerance;
}

bool AIMoveAndPatrolAction::IsBlocked() const {
  const Vec3 position = characterActor->Position();
  // Within the patrol only its ends block, and walls and ledges are not asked about. On a patrol
  // from 0 to 10, a body at 9.9 is blocked and one at 9 is not.
  if (useBoundPatrol && IsInBound(position, 0)) return IsAtBound(position, kBoundTolerance);
  return (avoidFalling && characterActor->IsOnEdge()) || characterActor->WallCollision();
}

void AIMoveAndPatrolAction::Turn() {
  if (!useBoundPatrol) {
    _direction = -_direction;
    return;
  }
  // Heads for the middle instead of reversing, so it also leads back from outside the patrol.
  // Between 0 and 10, a body at 9.9 is past the middle at 5 and gets -1.
  const float sign = AlongPatrol(characterActor->Position()) < AlongPatrol(MiddleBound()) ? 1 : -1;
  _direction = horizontalBoundPatrol ? Vec2(sign, 0) : Vec2(0, sign);
}

bool AIMoveAndPatrolAction::TurnsAfterPause() const {
  return (useBoundPatrol && IsAtBound(characterActor->Position(), kBoundTolerance)) || characterActor->WallCollision();
}

void AIMoveAndPatrolAction::WaitToTurn(float dt) {
  turnTimer += dt;
  if (turnTimer >= turnTime) {
    isTurning = false;
    turnTimer = 0;
    // At a ledge the direction was flipped in the step that began the pause, and a second turn
    // would send the body back to the drop.
    if (TurnsAfterPause()) Turn();
    characterActor->SetYaw(ToVec3(_direction));
    blackBoard->SetVector2(GameWorldIds::EnemyDirection, _direction);
    hasTurned = true;
  }
  characterActor->SetPlanarVelocity(Math::MoveTowards(characterActor->PlanarVelocity(), Vec3(0), kTurnBraking));
}

void AIMoveAndPatrolAction::ProcessPlanarMovement(float dt) {
  if (isTurning) return WaitToTurn(dt);
  // The step that starts a pause still runs to its end, where a ledge flips the direction.
  // `WaitToTurn` takes over from the next step.
  if (IsBlocked() && !hasTurned && changeDirectionOnWall) {
    isTurning = true;
    turnTimer = timeSinceTurn = 0;
  }
  timeSinceTurn += dt;
  // Until this clears, the obstacle just left cannot start another pause. The timer stands still
  // during the pause, so the delay is spent walking.
  if (timeSinceTurn >= timeBetweenTurn) hasTurned = false;

  characterActor->SetYaw(ToVec3(_direction));
  // The flag allows one flip per visit to an edge. Without it the direction could flip back and
  // forth on every step until the body is clear.
  if (!hasTurnedOnEdge && characterActor->WillFallIfContinueMoving(ToVec3(_direction))) {
    hasTurnedOnEdge = true;
    _direction = -_direction;
  } else if (!characterActor->IsOnEdge()) {
    hasTurnedOnEdge = false;
  }
  blackBoard->SetVector2(GameWorldIds::EnemyDirection, _direction);

  const float speed = Speed();
  const Vec3 wanted = ToVec3(Math::Normalized(_direction) * speed);
  // With a step as large as the speed, a body at rest reaches full speed in one call.
  characterActor->SetPlanarVelocity(Math::MoveTowards(characterActor->PlanarVelocity(), wanted, speed));
}

void AIMoveAndPatrolAction::PreCharacterSimulation(float dt) {
  GroundMovementAction::PreCharacterSimulation(dt);
  SetFloatAnimation(verticalSpeedParameter, characterActor->LocalVelocity().y);
}

void AIMoveAndPatrolAction::OnFinish() {
  GroundMovementAction::OnFinish();
  characterActor->StopMove();
  // The timers and the edge flag are cleared here; `OnStart` clears `hasTurned` and `isTurning`.
  turnTimer = timeSinceTurn = 0;
  hasTurnedOnEdge = false;
}

// The hash is taken from the object's address, so it tells instances apart within a run but says
// nothing of their settings.
void AIMoveAndPatrolAction::GetHash() const { Log::Info("Patrol action hash: {0}", std::hash<const void*>()(this)); }
