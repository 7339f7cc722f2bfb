#pragma once

#include "movement/states/steered_state.h"

ENUM(JumpResult, Invalid, Grounded, NotGrounded)

/// A hero from take-off to landing: the jump that is as high as the button is held, the air jumps, and steering in the
/// air. His other states fall by its gravity too.
class Jump : public SteeredState {
 public:
  /// The jumps made since he last stood.
  struct Chain {
    int grounded = 0;
    int air = 0;
  };

  StateRole Role() const override { return StateRole::Jump; }
  std::string GetInfo() const override { return "Jumps from the ground and in the air, and steers until landing."; }

  /// Gives all his jumps back.
  void ResetJumpChain();
  /// In the air, while the stick is held: sets his speed across at once, as a share of his move speed.
  void SteerInAir(float share);

  bool CheckEnterTransition(CharacterState& fromState) override;
  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void ExitBehaviour(float dt, CharacterState& toState) override;
  void UpdateBehaviour(float dt) override;
  void ProcessGravity(float dt) override { ApplyGravity(verticalMovementParameters, dt); }

  /// A jump pressed now takes off at once, and does not wait for the height at which the one before ends.
  bool IsDue() const;
  /// He stands, and has not yet answered a press of at most `preGroundedJumpTime` ago: one just before he landed.
  bool HasEarlyPress() const;

  void OnCreate() override;
  void OnEnable() override;

  VerticalMovementParameters verticalMovementParameters;
  Chain JumpChain;
  int notGroundedJumpsLeft = 0;

  Event<> OnJumpPerformed;
  Event<bool> OnGroundedJumpPerformed;
  Event<int> OnNotGroundedJumpPerformed;  // with the air jumps of the chain

 protected:
  void RequestAttack() override { Enqueue(StateRole::AirAttack); }
  virtual bool HasLanded() const;
  virtual void ProcessJump(float dt);
  virtual void ProcessRegularJump(float dt);
  virtual Vec3 SetJumpDirection();

 private:
  /// The share of the rise for which a jump out of a dash counts as leaving the ground.
  static constexpr float kDashGrace = 0.2f;

  bool IsInTime(const BoolAction& press) const;
  void CalculateJumpCursor();
  JumpResult CanJump();
  void CutJumpOnRelease();
  void TakeOff(JumpResult kind);
  void OnHeadHit(const Contact& contact);

  float headHitDuration = 0.1f;
  float headHitFrictionRatio = 1;
  std::string isAirJumpingParameter = "IsAirJumping";
  std::string isGroundedJumpingParameter = "IsGroundedJumping";
  std::string isInJumpParameter = "IsInJump";
  FIELDS(Jump, verticalMovementParameters, headHitDuration, headHitFrictionRatio, isAirJumpingParameter,
         isGroundedJumpingParameter, isInJumpParameter)

  bool isAllowedToCancelJump = false;
  bool groundedJumpAvailable = true;
  Vec3 jumpDirection{0};
  float headHitTimer = 0;
  bool fromDash = false;
  float jumpCursor = 0;  // the time off the ground, as a share of the time to the apex
  bool hasBufferedJump = false;
  int answeredPress = 0;  // the number of the press that made the last jump
};

/// Drops a hero through the one-way platform that he stands on, and steers his fall.
class JumpDown : public CharacterState {
 public:
  StateRole Role() const override { return StateRole::JumpDown; }
  std::string GetInfo() const override { return "Drops through a one-way platform."; }

  bool CheckEnterTransition(CharacterState&) override { return CanDrop(); }
  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void UpdateBehaviour(float dt) override;

  void OnBind() override { FindInBody(jumpState); }

  JumpDownParameters jumpDownParameters;
  Ref<Jump> jumpState;
  FIELDS(JumpDown, jumpDownParameters, jumpState)

 protected:
  /// The attack button was pressed in the fall: enqueues the attack to make.
  virtual void RequestAttack() { Enqueue(StateRole::AirAttack); }
  virtual void ProcessJump(float dt) { ProcessJumpDown(dt); }
  /// Tells whether he dropped.
  virtual bool ProcessJumpDown(float dt);
  virtual void StartJumpDown(float dt);
  virtual void ProcessGravity(float dt) { jumpState->ProcessGravity(dt); }

 private:
  bool CanDrop() const;
};
