#pragma once

#include "ai/actions/attack_actions.h"

class Fall;

/// A strike that throws the enemy forward on its clip's "move". The clip switches the hit box.
class AI1002MeleeAction : public AIMeleeAction {
 public:
  static constexpr const char* MOVE_EVENT = "move";

  void OnInitialized() override;
  void OnStart() override;
  void OnFixedUpdate() override;
  void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) override;
  Task<> WaitAnimationForComplete() override;

  virtual float TimeToCompleteAnimation() const { return 1.333f; }

 private:
  Task<> FaceNextFrame();
  /// Ends the lunge.
  Task<> OnCompleted();

  float moveTime = 0.3f;
  float moveForce = 100;
  FIELDS(AI1002MeleeAction, moveTime, moveForce)

  Ref<Fall> _fall;
  CancelSource actionCancelToken;
};
