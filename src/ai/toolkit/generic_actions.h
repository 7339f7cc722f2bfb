#pragma once

// Actions that know nothing of this game. Those that walk need an `IAIMovement` beside the brain.

#include "ai/actions/blackboard_action_base.h"
#include "ai/toolkit/ai_movement.h"
#include "ai/world/smart_object.h"
#include "foundation/datalab/preset_ids.h"
#include "platform/data/asset_ref.h"

/// The base of those that can walk.
class WalkingActionBase : public BlackboardActionBase {
 public:
  void OnInitialized() override;

 protected:
  /// Succeeds on arrival, and fails if the agent does not set off.
  void WalkTo(const auto& destination) {
    const Ref<ActionBase> self = this;
    const auto succeed = [self] {
      if (self) self->ActionSucceeded();
    };
    if (!agentMovement->MoveToPosition(destination, succeed)) ActionFailed();
  }

  Ref<IAIMovement> agentMovement;
};

/// Does nothing, and never ends.
class NoopAction : public WalkingActionBase {
 public:
  void OnStart() override;

  bool StopMoving = false;
  FIELDS(NoopAction, StopMoving)
};

/// Walks to the point on its board.
class MoveToVector3Action : public WalkingActionBase {
 public:
  void OnStart() override;

  SerializableId positionKeyName;
  FIELDS(MoveToVector3Action, positionKeyName)
};

/// Walks to where the object on its board is now.
class MoveToGameObjectAction : public WalkingActionBase {
 public:
  void OnStart() override;

  SerializableId gameObjectKeyName;
  FIELDS(MoveToGameObjectAction, gameObjectKeyName)
};

/// Walks round the children of the object that is on its board at initialisation. Being replaced does not stop it.
class MoveAndPatrol : public WalkingActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;

  SerializableId gameObjectKeyName;
  bool FinishAfterOneCycle = false;
  FIELDS(MoveAndPatrol, gameObjectKeyName, FinishAfterOneCycle)

 private:
  Task<> GoToNextDestination();
  void Reached();

  std::optional<std::vector<Ref<Transform>>> childTransforms;
  size_t currentTargetIndex = 0;
};

/// Its candidate targets are the `AITags` around it that pass the filter.
class BlackboardActionWithTagTarget : public WalkingActionBase {
 public:
  void UpdateTargets() override;

  float radius = 100;
  TagFilter includedTags;
  TagFilter excludedTags;
  FIELDS(BlackboardActionWithTagTarget, radius, includedTags, excludedTags)
};

/// Walks to where the chosen one is now.
class MoveToTargetWithTag : public BlackboardActionWithTagTarget {
 public:
  void OnStart() override;
};

/// Destroys the chosen one after a while.
class DestroyTargetWithTagAction : public BlackboardActionWithTagTarget {
 public:
  void OnStart() override;
  void OnUpdate() override;

  float delayForDestruction = 0;
  FIELDS(DestroyTargetWithTagAction, delayForDestruction)

 private:
  double startTime = 0;
};

/// Destroys the agent after a while.
class DestroySelfAction : public BlackboardActionBase {
 public:
  void OnStart() override;
  void OnUpdate() override;

  float delayForDestruction = 0;
  FIELDS(DestroySelfAction, delayForDestruction)

 private:
  double startTime = 0;
};

/// Makes objects, at once or one after another. The count is used up: a second run makes none and never ends.
class CreateGameObjectAction : public BlackboardActionBase {
 public:
  void OnStart() override;
  void OnUpdate() override;

  float creationDelay = 0;
  AssetRef objectToCreate;
  int objectCountToCreate = 1;
  bool createAtTheSameTime = false;
  bool isPositionRelative = false;
  Vec3 creationPosition{0};
  bool shouldAdaptBrainRotation = false;
  FIELDS(CreateGameObjectAction, creationDelay, objectToCreate, objectCountToCreate, createAtTheSameTime,
         isPositionRelative, creationPosition, shouldAdaptBrainRotation)

 private:
  void Create() const;

  double startTime = 0;
};

/// Its candidate targets are the smart objects around it that pass the filter.
class SmartObjectActionBase : public WalkingActionBase {
 public:
  void UpdateTargets() override;

  TagFilter includedTags;
  TagFilter excludedTags;
  float searchRadius = 100;
  SearchQueryOptions SlotStatus = SearchQueryOptions::None;
  FIELDS(SmartObjectActionBase, includedTags, excludedTags, searchRadius, SlotStatus)

 protected:
  Ref<SmartObject> selectedSmartObject;
  int slotIndex = -1;
};

/// Can hold a slot of the chosen one for as long as it runs: the agent's own, or else a free one.
class BlackboardActionWithSmartObjectTarget : public SmartObjectActionBase {
 public:
  void OnStart() override;
  void OnFinish() override;

  bool ClaimAndUseSmartObject = false;
  FIELDS(BlackboardActionWithSmartObjectTarget, ClaimAndUseSmartObject)
};

/// Walks to a free slot without claiming it, and ends turned as the slot asks.
class MoveToSmartObject : public SmartObjectActionBase {
 public:
  void OnStart() override;
  void OnFinish() override;
};
