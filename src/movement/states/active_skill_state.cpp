/*
 * Runs a skill as a timed state: entering stops the body and starts the clip, each update moves a
 * cursor along it, and the cancel event records where the cursor then stood. The controller asks
 * for exits before it updates the state, so they are judged by the cursor of the step before. The
 * event subscription lasts from entry to exit.
 */
#include "movement/states/active_skill_state.h"

#include "movement/animation/skill_animation_handler.h"
#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "movement/states/jump.h"
#include "platform/animation/animation_clip.h"

REGISTER_COMPONENT(ActiveSkillState)

void ActiveSkillState::OnBind() {
  FindInBody(skillAnimationHandler);
  FindInBody(dash);
  FindInBody(jump);
}

void ActiveSkillState::EnterBehaviour(float dt, CharacterState& fromState) {
  CharacterState::EnterBehaviour(dt, fromState);
  cancelEvent = skillAnimationHandler->OnCancelSkill.Subscribe(this, &ActiveSkillState::AnimationStateOnEvent);
  Stop();
  inProgress = true;
  canCancel = stateController->CanCancelAttack;
  StartSkill();
}

void ActiveSkillState::StartSkill() {
  const AnimationClip* clip = skillAnimationHandler->DefaultAnimation();
  if (!clip) return;
  skillAnimationHandler->PlayAnimation();
  eventCursorPosition = attackCursor = 0;
  animationTime = clip->Duration();
  gravityIgnoreTimer = gravityIgnoreTime;
  characterBrain->characterActions.attack.Reset();
}

void ActiveSkillState::UpdateBehaviour(float dt) {
  // The cursor counts clip lengths: with a clip of 2 s, a step of 0.02 s adds 0.01, and 1.3 is
  // reached after 2.6 s. A clip without length goes straight to the end instead of dividing by
  // zero.
  attackCursor = animationTime > 0 ? attackCursor + dt / animationTime : kEndCursor;
  // IsProcessing must fall here too: while it is set and attacks cannot be cancelled, the
  // controller does not call CheckExitTransition at all.
  if (attackCursor >= kEndCursor) inProgress = IsProcessing = false;
  if (inProgress && gravityIgnoreTimer > 0) {
    if (!characterActor->IsGrounded()) Stop();
    gravityIgnoreTimer -= dt;
    return;
  }
  // After hanging in the air he comes down at twice his weight.
  if (inProgress) jump->ProcessGravity(dt);
  jump->ProcessGravity(dt);
}

void ActiveSkillState::CheckExitTransition() {
  if (eventCursorPosition > attackCursor) return;
  if (IsOver()) Enqueue(StateRole::Movement);
  if (!CanCancel()) return;
  const CharacterActions actions = Actions();
  const bool isCast = eventCursorPosition > 0;
  // Walking off has to wait for the cancel event, while a dash or a jump does not.
  if (actions.movement.Detected() && isCast) Enqueue(StateRole::Movement);
  if (actions.dash.Started && !dash->IsInCooldown()) Enqueue(StateRole::Dash);
  if (actions.jump.Started) Enqueue(StateRole::Jump);
  if (actions.movement.Down()) Enqueue(StateRole::JumpDown);
  if (!actions.attack.Started) return;
  if (!characterActor->IsStable()) {
    Enqueue(StateRole::AirAttack);
  } else if (isCast) {
    Enqueue(StateRole::GroundAttack);
  } else {
    characterBrain->characterActions.Defer();
  }
}

void ActiveSkillState::ExitBehaviour(float dt, CharacterState& toState) {
  cancelEvent.Dispose();
  characterBrain->characterActions.activeSkill.Reset();
  inProgress = false;
  CharacterState::ExitBehaviour(dt, toState);
}
