#pragma once

// Scripted ways of getting across a room.

#include <string>

#include "ai/actions/ai_action_base.h"
#include "combat/vitals/immunity.h"
#include "platform/math/curve.h"
#include "platform/math/rect.h"

class TrackEntry;

/// Jumps along a curve, through anything, and completes on landing.
class AIJumpAction : public TargetedActionBase {
 public:
  static constexpr const char* jumpParameter = "Jump";
  static constexpr const char* endJumpParameter = "EndJump";

  void OnInitialized() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnFinish() override;
  virtual void SetupBounds();
  /// Chooses `targetPosition` and starts the animation.
  virtual void SetUpJump();
  virtual void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) {}
  virtual void OnEndAction() { CompleteWithCooldown(cooldown); }

  Task<> MoveParabolic(Vec3 start, Vec3 end, float duration);
  bool IsPositionWithinBounds(Vec3 position) const { return mapBounds.Contains(position); }

  float heightFromEnd = 2;      // on level ground the peak is one and a half times this
  float protectedJumpTime = 1;  // of the arc
  float testDistance = 40;
  float cooldown = 3;
  Curve parabolicCurve;  // the share of the peak's height; it must return to 0
  FIELDS(AIJumpAction, heightFromEnd, protectedJumpTime, testDistance, cooldown, parabolicCurve)

 protected:
  Vec3 targetPosition{0};
  bool isJumping = false;
  float jumpTimer = 0;
  Bounds mapBounds;
};

/// Gathers itself, and rushes at the further wall.
class AIRushForwardInBound : public BlackboardActionBase {
 public:
  static constexpr float ARRIVAL_OFFSET = 3;  // short of the wall

  void OnInitialized() override;
  void OnStart() override;
  void OnFixedUpdate() override;
  virtual void OnCompleted();
  Task<> WaitForCharge();
  void DoRushForward(float dt);

  float mapDistance = 10;  // without a wall within this, it rushes to where it did before
  float dashDuration = 1;
  float chargeDuration = 1.333f;
  FIELDS(AIRushForwardInBound, mapDistance, dashDuration, chargeDuration)

 protected:
  bool _isInitialized = false;  // it is rushing
  bool _isCompleted = false;
  Vec3 _dashStart{0};
  Vec3 _dashArrival{0};
  Vec3 _dashDirection{0};
  float _dashCursor = 0;
};

/// Fades out and in again elsewhere, immune all the while. The subclass completes it.
class AITeleportAction : public TargetedActionBase {
 public:
  void OnStart() override;
  void OnFinish() override;
  virtual Task<> SetupTeleport();
  virtual Task<> Teleport(Vec3 targetPosition);
  virtual Vec3 GetTargetPosition() = 0;
  virtual void OnComplete() {}

  std::string teleportParameter = "Teleport";
  float fadeoutAnimationDuration = 0.8f;
  float fadeinAnimationDuration = 0.8f;
  FIELDS(AITeleportAction, teleportParameter, fadeoutAnimationDuration, fadeinAnimationDuration)

 private:
  void SetTeleporting(bool teleporting);

  Immunity::Hold immune;
};
