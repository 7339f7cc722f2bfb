/*
 * Drives the hero's ordinary movement on the ground and in the air. Each update settles the body
 * height, then the velocity, then the facing, and the hooks around the simulation pass the outcome
 * to the animator. The move speed is cached from the owner's attributes and refreshed by events.
 * Gravity settings and the jump chain belong to the jump state, which this state reads and resets.
 */
#include "movement/states/zq_movement.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/messages/combat_messages.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/jump.h"
#include "movement/states/material_controller.h"
#include "platform/animation/animator.h"
#include "platform/core/bus.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(ZQMovement)

namespace {

// Hold follows the button. Toggle flips on the press: on with a press gives off, and on without
// one stays on.
bool ReadSwitch(const BoolAction& button, InputMode mode, bool wasOn) {
  return mode == InputMode::Hold ? button.value : wasOn != button.Started;
}

}  // namespace

void ZQMovement::OnBind() {
  FindInBody(jumpState);
  FindInBody(owner);
}

void ZQMovement::OnEnable() {
  characterActor->OnTeleport.Subscribe(this, &ZQMovement::OnTeleport).Until(DisableToken());
}

void ZQMovement::OnStart() {
  SteeredState::OnStart();
  const Vec2 size = characterActor->BodySize;
  // Keeps the crouched height from falling below the body's width: a body 1 wide and 2 tall gets a
  // ratio of at least 0.5.
  crouchParameters.heightRatio = std::max(crouchParameters.heightRatio, size.x / size.y);
  Bus::Subscribe<OnChangeMoveSpeed>(this, &ZQMovement::HandleOnChangeMoveSpeed);
  // Until the stats are read the move speed is 0, unless a speed message arrives sooner.
  CallAfter(kStatsDelay, DestroyToken(), [this] { FollowMoveSpeed(); });
}

void ZQMovement::FollowMoveSpeed() {
  // Read once before subscribing, since the event reports only later changes.
  UpdateMoveSpeed();
  AttributeRuntime& speed = agentAttributes->GetAttributeRuntime(AttributeType::MovementSpeed);
  speed.RegisterCallback(std::make_shared<Event<AttributeType>>());  // a stat that has always been 0 has none
  speed.OnChangeAttributeValue()->Subscribe(this, &ZQMovement::OnChangeSpeedMovement);
}

void ZQMovement::UpdateMoveSpeed() { moveSpeed = owner->GetMoveSpeed(); }

void ZQMovement::HandleOnChangeMoveSpeed(const OnChangeMoveSpeed& message) {
  // The bus carries messages about other lives too, so the id picks out this hero's.
  if (message.LifeId == owner->Vitals->LifeId()) UpdateMoveSpeed();
}

// Drops the old target, or the hero would go on turning towards where he looked before the
// teleport.
void ZQMovement::OnTeleport() { targetLookingDirection = characterActor->Forward(); }

bool& ZQMovement::UseGravity() { return jumpState->verticalMovementParameters.useGravity; }

void ZQMovement::EnterBehaviour(float, CharacterState&) {
  CharacterActor& body = *characterActor;
  body.alwaysNotGrounded = false;
  body.UseRootMotion = false;
  targetLookingDirection = body.Forward();
  // A hero who arrives faster than his move speed keeps that speed as the limit: 12 against 5
  // gives 12. On the ground UpdateSpeedLimit soon replaces it.
  currentPlanarSpeedLimit = std::max(glm::length(body.PlanarVelocity()), moveSpeed);
  resetJumpChain = false;
}

// The checks do not exclude one another, so one call can enqueue several states.
void ZQMovement::CheckExitTransition() {
  const CharacterActions actions = Actions();
  if (actions.dash.Started) Enqueue(StateRole::Dash);
  if (actions.jump.Started || jumpState->HasEarlyPress()) Enqueue(StateRole::Jump);
  if (actions.attack.Started) RequestAttack();
  if (actions.movement.Down()) Enqueue(StateRole::JumpDown);
}

void ZQMovement::RequestAttack() {
  Enqueue(characterActor->IsGrounded() ? StateRole::GroundAttack : StateRole::AirAttack);
}

// The size comes first because the speed limit depends on crouching, and the rotation last because
// it may follow the new planar velocity.
void ZQMovement::UpdateBehaviour(float dt) {
  HandleSize(dt);
  HandleVelocity(dt);
  HandleRotation(dt);

  const bool grounded = characterActor->IsGrounded();
  stateController->animator->SetBool(isFallingParameter, characterActor->IsFalling() && !grounded);
  // Resets the chain once per entry, on the first grounded update. In the air the exchange is not
  // evaluated, so the flag stays unset until landing.
  if (grounded && !std::exchange(resetJumpChain, true)) jumpState->ResetJumpChain();
}

void ZQMovement::HandleVelocity(float dt) {
  ProcessGravity(dt);
  ProcessPlanarMovement(dt);
}

void ZQMovement::ProcessGravity(float dt) { ApplyGravity(jumpState->verticalMovementParameters, dt); }

