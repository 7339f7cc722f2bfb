#pragma once

#include <map>
#include <memory>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class CharacterActor;

ENUM(EActionType, Dash, Jump, Melee, Shoot, Explode)

/// An ability as data. Every enemy that lists it may share the one object, so it keeps nothing of any of them.
class BaseActionSO : public Object {
 public:
  /// One that remembers something between its runs is copied for each enemy instead.
  virtual bool KeepsState() const { return false; }
  /// Each time a director maps it.
  virtual void Initialized() {}
  virtual Task<> Execute(Ref<CharacterActor> actor, CancelToken token) = 0;
  virtual void Cancel() {}

  EActionType Type = EActionType::Dash;
  FIELDS(BaseActionSO, Named("actionType", Type))
};

struct ExplodeParams {
  AssetRef ExplodeFx;  // with a SpineDamageOnTouch
  FIELDS(ExplodeParams, ExplodeFx)
};

/// Replaces the enemy with a blast that hurts by its attack. The enemy counts as killed, but takes no hit.
class ExplodeActionSO : public BaseActionSO {
 public:
  ExplodeActionSO() { Type = EActionType::Explode; }
  Task<> Execute(Ref<CharacterActor> actor, CancelToken token) override;

  ExplodeParams explodeParams;
  FIELDS(ExplodeActionSO, Named("ExplodeParams", explodeParams))
};

/// Runs an enemy's abilities by their kind.
class ActionDirector : public Component {
 public:
  void OnStart() override { RefeshMap(); }
  void OnDestroy() override { ResetMap(); }

  /// A cancellation ends it quietly, through `CancelAction`. So does a kind that it lacks, with a warning.
  Task<> ExecuteAction(Ref<CharacterActor> actor, EActionType actionType, CancelToken token);
  /// Only tells the action and the listeners: it is the token that stops it.
  void CancelAction();
  const std::shared_ptr<BaseActionSO>& CurrentAction() const { return _currentAction; }

  void RefeshMap();
  void ResetMap();
  /// Throws at the second action of a kind.
  void MappingAction(const std::vector<std::shared_ptr<BaseActionSO>>& actions);
  bool TryGetAction(EActionType type, std::shared_ptr<BaseActionSO>& action) const;

  std::vector<std::shared_ptr<BaseActionSO>> _availableActions;
  FIELDS(ActionDirector, Named("availableActions", _availableActions))

  Event<EActionType> OnBeginAction;
  Event<> OnCompleteAction;
  Event<> OnCancelAction;

 private:
  std::map<EActionType, std::shared_ptr<BaseActionSO>> _actionMap;
  std::shared_ptr<BaseActionSO> _currentAction;
};
