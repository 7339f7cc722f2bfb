#pragma once

#include "arena/battle/arena_state_base.h"

class ArenaModeController;
class CameraController;
class IAgentFactory;

/// Loads the map, and builds both heroes from their players' records. Once for each battle.
class ArenaWarmUpState : public ArenaStateBase {
 public:
  void Inject(Scope& scope) override;
  Task<Transition> Execute(CancelToken cancellation) override;

 private:
  Task<> SetUpHero(std::shared_ptr<const UserModels> models, bool isPlayer);

  Ref<Scope> Resolver;
  Ref<::CameraController> CameraController;
  Ref<ArenaModeController> controller;
  std::shared_ptr<IAgentFactory> factory;
};

/// Sets both heroes back on their marks, alive and fresh. This and the next two come before every round.
class ArenaPrepareState : public ArenaStateBase {
 public:
  Task<Transition> Execute(CancelToken cancellation) override;
};

/// Gives both heroes the same boons, and shows them.
class ArenaBoonSelectionState : public ArenaStateBase {
 public:
  Task<Transition> Execute(CancelToken cancellation) override;

 private:
  /// False when there is nothing to pick from.
  Task<bool> Pick(CancelToken cancellation);
};

/// Counts down, and lets them fight.
class ArenaStartState : public ArenaStateBase {
 public:
  Task<Transition> Execute(CancelToken cancellation) override;
};