void ZQMovement::ProcessPlanarMovement(float dt) {
  CharacterActor& body = *characterActor;
  const Vec3 input = stateController->InputMovementReference();
  // This mode bypasses acceleration, running, crouching speed and the materials' multipliers.
  if (planarMovementParameters.linearPlanarMove) return body.SetPlanarVelocity(Math::Normalized(input) * moveSpeed);

  const float speedMultiplier = MaterialController::SurfaceOf(materialController).speedMultiplier *
                                MaterialController::VolumeOf(materialController).speedMultiplier;
  // Compares with the limit left by the previous step, as UpdateSpeedLimit runs after it. With
  // full stick and a limit of 5, a speed of 3 accelerates and 7 decelerates; a released stick
  // decelerates.
  const bool needToAccelerate =
      Math::SqrLength(input * currentPlanarSpeedLimit) >= Math::SqrLength(body.PlanarVelocity());
  UpdateSpeedLimit();
  const Vec3 target = input * speedMultiplier * currentPlanarSpeedLimit;
  SetMotionValues(target);
  const float rate = needToAccelerate ? currentMotion.acceleration * currentMotion.angleAccelerationMultiplier
                                      : currentMotion.deceleration;
  // The rate bounds the change per step: 50 over 0.02 s alters the velocity by at most 1.
  body.SetPlanarVelocity(Math::MoveTowards(body.PlanarVelocity(), target, rate * dt));
}

void ZQMovement::UpdateSpeedLimit() {
  const PlanarMovementParameters& planar = planarMovementParameters;
  switch (characterActor->CurrentState()) {
    case CharacterActorState::UnstableGrounded:
      currentPlanarSpeedLimit = moveSpeed;
      break;
    case CharacterActorState::StableGrounded:
      // Crouching bars running here, and running bars crouching in HandleSize, so on stable ground
      // whichever began first wins.
      wantToRun = ReadSwitch(Actions().run, planar.runInputMode, wantToRun) && planar.canRun && !wantToCrouch;
      // Tests the finished crouch and not the wish, so the slow speed lasts until the hero has
      // fully stood up. A move speed of 5 and a multiplier of 0.3 give 1.5.
      currentPlanarSpeedLimit = isCrouched  ? moveSpeed * crouchParameters.speedMultiplier
                                : wantToRun ? planar.boostSpeedLimit
                                            : moveSpeed;
      break;
    case CharacterActorState::NotGrounded:
      // The limit is set on leaving the ground and then kept, so a running start carries through
      // the air.
      if (characterActor->WasGrounded) {
        currentPlanarSpeedLimit = std::max(glm::length(characterActor->PlanarVelocity()), moveSpeed);
      }
  }
}

void ZQMovement::SetMotionValues(Vec3 target) {
  const PlanarMovementParameters& planar = planarMovementParameters;
  // The angle is near 0 when going straight on and 180 when reversing, where the default stable
  // curve doubles the acceleration.
  const float angle = Math::Angle(target, characterActor->PlanarVelocity());
  switch (characterActor->CurrentState()) {
    case CharacterActorState::NotGrounded:
      currentMotion = {planar.notGroundedAcceleration, planar.notGroundedDeceleration,
                       planar.notGroundedAngleAccelerationBoost.Evaluate(angle)};
      break;
    case CharacterActorState::StableGrounded:
      currentMotion = {planar.stableGroundedAcceleration, planar.stableGroundedDeceleration,
                       planar.stableGroundedAngleAccelerationBoost.Evaluate(angle)};
      break;
    case CharacterActorState::UnstableGrounded:
      currentMotion = {planar.unstableGroundedAcceleration, planar.unstableGroundedDeceleration,
                       planar.unstableGroundedAngleAccelerationBoost.Evaluate(angle)};
  }

  const auto scaleBy = [&](const MovementMaterial& material) {
    currentMotion.acceleration *= material.accelerationMultiplier;
    currentMotion.deceleration *= material.decelerationMultiplier;
  };
  // A surface counts only underfoot, but a volume also acts in the air.
  if (characterActor->IsGrounded()) scaleBy(MaterialController::SurfaceOf(materialController));
  scaleBy(MaterialController::VolumeOf(materialController));
}

void ZQMovement::HandleSize(float dt) {
  const bool allowed = characterActor->IsGrounded() ? !wantToRun : crouchParameters.notGroundedCrouch;
  wantToCrouch = crouchParameters.enableCrouch && allowed &&
                 ReadSwitch(Actions().crouch, crouchParameters.inputMode, wantToCrouch);
  wantToCrouch ? Crouch(dt) : StandUp(dt);
}

void ZQMovement::Crouch(float dt) {
  if (MoveHeightTowards(crouchParameters.heightRatio, dt)) isCrouched = true;
}

void ZQMovement::StandUp(float dt) {
  if (MoveHeightTowards(1, dt)) isCrouched = false;
}

// Passes on the body's answer, and the crouched flag changes only when that is true. On the ground
// the feet stay in place while the height changes; in the air the configured reference does.
bool ZQMovement::MoveHeightTowards(float ratio, float dt) {
  CharacterActor& body = *characterActor;
  return body.CheckAndInterpolateHeight(
      body.DefaultBodySize().y * ratio, crouchParameters.sizeLerpSpeed * dt,
      body.IsGrounded() ? SizeReferenceType::Bottom : crouchParameters.notGroundedReference);
}

void ZQMovement::PreCharacterSimulation(float) {
  if (!IsAnimatorValid()) return;
  Animator& animator = *stateController->animator;
  const Vec2 axis = Actions().movement.value;
  animator.SetBool(groundedParameter, characterActor->IsGrounded());
  animator.SetBool(stableParameter, characterActor->IsStable());
  // Zero while the stick is held down, to match the movement input, which is zero then too.
  animator.SetFloat(horizontalAxisParameter, axis.y > Vector2Action::downThreshold ? axis.x : 0);
  animator.SetFloat(verticalAxisParameter, axis.y);
}

// Speeds are sent after the simulation, so the animator sees the velocity it left and not the one
// requested.
void ZQMovement::PostCharacterSimulation(float) {
  if (!IsAnimatorValid()) return;
  Animator& animator = *stateController->animator;
  animator.SetFloat(verticalSpeedParameter, characterActor->LocalVelocity().y);
  animator.SetFloat(planarSpeedParameter, glm::length(characterActor->PlanarVelocity()));
}
