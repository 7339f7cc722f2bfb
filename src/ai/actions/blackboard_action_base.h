#pragma once

#include <functional>

#include "ai/brains/scripted_brain.h"
#include "ai/engine/action_base.h"
#include "platform/animation/animator_graph.h"
#include "platform/core/task.h"

enum class PriorityLevel {
  Low,     ///< At rest.
  Medium,  ///< While it runs.
  High,    ///< Death and appearance.
};

/// The base of every action of the game. It knows the blackboard, gives the animator its own graph as it starts, and
/// can steer the body. Overrides call the base first.
class BlackboardActionBase : public ActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;
  void UpdateTargets() override {}
  /// Tells the animator whether the body stands, for clips that wait for a landing.
  void PreCharacterSimulation(float dt) override;

  /// One physics step of walking towards the point's x. False once it is nearer than `minimumDistance`.
  virtual bool MoveUpdate(float dt, Vec3 position, float minimumDistance, float speed);
  /// One physics step of flying straight at the point, facing it if `isForward`.
  void MoveUpdateVelocity(Vec3 targetPos, float speedToTarget, const std::function<void()>& onComplete, bool isForward,
                          float minimumDistance);

  void SetPriorityLevel(PriorityLevel level) { _priority = static_cast<int>(level); }
  /// Sets a parameter of the animator, if there is one.
  void SetBoolAnimation(AnimatorId parameter, bool value) const;
  void SetFloatAnimation(AnimatorId parameter, float value) const;
  void TriggerAnimation(AnimatorId parameter) const;

  bool forceUpdateTargetsOnFinish = false;
  bool overrideAnimatorController = true;
  AnimatorController runtimeAnimatorController;  // if there is none, the animator is left without a graph
  FIELDS(BlackboardActionBase, forceUpdateTargetsOnFinish, overrideAnimatorController, runtimeAnimatorController)

  Ref<BlackBoard> blackBoard;

 protected:
  // The ways in which actions end. None does anything once the agent is destroyed.

  /// Drops the priority and tells the brain.
  void Complete();
  /// Has the `AICooldownAction` run next, for so long.
  void RequestCooldown(float seconds) const;
  void CompleteWithCooldown(float seconds);
  /// Has the `EnemyBrain` go on with its script. A failure is logged, and leaves the turn where it is.
  void PassTurn(const NextMove& next = {}) const;
  void AdvanceSequence(int actionId) const { PassTurn({.after = actionId}); }
  /// All of it, as most moves of a boss end.
  void CompleteTurn(float cooldown, const NextMove& next = {});

  /// "Attack" on and "EndAttack" off, or the reverse.
  void ShowAttack(bool attacking, AnimatorId attack = "Attack", AnimatorId endAttack = "EndAttack") const;
  /// Takes up to 100 off its speed, which is a stop for anything but a shot.
  void Brake() const;
  /// Cancelled when the agent dies, goes back to its pool or is destroyed.
  CancelToken LifeToken() const;
};

/// Waits on the actor's clock. Unlike the actor's own delay it throws for a token that is cancelled already.
Task<> DelayOnActor(Ref<CharacterActor> actor, float seconds, CancelToken token);
