/*
 * Carries a combo from press to press. HandleAttack offers a press to StartAttack, which starts a
 * step, keeps the press for later or refuses it, and then advances the running step until its
 * cursor reaches 1. Derived classes start steps in PerformAttack through BeginStep, while the
 * clip's event marks the cancel point and spends kept presses. currentAttack is the step under
 * way, lastAttack the one last ended or interrupted, and animationIndex the one to come.
 */
#include "movement/states/attack.h"

#include "domain/messages/combat_messages.h"
#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "movement/states/jump.h"
#include "platform/core/bus.h"
#include "platform/math/scalar.h"

void InternalAttack::Reset() {
  // attackIndex and the interruption mark are left as they are; BeginStep replaces the whole
  // struct.
  inProgress = isTriggeredByEvent = false;
  inAnAttackTime = attackCursor = eventCursorPosition = 0;
}

void Attack::OnBind() {
  FindInBody(jumpState);
  FindInBody(dash);
}

void Attack::Listen() {
  // Dropping the old subscriptions first lets this run again after the handler is exchanged,
  // without hearing an event twice.
  handlerEvents.Clear();
  handlerEvents += animationHandler->OnPlayNextAnimation.Subscribe(this, &Attack::OnPlayNextAnimation);
  handlerEvents += animationHandler->OnChangePresetAnimation.Subscribe(this, &Attack::OnChangePresetAnimation);
}

void Attack::ReInitialized() {
  // The new combo may be shorter than the step that was due.
  if (animationIndex >= animationHandler->GetAnimationCount()) RestartCount();
  CheckExitTransition();
  Listen();
}

void Attack::OnDestroy() {
  for (const auto* stream : {&OnAttackComboFinished, &OnAnAttackEnded, &OnAnAttackStarted, &OnBeforeAttackPerformed}) {
    stream->OnCompleted();
  }
}

void Attack::UpdateAlone() {
  // The clock runs only outside the state and stops once comboResetTime is reached, so a later
  // entry still finds the combo expired. lastAttack is not touched, and with it an interrupted
  // step can be resumed.
  if (!outsideAttack || timeSinceLastComboInput >= comboResetTime) return;
  timeSinceLastComboInput += Clock::DeltaTime();
  currentAttack = InternalAttack::Default();
  Bus::Publish(ComboAttack{0, 0});
}

void Attack::EnterBehaviour(float, CharacterState& fromState) {
  outsideAttack = false;
  characterActor->CancelForceNotGroundedFrame();
  if (auto* fromDash = dynamic_cast<Dash*>(&fromState)) {
    // The exchange uses up the request, so one dash gives one attack. Without a request the combo
    // stays as it was.
    if (!std::exchange(fromDash->RequestAttackInNextState, false)) return;
    characterActor->ForceGrounded();
    ResetCombo();
    PerformAttack();
    if (currentAttack.inProgress) characterBrain->characterActions.attack.Reset();
  } else if (attackCount == 0 || timeSinceLastComboInput >= comboResetTime) {
    RestartCount();
    currentAttack.Reset();
    isFirstAttack = true;
    timeSinceLastComboInput = 0;
  }
}

void Attack::ExitBehaviour(float, CharacterState& toState) {
  outsideAttack = true;
  keptPresses = 0;
  // A blow ends the combo. Left half done, its step would swallow the next press, and no weapon would hear it end.
  const StateRole next = toState.Role();
  const bool isStruck = next == StateRole::GetHurt || next == StateRole::ExternalForce || next == StateRole::Death;
  if (isStruck && currentAttack.inProgress) ResetCombo();
}

void Attack::HandleAttack(float dt) {
  const CharacterActions actions = Actions();
  const float heading = actions.movement.Detected() ? Math::Sign(actions.movement.value.x) : 0;
  if (actions.attack.Started) {
    characterActor->SetYaw(ToVec3(actions.movement.value));
    // A step that cannot take it yet may do so in a moment.
    if (StartAttack()) characterBrain->characterActions.attack.Reset();
    headingAtPress = heading;
  } else if (heading != 0 && heading != headingAtPress) {
    keptPresses = 0;  // He has had enough, and wants to be elsewhere.
  }
  if (timeSinceLastComboInput > comboResetTime) ResetCombo();
  if (!currentAttack.inProgress) return;
  ProcessAttack(dt);
  if (currentAttack.attackCursor >= 1) ResetAttack();
}

bool Attack::CanStartFirstAttack() const {
  return currentAttack.attackCursor == 0 && currentAttack.eventCursorPosition == 0 && isFirstAttack;
}

