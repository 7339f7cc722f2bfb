#pragma once

// What an enemy does besides moving and attacking.

#include <optional>

#include "ai/actions/blackboard_action_base.h"

class Character;
class Fall;

/// Stands still for `hurtTime`, and then clears `IsGetHurting`.
class AIGetHurtAction : public BlackboardActionBase {
 public:
  void OnStart() override;
  virtual Task<> DoHurt();

  float hurtTime = 0.5f;
  FIELDS(AIGetHurtAction, hurtTime)

 private:
  float _hurtimeCounter = 0;
};

/// Lets the body lie for `TimeAnimation`, and then gives it back to its pool. It completes at once, so the brain starts
/// it over and over; only the first start of a life does anything.
class AIDeathAction : public BlackboardActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  /// Once in a life.
  virtual Task<> OnDespawn();

  float TimeAnimation = 0;
  FIELDS(AIDeathAction, TimeAnimation)

 protected:
  Ref<Character> _character;

 private:
  std::optional<int> endedLife;
};

/// A death that pushes past whatever is running.
class AIDeathActionNew : public AIDeathAction {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;

 private:
  void OnKilled() { SetPriorityLevel(PriorityLevel::High); }
};

/// Falls, on top of the `Fall` beside the brain, and stops dead on landing.
class AIFallAction : public BlackboardActionBase {
 public:
  void OnInitialized() override;
  void OnFixedUpdate() override;

 private:
  Ref<Fall> _fall;
};

/// Holds the highest priority while the `appear` clip plays.
class AIAppearAction : public BlackboardActionBase {
 public:
  void Initialize(Brain& owner) override;
  void OnEnabled() override;
  void OnStart() override;

  float TimeAnimation = 0;  // for the first spawn; it is measured after that
  FIELDS(AIAppearAction, TimeAnimation)

 private:
  bool hasAppeared = false;
};

/// Only shows its animation.
class AIDoNothingAction : public BlackboardActionBase {};

class AIDamageReactionAction : public BlackboardActionBase {
 public:
  float invulnerabilityTime = 1;  // has no effect
  FIELDS(AIDamageReactionAction, invulnerabilityTime)
};
