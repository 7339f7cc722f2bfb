#pragma once

#include <memory>
#include <vector>

#include "ai/engine/consideration_base.h"
#include "combat/vitals/agent.h"

/// Something that an agent can do. The brain scores it by its considerations, starts it when it wins, and ticks it
/// until it reports its end or another action takes over. See docs/enemies.md.
class ActionBase : public AIObject {
 public:
  /// At every spawn of a pooled agent, so subscribe with `SubscribeOnce`.
  virtual void Initialize(Brain& owner);
  virtual void OnInitialized() {}
  virtual void OnStart() {}
  /// With the brain. At the first spawn this comes before `Initialize`, when only `brain` is set.
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnFixedUpdate() {}
  /// However it ends. It can come twice for one run, and while another action is current.
  virtual void OnFinish() {}
  /// Refills the candidates of the targeted considerations.
  virtual void UpdateTargets() = 0;
  virtual void PreCharacterSimulation(float dt) {}
  virtual void PostCharacterSimulation(float dt) {}

  std::shared_ptr<ActionBase> Clone() const;
  void InitializeConsiderations();
  std::vector<std::shared_ptr<ConsiderationBase>>& Considerations() { return _considerations; }

  /// Scores it afresh, and chooses its target.
  float GetScore();
  float Score() const { return _score; }
  float Weight() const { return _weight; }
  /// Makes up for a product of many scores being small.
  float ComputeCompensatedScore(float score) const { return score + score * (1 - score) * _compensationFactor; }

  void AddTarget(Ref<Component> target);
  void AddTargets(const auto& targets) {
    for (const auto& target : targets) AddTarget(target);
  }
  void RemoveTarget(const Ref<Component>& target);
  void ClearTargets();
  void UpdateTargetsList() { UpdateTargets(); }

  void Finish() { OnFinish(); }
  /// Success and failure do nothing once the brain is destroyed.
  void ActionSucceed() { ActionSucceeded(); }
  void ActionSucceeded();
  void ActionFailed();

  /// Cancelled when the agent goes back to its pool or is destroyed.
  CancelToken RentalToken() const;

  /// Ranks before the score, as long as that is above 0. A running action raises it so as not to be interrupted.
  int _priority = 0;
  bool _isInterruptable = true;
  float _weight = 1;
  int _maxTargetCount = 5;
  bool _useMomentumOnTarget = false;
  float _momentum = 0.25f;  // the head start of the target that was chosen before

  Ref<Brain> brain;
  Ref<CharacterActor> characterActor;
  Ref<IAgent> agent;
  bool IsInitialized = false;

  std::vector<Ref<Component>> TargetsScoresList1;
  std::vector<float> TargetsScoresList2;
  Ref<Component> ChosenTarget;

 private:
  friend class Brain;

  float ScoreSelf();
  float ScoreTargets();
  void RemoveTargetAt(size_t index);

  std::vector<std::shared_ptr<ConsiderationBase>> _considerations;
  FIELDS(ActionBase, Named("priority", _priority), Named("isInterruptable", _isInterruptable), Named("weight", _weight),
         Named("maxTargetCount", _maxTargetCount), Named("useMomentumOnTarget", _useMomentumOnTarget),
         Named("momentum", _momentum), Named("considerations", _considerations))

  std::vector<std::shared_ptr<ConsiderationBase>> _targetedConsiderations;
  std::vector<std::shared_ptr<ConsiderationBase>> _selfConsiderations;
  int authoredPriority = 0;
  float _score = 0;
  float _compensationFactor = 0;
  int _considerationCount = 0;
};
