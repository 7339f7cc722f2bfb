/*
 * Keeps a hero aloft while he strikes, using the step handling of Attack. Each step restarts
 * gravityIgnoreTimer; until it runs out, ProcessAttack alone shapes the velocity, and afterwards
 * the jump state's gravity joins in. Starting the last step also starts a cooldown, which blocks
 * entry, new presses and further steps.
 */
#include "movement/input/character_brain.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/jump.h"

REGISTER_COMPONENT(AirAttack)

void AirAttack::OnBind() {
  Attack::OnBind();
  Ref<AirAnimationHandler> handler = animationHandler.As<AirAnimationHandler>();
  FindInBody(handler);
  animationHandler = handler;
}

bool AirAttack::CheckEnterTransition(CharacterState&) {
  return Actions().attack.Started && !characterActor->IsGrounded() && !isComboCooldown;
}

int AirAttack::MostKeptPresses() const {
  if (isComboCooldown) return 0;
  // animationIndex already points at the next step: in a combo of three, the first step leaves 3 -
  // 1 = 2 presses to keep. On the last step it has wrapped to 0, which is why the cooldown is
  // tested first.
  return std::min(Attack::MostKeptPresses(), animationHandler->GetAnimationCount() - animationIndex);
}

bool AirAttack::HasLostFooting() const { return characterActor->IsGrounded(); }

void AirAttack::CheckExitTransition() {
  // Whatever is enqueued with a dash would end it in the same step.
  if (WantsDash()) {
    if (!currentAttack.inProgress) OnAttackComboFinished.OnNext(attackCount);
    ResetCombo();
    return stateController->ForceState(StateRole::Dash);
  }
  if (!currentAttack.inProgress) {
    // The count goes out before ResetCombo sets it to zero.
    OnAttackComboFinished.OnNext(attackCount);
    ResetCombo();
    Enqueue(StateRole::Movement);
  }
  CheckExitToMovement();
  if (Actions().jump.Started && jumpState->notGroundedJumpsLeft >= 1) {
    if (!jumpState->IsDue()) {
      characterBrain->characterActions.Defer();
      characterBrain->characterActions.HoldAttack();
    } else {
      MarkAttackInterrupted();
      Enqueue(StateRole::Jump);
    }
  }
  CheckSkillPress();
}

void AirAttack::UpdateBehaviour(float dt) {
  HandleAttack(dt);
  if (gravityIgnoreTimer > 0) {
    gravityIgnoreTimer -= dt;
  } else {
    jumpState->ProcessGravity(dt);
  }
}

void AirAttack::PerformAttack() {
  if (isComboCooldown) return;
  BeginStep();
  airHoldTime =
      animationHandler.As<AirAnimationHandler>()->GetAttackAnimationData(currentAttack.attackIndex).airHoldTime;
  gravityIgnoreTimer = gravityIgnoreTime;
  OnAnAttackStarted.OnNext(currentAttack.attackIndex);
}

int AirAttack::InCreaseAnimationIndex() {
  // Zero means that the index has wrapped, so the rest is counted from the start of the last step,
  // not from its end.
  if (Attack::InCreaseAnimationIndex() == 0) {
    isComboCooldown = true;
    CallAfter(comboCooldownTime, DestroyToken(), [this] { isComboCooldown = false; });
  }
  return animationIndex;
}

void AirAttack::ProcessAttack(float dt) {
  CharacterActor& body = *characterActor;
  if (gravityIgnoreTimer <= 0) {
    // With a hold of 0.3 s and gravity ignored for 0.5 s, he lunges until 0.3 s, gains the full
    // fallVelocity in each step until 0.5 s, and from then on only fallVelocity * dt.
    body.SetVelocity(body.Velocity() - body.Up() * (fallVelocity * dt));
  } else if (currentAttack.inAnAttackTime > airHoldTime) {
    body.SetVelocity(body.Velocity() - body.Up() * fallVelocity);
  } else {
    Lunge();
  }
  AdvanceCursor(dt);
}
