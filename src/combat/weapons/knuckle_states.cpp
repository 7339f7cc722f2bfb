/*
 * Registers the knuckle states and holds the parts of them that are not templates. An attack
 * request while moving may first teleport the hero, and the landing place then selects the ground
 * or the air attack. Flags on the shared controller tell the attack state what has already been
 * done.
 */
#include "combat/weapons/knuckle_states.h"

#include "foundation/logging/debug.h"

REGISTER_COMPONENT(KnuckleStateController)
REGISTER_COMPONENT(KnuckleMovement)
REGISTER_COMPONENT(KnuckleJump)
REGISTER_COMPONENT(KnuckleJumpDown)
REGISTER_COMPONENT(KnuckleDash)
REGISTER_COMPONENT(KnuckleGroundAttack)
REGISTER_COMPONENT(KnuckleAirAttack)
REGISTER_COMPONENT(KnuckleActiveSkillState)
REGISTER_COMPONENT(KnuckleGetHurt)
REGISTER_COMPONENT(KnuckleExternalForceState)

void KnuckleMovement::RequestAttack() {
  KnuckleStateController& controller = Controller();
  const bool grounded = characterActor->IsGrounded();
  // Set before the attack is queued, because PerformAttack consumes it to avoid a second search.
  if (grounded || controller.NextAttack == 0) controller.IsNonConsecutiveCombo = true;
  const TargetType landing = TeleportIfOpening();
  if (grounded && landing == TargetType::Air) controller.TeleportToAttackPosition = true;
  // Without a teleport his present footing decides.
  const bool onGround = landing == TargetType::None ? grounded : landing == TargetType::Ground;
  Enqueue(onGround ? StateRole::GroundAttack : StateRole::AirAttack);
}

void KnuckleGroundAttack::ExitBehaviour(float dt, CharacterState& toState) {
  GroundAttack::ExitBehaviour(dt, toState);
  Controller().TeleportToAttackPosition = false;
}

void KnuckleGroundAttack::UpdateAlone() {
  if (outsideAttack && timeSinceLastComboInput < comboResetTime) animationIndex = Controller().NextAttack = 0;
  GroundAttack::UpdateAlone();
}

bool KnuckleGroundAttack::StartAttack() {
  const bool wasFirst = isFirstAttack;
  const bool answered = GroundAttack::StartAttack();
  // Logged only when the base call has just used up the first attack.
  if (wasFirst && !isFirstAttack) Debug::Log(fmt::format("Start First attack at time: {}", Clock::Time()));
  return answered;
}
