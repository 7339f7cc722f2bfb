#pragma once

#include <memory>
#include <string>

#include "ai/actions/blackboard_action_base.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/helpers/tags.h"
#include "foundation/helpers/token_cancellation_handler.h"

class Character;

/// An action that is aimed at somebody.
class TargetedActionBase : public BlackboardActionBase {
 public:
  /// Only searches instead, if it does not face its target or knows none.
  virtual void FacingTarget();
  /// Searches once.
  virtual void DetectTarget();

  bool faceTarget = true;
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  std::string targetTag = Tags::Player;
  FIELDS(TargetedActionBase, faceTarget, gameObjectKeyName, targetTag)

 protected:
  bool hasTarget = false;
  Ref<Character> _target;
};

/// The usual base of an attack: each start runs `DoSkill`, and the action completes however that ends.
/// Being replaced, or flinching, does not cancel it: call `TokenHandler().CancelTaskPending()` for that.
class AIActionBase : public TargetedActionBase {
 public:
  static constexpr bool DEFAULT_USE_COOLDOWN = true;
  static constexpr float DEFAULT_COOLDOWN = 0.67f;

  void OnStart() override;
  /// Waits a frame and faces the target. The token ends with the agent's life.
  virtual Task<> DoSkill(CancelToken token);
  /// A subclass that calls it early gets a second call when the skill ends.
  virtual void CompleteAction();
  /// At completion: asks for the cooldown. A scripted action adds its step of the script.
  virtual void SetBlackBoardValue();
  /// Calls `SetBlackBoardValue`. A failure is only logged.
  void ConfigBlackBoard();

  TokenCancellationHandler& TokenHandler();

  bool isUsingCooldown = DEFAULT_USE_COOLDOWN;
  float coolDown = DEFAULT_COOLDOWN;
  FIELDS(AIActionBase, isUsingCooldown, coolDown)

 private:
  Task<> RunSkill();

  std::unique_ptr<TokenCancellationHandler> _tokenHandler;
  int runs = 0;
};

/// A move of a boss's script: an `AIActionBase` that passes the turn on as it completes.
class ScriptedAction : public AIActionBase {
 public:
  void SetBlackBoardValue() override;
  virtual NextMove Next() const { return {.after = actionSequenceId}; }

  int actionSequenceId = 0;
  FIELDS(ScriptedAction, actionSequenceId)
};

/// Idles for as long as the last action asked on the blackboard.
class AICooldownAction : public BlackboardActionBase {
 public:
  void OnStart() override;
  Task<> WaitForComplete();
};
