#pragma once

#include "movement/animation/combo_animation_handlers.h"
#include "movement/states/character_state.h"
#include "platform/core/reactive.h"

class Dash;
class Jump;

/// One step of a combo, while it runs. Cursors count in lengths of its clip.
struct InternalAttack {
  static InternalAttack Default() { return {.attackIndex = -1}; }

  bool IsAttackInProgress() const { return inProgress; }
  /// Between its lock and cancel events, when nothing that the player presses can end it.
  bool IsInBufferCursor() const {
    return lockActionCursorPosition > 0 && attackCursor >= lockActionCursorPosition && eventCursorPosition <= 0;
  }
  bool IsInCancelCursor() const { return eventCursorPosition > 0 && attackCursor >= eventCursorPosition; }
  void Reset();

  float duration = 0;  // of the lunge
  float distance = 0;
  int attackIndex = 0;
  bool inProgress = false;
  float attackCursor = 0;
  float eventCursorPosition = 0;  // where the cancel event came; 0 before it
  float lockActionCursorPosition = 0;
  float inAnAttackTime = 0;
  bool isTriggeredByEvent = false;
  bool MarkedAsInterrupted = false;  // the hero walked or jumped out of it
};

/// A hero's basic attack: a combo, of which each press starts or queues a step. It lunges and plays the clips; the
/// weapons, which listen to it, deal the damage. A combo that was interrupted can be taken up again for a while.
class Attack : public CharacterState {
 public:
  bool IsEndCombo() const { return attackCount >= animationHandler->GetAnimationCount(); }
  int AttackCount() const { return attackCount; }
  int AttackSuccessCount() const { return 0; }
  const InternalAttack& CurrentAttack() const { return currentAttack; }
  /// Call it after giving the state another `animationHandler`.
  void ReInitialized();

  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void ExitBehaviour(float dt, CharacterState& toState) override;
  void UpdateBehaviour(float dt) override { HandleAttack(dt); }

  void OnBind() override;
  void OnEnable() override { Listen(); }
  void OnFrame() override { UpdateAlone(); }
  void OnDisable() override { handlerEvents.Clear(); }
  void OnDestroy() override;

  Ref<ComboAnimationHandler> animationHandler;
  float comboResetTime = 1;
  Ref<Jump> jumpState;
  FIELDS(Attack, animationHandler, comboResetTime, jumpState)

  Subject<int> OnBeforeAttackPerformed;  // with the step about to start
  Subject<int> OnAnAttackStarted;        // with the step
  Subject<int> OnAnAttackEnded;
  Subject<int> OnAttackComboFinished;  // with the number of steps finished

 protected:
  /// Every frame, whichever state is current.
  virtual void UpdateAlone();
  virtual void HandleAttack(float dt);
  virtual void ProcessAttack(float dt) = 0;
  /// Answers a press. False if it cannot be taken yet.
  virtual bool StartAttack();
  /// Whether a press with no step under way begins the combo.
  virtual bool CanStartFirstAttack() const;
  /// How many more steps could follow the one under way. There is a limit, so that he does not fight on for long once
  /// the player stops.
  virtual int MostKeptPresses() const { return 3; }
  /// Whether another step can follow the one under way. A dash or a jump that waits comes first.
  bool HasNextStep() const { return MostKeptPresses() > 0 && !WantsDash() && !Actions().jump.Started; }
  /// Ends the step.
  virtual void ResetAttack();
  virtual void MarkAttackInterrupted();
  /// Starts the next step.
  virtual void PerformAttack() = 0;
  virtual int InCreaseAnimationIndex();
  virtual void OnPlayNextAnimation(int index);
  /// Whether the hero is no longer where this combo can go on: off the ground, or back on it.
  virtual bool HasLostFooting() const = 0;
  virtual void Listen();

  void BeginStep();
  void RestartCount();
  void ResetCombo();
  /// Sets the velocity of the step's lunge, which is zero once that is over.
  void Lunge();
  void AdvanceCursor(float dt);
  /// Leaves if the stick is held past the step's cancel event, or the footing is lost.
  void CheckExitToMovement();
  bool WantsDash() const;
  void CheckSkillPress();

  Ref<Dash> dash;
  Subscriptions handlerEvents;
  InternalAttack currentAttack;
  InternalAttack lastAttack;
  Vec3 attackDirection{1, 0, 0};
  float timeSinceLastComboInput = 0;
  int animationIndex = 0;  // of the next step
  float animationTime = 0;
  int attackCount = 0;
  int keptPresses = 0;       // during a step; each starts another at the cancel event of the one before
  float headingAtPress = 0;  // the side to which the stick was held: -1, 1, or 0 for neither
  bool isFirstAttack = false;
  bool outsideAttack = false;

 private:
  void OnChangePresetAnimation() { animationIndex = 0; }
};

/// The combo on the ground. A step stands still until its "move_combo" event, and cannot be left between its
/// "lock_action" and "cancel_attack". A dash or a jump pressed meanwhile follows at once.
class GroundAttack : public Attack {
 public:
  StateRole Role() const override { return StateRole::GroundAttack; }
  std::string GetInfo() const override { return "Plays the ground combo, lunging with each step."; }

  /// From now on the steps do not lunge.
  void DisableMovement() { disableMovement = true; }

  bool CheckEnterTransition(CharacterState& fromState) override;
  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void OnBind() override;

 protected:
  void ProcessAttack(float dt) override;
  void PerformAttack() override;
  void ResetAttack() override;
  void MarkAttackInterrupted() override;
  bool HasLostFooting() const override;
  void Listen() override;

 private:
  void OnLockAction() { currentAttack.lockActionCursorPosition = currentAttack.attackCursor; }
  void OnMoveCombo() { startChangeVelocity = true; }
  void OnComplete();

  bool startChangeVelocity = false;
  bool disableMovement = false;
};

/// The combo in the air, which holds the hero up while it lasts. After its last step it needs a rest.
class AirAttack : public Attack {
 public:
  StateRole Role() const override { return StateRole::AirAttack; }
  std::string GetInfo() const override { return "Plays the air combo, hanging in the air during each step."; }

  /// Whether it is too early for another combo.
  bool IsResting() const { return isComboCooldown; }

  bool CheckEnterTransition(CharacterState& fromState) override;
  void CheckExitTransition() override;
  void UpdateBehaviour(float dt) override;
  void OnBind() override;

  float fallVelocity = 2;  // gained in each physics step, from the end of the hold until gravity is back
  float gravityIgnoreTime = 0.5f;
  float comboCooldownTime = 1;
  FIELDS(AirAttack, fallVelocity, gravityIgnoreTime, comboCooldownTime)

 protected:
  void ProcessAttack(float dt) override;
  void PerformAttack() override;
  int InCreaseAnimationIndex() override;
  bool StartAttack() override { return !isComboCooldown && Attack::StartAttack(); }
  int MostKeptPresses() const override;
  bool HasLostFooting() const override;

 private:
  bool isComboCooldown = false;
  float gravityIgnoreTimer = 0;
  float airHoldTime = 0.5f;
};
