#pragma once

#include "movement/states/character_state.h"
#include "platform/core/reactive.h"
#include "platform/math/curve.h"

class Jump;
class MaterialController;

ENUM(DashType, Grounded, Air)

/// A burst of speed that takes the hero through enemies and, at first, through their attacks. An attack pressed during
/// it follows as soon as the dash may be cancelled.
class Dash : public CharacterState {
 public:
  StateRole Role() const override { return StateRole::Dash; }
  std::string GetInfo() const override { return "Dashes on the ground or in the air, passing through enemies."; }

  bool CanCancelDash() const { return canCancelDash; }
  bool IsInCooldown() const { return Cooldown.Value() > 0; }
  float CooldownDuration() const { return minimumTimeBetweenDashes; }
  DashType GetDashType() const { return dashType; }

  bool CheckEnterTransition(CharacterState& fromState) override;
  void CheckExitTransition() override;
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void ExitBehaviour(float dt, CharacterState& toState) override;
  void UpdateBehaviour(float dt) override { dashType == DashType::Air ? AirDash(dt) : GroundedDash(dt); }
  void PostUpdateBehaviour(float dt) override { isDone = isDone || CheckContacts(); }

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

  float initialVelocity = 12;
  float duration = 0.4f;
  Curve movementCurve = Curve::Linear(0, 1, 1, 0);  // the share of the speed, by progress
  float groundedDashToAirVelocity = 10;             // downwards, once a ground dash has left the ground
  int availableNotGroundedDashes = 1;
  float airInitialVelocity = 12;
  float airDuration = 0.4f;
  float descentFiction = 0.8f;  // scales the whole velocity of a ground dash that has left the ground
  Curve airMovementCurve = Curve::EaseInOut(0, 1, 1, 0);
  float minimumTimeBetweenDashes = 1;
  float minimumTimeBetweenDoubleDashes = 0.2f;  // in the air, while he has another left
  float percentagePerformedCanBeCanceled = 0.5f;
  bool ignoreSpeedMultipliers = false;
  bool forceNotGrounded = true;
  bool cancelOnContact = true;  // with something that moves faster than the tolerance
  float contactVelocityTolerance = 5;
  float immortalityPercentage = 0.75f;
  std::string airDashParameter = "AirDashing";
  std::string groundedDashParameter = "GroundedDashing";
  FIELDS(Dash, initialVelocity, duration, movementCurve, groundedDashToAirVelocity, availableNotGroundedDashes,
         airInitialVelocity, airDuration, descentFiction, airMovementCurve, minimumTimeBetweenDashes,
         minimumTimeBetweenDoubleDashes, percentagePerformedCanBeCanceled, ignoreSpeedMultipliers, forceNotGrounded,
         cancelOnContact, contactVelocityTolerance, immortalityPercentage, airDashParameter, groundedDashParameter)

  /// Seconds until the next dash. It goes on falling below 0.
  ReactiveProperty<float> Cooldown;
  bool IsDashing = false;
  /// Tells the attack state that follows to strike at once.
  bool RequestAttackInNextState = false;
  /// Raised with the dash's direction, as is `OnDashEnd`.
  Event<Vec3> OnDashStart;
  Event<Vec3> OnDashEnd;

 protected:
  virtual void ResetDash();

 private:
  /// Ignoring holds for the hero's whole layer, which the arena's other hero does not share.
  void IgnoreDamageCollision(bool ignore) const;
  void IgnoreObstacleCollision(bool ignore) const;

  void GroundedDash(float dt);
  void AirDash(float dt);
  void Advance(float share);
  bool CheckContacts() const;
  bool CanAttack() const;
  void SwitchToAttack();
  void OnGroundedStateEnter() { airDashes = 0; }

  Ref<MaterialController> materialController;
  Ref<Jump> jumpState;
  int airDashes = 0;  // since he last stood
  float dashCursor = 0;
  Vec3 dashDirection{1, 0, 0};
  bool isDone = true;
  DashType dashType = DashType::Grounded;
  bool canCancelDash = false;
  float currentSpeedMultiplier = 1;
  bool isInGroundedDashToAir = false;
};
