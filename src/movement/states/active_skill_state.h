#pragma once

#include "movement/states/character_state.h"
#include "platform/core/event.h"

class Dash;
class Jump;
class SkillAnimationHandler;

/// The hero stands, or hangs in the air, and plays his skill's clip. Whoever knows that the skill is ready enqueues
/// it, and it is entered only in a step that also sees the skill button pressed.
class ActiveSkillState : public CharacterState {
 public:
  StateRole Role() const override { return StateRole::ActiveSkill; }
  std::string GetInfo() const override { return "Plays the hero's active skill."; }

  bool CheckEnterTransition(CharacterState&) override { return Actions().activeSkill.Started; }
  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void ExitBehaviour(float dt, CharacterState& toState) override;
  void UpdateBehaviour(float dt) override;

  void OnBind() override;

  float gravityIgnoreTime = 0.5f;
  Ref<SkillAnimationHandler> skillAnimationHandler;
  Ref<Dash> dash;
  Ref<Jump> jump;
  FIELDS(ActiveSkillState, gravityIgnoreTime, skillAnimationHandler, dash, jump)

 protected:
  virtual bool IsOver() const { return !inProgress; }
  virtual bool CanCancel() const { return canCancel; }

 private:
  /// In lengths of the clip: he holds its last pose a moment.
  static constexpr float kEndCursor = 1.3f;

  void StartSkill();
  void AnimationStateOnEvent() { eventCursorPosition = attackCursor; }

  Subscription cancelEvent;
  bool inProgress = false;
  float eventCursorPosition = 0;
  float attackCursor = 0;
  float animationTime = 0;
  bool canCancel = false;
  float gravityIgnoreTimer = 0;
};
