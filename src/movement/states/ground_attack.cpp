/*
 * Lets a standing hero attack in combos and move with the blow. Animation events arrive through
 * the subscriptions made in Listen, which needs the handler that OnBind stored. The attack changes
 * his velocity only while startChangeVelocity is set, and the exit check can leave for movement, a
 * dash, a jump or a drop.
 */
#include "movement/body/character_actor.h"
#include "movement/input/character_brain.h"
#include "movement/states/attack.h"
#include "movement/states/dash.h"
#include "movement/states/jump.h"

REGISTER_COMPONENT(GroundAttack)

void GroundAttack::OnBind() {
  Attack::OnBind();
  // Listen dereferences the handler as this type, so the result of the typed lookup must end up in
  // the base's field.
  Ref<GroundAnimationHandler> handler = animationHandler.As<GroundAnimationHandler>();
  FindInBody(handler);
  animationHandler = handler;
}

void GroundAttack::Listen() {
  Attack::Listen();
  GroundAnimationHandler& handler = *animationHandler.As<GroundAnimationHandler>();
  handlerEvents += handler.OnLockAction.Subscribe(this, &GroundAttack::OnLockAction);
  handlerEvents += handler.OnMoveCombo.Subscribe(this, &GroundAttack::OnMoveCombo);
  handlerEvents += handler.OnCompleteAction.Subscribe(this, &GroundAttack::OnComplete);
}

bool GroundAttack::CheckEnterTransition(CharacterState&) {
  return Actions().attack.Started && characterActor->IsGrounded();
}

void GroundAttack::EnterBehaviour(float dt, CharacterState& fromState) {
  const auto* fromDash = dynamic_cast<Dash*>(&fromState);
  if (fromDash && fromDash->RequestAttackInNextState) characterActor->alwaysNotGrounded = false;
  Attack::EnterBehaviour(dt, fromState);
  // SwitchToAttack has already stopped a hero whose dash gave way to an attack.
  if (!fromDash) Stop();
}

bool GroundAttack::HasLostFooting() const { return !characterActor->IsGrounded(); }

void GroundAttack::CheckExitTransition() {
  if (currentAttack.IsInBufferCursor()) return characterBrain->characterActions.Defer();
  if (!currentAttack.inProgress) {
    OnComplete();
    Enqueue(StateRole::Movement);
  }
  CheckExitToMovement();
  if (WantsDash()) {
    // No Stop is needed here, as Dash::EnterBehaviour stops him through ResetDash.
    ResetCombo();
    Enqueue(StateRole::Dash);
  }
  if (Actions().jump.Started || jumpState->HasEarlyPress()) {
    ResetCombo();
    // Jump::TakeOff keeps the speed across, so the attack's movement could otherwise go on into
    // the jump.
    Stop();
    Enqueue(StateRole::Jump);
  }
  if (Actions().movement.Down()) Enqueue(StateRole::JumpDown);
  CheckSkillPress();
}

void GroundAttack::PerformAttack() {
  BeginStep();
  OnAnAttackStarted.OnNext(currentAttack.attackIndex);
}

void GroundAttack::ProcessAttack(float dt) {
  if (!startChangeVelocity) return;
  AdvanceCursor(dt);
  Lunge();
  // The cursor still advances, but whatever speed Lunge gave is dropped.
  if (disableMovement) Stop();
}

void GroundAttack::ResetAttack() {
  Attack::ResetAttack();
  startChangeVelocity = false;
}

void GroundAttack::MarkAttackInterrupted() {
  startChangeVelocity = false;
  Attack::MarkAttackInterrupted();
}

void GroundAttack::OnComplete() {
  OnAttackComboFinished.OnNext(attackCount);
  ResetCombo();
}
