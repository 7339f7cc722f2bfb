/*
 * Declares the movement state and the data it carries from step to step. The public overrides are
 * the state's entry points, and they hand the work to the protected steps and private helpers.
 * Tuning and animator parameter names are listed in FIELDS; the flags and speeds after it are
 * working values.
 */
#pragma once

#include "movement/states/steered_state.h"

class Jump;
struct OnChangeMoveSpeed;

/// Standing, walking, running, crouching and falling: the state to which all others return.
class ZQMovement : public SteeredState {
 public:
  StateRole Role() const override { return StateRole::Movement; }
  std::string GetInfo() const override { return "Stands, walks, runs, crouches and falls."; }

  // Returns a reference into the jump state's parameters, so writing to it also affects others who
  // read them.
  bool& UseGravity();
  void UpdateMoveSpeed();

  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void UpdateBehaviour(float dt) override;
  void PreCharacterSimulation(float dt) override;
  void PostCharacterSimulation(float dt) override;
  void ProcessGravity(float dt) override;

  void OnBind() override;
  void OnEnable() override;
  void OnStart() override;

  PlanarMovementParameters planarMovementParameters;
  CrouchParameters crouchParameters;
  // Needed in every update: it holds the gravity parameters and the jump chain.
  Ref<Jump> jumpState;
  Ref<AgentAttributes> owner;

 protected:
  void RequestAttack() override;
  // A subclass can replace one of these steps and keep the order set by UpdateBehaviour.
  virtual void HandleSize(float dt);
  virtual void HandleVelocity(float dt);
  virtual void ProcessPlanarMovement(float dt);

 private:
  /// The battle gives a new hero his stats within this time.
  static constexpr float kStatsDelay = 0.2f;

  void FollowMoveSpeed();
  void OnChangeSpeedMovement() { UpdateMoveSpeed(); }
  void HandleOnChangeMoveSpeed(const OnChangeMoveSpeed& message);
  void OnTeleport();
  void UpdateSpeedLimit();
  void SetMotionValues(Vec3 target);
  bool MoveHeightTowards(float ratio, float dt);
  void Crouch(float dt);
  void StandUp(float dt);

  std::string groundedParameter = "Grounded";
  std::string stableParameter = "Stable";
  std::string verticalSpeedParameter = "VerticalSpeed";
  std::string planarSpeedParameter = "PlanarSpeed";
  std::string horizontalAxisParameter = "HorizontalAxis";
  std::string verticalAxisParameter = "VerticalAxis";
  std::string isFallingParameter = "IsFalling";
  FIELDS(ZQMovement, planarMovementParameters, jumpState, owner, crouchParameters, groundedParameter, stableParameter,
         verticalSpeedParameter, planarSpeedParameter, horizontalAxisParameter, verticalAxisParameter,
         isFallingParameter)

  bool wantToRun = false;
  // The wish to crouch; isCrouched follows once the height has arrived.
  bool wantToCrouch = false;
  bool isCrouched = false;
  // Persists between steps, since airborne movement reuses the limit from take-off.
  float currentPlanarSpeedLimit = 0;
  PlanarMovementProperties currentMotion;
  float moveSpeed = 0;
  bool resetJumpChain = false;  // since this state was entered
};
