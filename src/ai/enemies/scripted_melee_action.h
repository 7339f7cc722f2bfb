#pragma once

#include "ai/actions/ai_action_base.h"

/// A swing in an elite's script, shown by the animator's "Fire" and "Idle". A flinch does not stop its clock.
class ScriptedMeleeAction : public TargetedActionBase {
 public:
  static constexpr const char* fireParameter = "Fire";
  static constexpr const char* idleParameter = "Idle";

  void OnStart() override;

 protected:
  /// On the actor's clock.
  virtual float Duration() const = 0;
  virtual void OnSequenceAdvanced() const {}

 private:
  Task<> DoMeleeAttack();

  float cooldown = 2;
  int actionSequenceId = 0;
  FIELDS(ScriptedMeleeAction, cooldown, actionSequenceId)
};
