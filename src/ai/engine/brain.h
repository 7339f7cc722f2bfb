#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ai/engine/agent_behavior.h"
#include "combat/units/enemy_brain.h"

ENUM(ActionSelectionAlgorithm, HighestScore, RandomConsideringPriority, RandomWithoutConsideringPriority,
     WeightedRandomConsideringPriority, WeightedRandomWithoutConsideringPriority)

struct ActionScoringData {
  float Score = 0;
  int Priority = 0;
  int Index = 0;
};

/// Decides what an agent does: it scores the actions of its behaviour, runs the best, and passes the ticks on to it. It
/// does nothing until it is initialised. See docs/enemies.md.
class Brain : public Component, public IEnemyBrain {
 public:
  /// Its own copy, once it has one.
  const std::shared_ptr<AgentBehavior>& Behavior() const { return _clonedBehavior ? _clonedBehavior : _behavior; }
  /// `Initialize` must follow.
  void SetBehavior(std::shared_ptr<AgentBehavior> value);
  /// Merges another behaviour's sets into its own.
  void AddBehavior(const std::shared_ptr<AgentBehavior>& agentBehavior);
  Ref<ActionBase> currentAction() const { return _currentAction; }

  /// At the end of every spawn.
  void Initialize() override;
  virtual void RebuildMainList();
  void UpdateActionsTargets();
  void Think();
  std::vector<ActionScoringData> UpdateActionScores();
  /// The `Index` of the winner.
  int GetMaxScoreIndex(std::vector<ActionScoringData> scores) const;

  void PauseThinking(bool pause) override { _pauseAutomaticThinking = pause; }
  void PauseExecutingActions(bool pause) { _pauseAction = pause; }

  /// The action need not be the current one.
  void ActionSucceeded(Ref<ActionBase> action);
  void ActionFailed(Ref<ActionBase> action);
  void CompleteAction(Ref<ActionBase> action) { ActionSucceeded(std::move(action)); }
  /// The current action's `OnFinish` runs twice.
  void ForceDoNothing() override;
  void ForceActionChange(Ref<ActionBase> action);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnPhysicsStep() override;
  void OnDestroy() override { _clonedBehavior.reset(); }

  Ref<Component> context;
  ActionSelectionAlgorithm actionSelectionAlgorithm = ActionSelectionAlgorithm::HighestScore;
  int itemCountForRandomActionSelection = 5;
  /// By how much the scores must differ for an action to replace one of its own priority.
  float scoreDeltaForMidExecutionActionChange = 0;
  float _thinkDuration = 0;  // seconds between decisions, on the actor's clock
  float _updateTargetsDuration = 5;

  Ref<CharacterActor> characterActor;

  Event<> OnBehaviorListModified;
  /// The previous and the next; either may be empty.
  Event<Ref<ActionBase>, Ref<ActionBase>> OnCurrentActionChanged;
  Event<Ref<ActionBase>> OnActionSucceeded;
  Event<Ref<ActionBase>> OnActionFailed;

 protected:
  /// `Initialize` without the first decision.
  void InitializeActions();

 private:
  void ForEachAction(const std::function<void(ActionSet&, ActionBase&)>& visit) const;
  void EndAction(const Ref<ActionBase>& action);
  void ForgetLastRental();
  void OnPreSimulation(float dt);
  void OnPostSimulation(float dt);

  std::shared_ptr<AgentBehavior> _behavior;
  FIELDS(Brain, context, actionSelectionAlgorithm, itemCountForRandomActionSelection,
         scoreDeltaForMidExecutionActionChange, Named("behavior", _behavior), Named("thinkDuration", _thinkDuration),
         Named("updateTargetsDuration", _updateTargetsDuration))

  std::shared_ptr<AgentBehavior> _clonedBehavior;
  std::vector<ActionData> _actionDataList;
  bool _pauseAutomaticThinking = false;
  bool _pauseAction = false;
  float _thinkTimer = 0;
  float _updateTimer = 0;
  Ref<ActionBase> _currentAction;
  CancelToken rental;  // in which it was last initialised
};