bool Attack::StartAttack() {
  InternalAttack& step = currentAttack;
  // An interrupted step comes first. ResetAttack stores it again without its mark, so each
  // interruption is resumed once.
  if (lastAttack.MarkedAsInterrupted) {
    step = lastAttack;
    ResetAttack();
    PerformAttack();
  } else if (step.IsInCancelCursor() && !step.isTriggeredByEvent) {
    if (step.inProgress) ResetAttack();
    PerformAttack();
  } else if (CanStartFirstAttack()) {
    isFirstAttack = false;
    PerformAttack();
  } else if (step.inProgress && HasNextStep() && keptPresses < MostKeptPresses()) {
    ++keptPresses;
  } else {
    return false;
  }
  return true;
}

void Attack::BeginStep() {
  OnBeforeAttackPerformed.OnNext(animationIndex);
  animationHandler->PlayAnimation(animationIndex);
  timeSinceLastComboInput = 0;
  animationTime = animationHandler->GetAnimationDurationFor(animationIndex);
  const AttackAnimationData& data = animationHandler->Step(animationIndex);
  // Fields not named here return to their defaults, so both cursors and the cancel position start
  // at zero. This must precede InCreaseAnimationIndex, which moves animationIndex on to the
  // following step.
  currentAttack = {
      .duration = data.duration, .distance = data.distance, .attackIndex = animationIndex, .inProgress = true};
  InCreaseAnimationIndex();
}

int Attack::InCreaseAnimationIndex() {
  if (++animationIndex >= animationHandler->GetAnimationCount()) animationIndex = 0;
  return stateController->NextAttack = animationIndex;
}

void Attack::ResetAttack() {
  OnAnAttackEnded.OnNext(currentAttack.attackIndex);
  currentAttack.MarkedAsInterrupted = false;
  // The copy is taken before Reset, which would wipe its cursors.
  lastAttack = currentAttack;
  currentAttack.Reset();
  ++attackCount;
  timeSinceLastComboInput = 0;
}

void Attack::RestartCount() { animationIndex = stateController->NextAttack = attackCount = 0; }

void Attack::ResetCombo() {
  ResetAttack();
  RestartCount();
}

void Attack::MarkAttackInterrupted() {
  InternalAttack& step = currentAttack;
  OnAnAttackEnded.OnNext(step.attackIndex);
  timeSinceLastComboInput = 0;
  step.MarkedAsInterrupted = true;
  // Past the cancel event the step counts as done, so the stored index is that of the next one.
  // The cursor goes back to the event: interrupted at 0.8 with the event at 0.6, it is stored as
  // 0.6.
  if (step.IsInCancelCursor()) {
    step.isTriggeredByEvent = true;
    step.attackIndex = animationIndex;
    ++attackCount;
  }
  step.inProgress = false;
  step.inAnAttackTime = 0;
  step.attackCursor = step.eventCursorPosition;
  lastAttack = step;
}

void Attack::OnPlayNextAnimation(int) {
  // Recorded even when no press is kept, since from here on a new press or the stick may end the
  // step. With one press kept, the step ends at once and the next begins.
  currentAttack.eventCursorPosition = currentAttack.attackCursor;
  if (!currentAttack.inProgress || keptPresses == 0 || !HasNextStep()) return;
  --keptPresses;
  ResetAttack();
  PerformAttack();
}

void Attack::Lunge() {
  const InternalAttack& step = currentAttack;
  attackDirection = HeldDirection();
  // A distance of 3 over 0.5 s gives a speed of 6. A lunge without duration gives zero velocity
  // and is never divided by.
  const bool lunging = step.duration > 0 && step.inAnAttackTime <= step.duration;
  characterActor->SetVelocity(lunging ? attackDirection * (step.distance / step.duration) : Vec3(0));
}

void Attack::AdvanceCursor(float dt) {
  currentAttack.attackCursor += dt / animationTime;
  currentAttack.inAnAttackTime += dt;
}

void Attack::CheckExitToMovement() {
  if (Actions().movement.Detected() && currentAttack.IsInCancelCursor()) {
    MarkAttackInterrupted();
    Enqueue(StateRole::Movement);
  }
  // Tested second, so that when both apply ResetCombo removes the interruption mark just set, and
  // the lost combo is not resumed.
  if (HasLostFooting()) {
    ResetCombo();
    Enqueue(StateRole::Movement);
  }
}

bool Attack::WantsDash() const { return Actions().dash.Started && dash && !dash->IsInCooldown(); }

void Attack::CheckSkillPress() {
  // Only clears the way: the combo ends and the hero stops, but no state is enqueued here.
  if (!Actions().activeSkill.Started) return;
  ResetCombo();
  Stop();
}
