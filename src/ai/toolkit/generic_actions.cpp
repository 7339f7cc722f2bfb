/*
 * Carries out ready-made actions for an agent: walking, patrolling, destroying, creating and using
 * smart objects. Initialisation looks up the movement component, `OnStart` begins the work, and
 * the end is reported through `ActionSucceeded` or `ActionFailed`. Walks end from the movement's
 * arrival callback, whereas the delayed actions note a start time and compare the clock in
 * `OnUpdate`. Actions with targets refill their candidates in `UpdateTargets` and then work on
 * `ChosenTarget`. The smart object actions also keep the object and slot index from start to
 * finish.
 */
#include "ai/toolkit/generic_actions.h"

#include "ai/engine/black_board.h"
#include "ai/engine/brain.h"
#include "ai/world/ai_tags.h"
#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"

REGISTER_TYPE(NoopAction)
REGISTER_TYPE(MoveToVector3Action)
REGISTER_TYPE(MoveToGameObjectAction)
REGISTER_TYPE(MoveAndPatrol)
REGISTER_TYPE(BlackboardActionWithTagTarget)
REGISTER_TYPE(MoveToTargetWithTag)
REGISTER_TYPE(DestroyTargetWithTagAction)
REGISTER_TYPE(DestroySelfAction)
REGISTER_TYPE(CreateGameObjectAction)
REGISTER_TYPE(BlackboardActionWithSmartObjectTarget)
REGISTER_TYPE(MoveToSmartObject)

void WalkingActionBase::OnInitialized() {
  BlackboardActionBase::OnInitialized();
  agentMovement = brain->GetComponent<IAIMovement>();
}

void NoopAction::OnStart() {
  WalkingActionBase::OnStart();
  // The movement is checked here because this action can also serve an agent that has none.
  if (StopMoving && agentMovement) agentMovement->StopMoving();
}

void MoveToVector3Action::OnStart() {
  WalkingActionBase::OnStart();
  // The point is read once, so a later change on the board does not redirect the walk.
  WalkTo(blackBoard->GetVector3(positionKeyName));
}

void MoveToGameObjectAction::OnStart() {
  WalkingActionBase::OnStart();
  const Ref<SceneObject> object = blackBoard->GetGameObject(gameObjectKeyName);
  object ? WalkTo(*object) : ActionFailed();
}

void MoveAndPatrol::OnInitialized() {
  WalkingActionBase::OnInitialized();
  const Ref<SceneObject> route = blackBoard->GetGameObject(gameObjectKeyName);
  // Without a route the optional stays empty, which `OnStart` tells apart from a route that has no
  // children. The list is taken once, so children added later are not visited.
  if (route) childTransforms = route->GetTransform().Children();
}

void MoveAndPatrol::OnStart() {
  WalkingActionBase::OnStart();
  if (!childTransforms) return;
  currentTargetIndex = 0;
  // An empty list has to fail here, since `at(0)` in the walk would throw.
  childTransforms->empty() ? ActionFailed() : GoToNextDestination().Forget();
}

Task<> MoveAndPatrol::GoToNextDestination() {
  // `Reached` calls this from inside the movement's arrival callback, so the wait lets that call
  // return before the next leg is ordered.
  co_await EndOfFrame(RentalToken());
  const Ref<Transform> point = childTransforms->at(currentTargetIndex);
  // The movement holds this callback for the length of the walk, so it checks its reference before
  // calling back.
  const auto reached = [self = Ref<MoveAndPatrol>(this)] {
    if (self) self->Reached();
  };
  // A point that no longer exists, or a leg that the movement refuses, ends the whole patrol as
  // failed.
  if (!point || !agentMovement->MoveToPosition(point->Position(), reached)) ActionFailed();
}

void MoveAndPatrol::Reached() {
  // With three points the index goes 0, 1, 2, and the arrival at the last makes it 3. That either
  // ends the action or wraps round to 0.
  if (++currentTargetIndex >= childTransforms->size()) {
    if (FinishAfterOneCycle || childTransforms->empty()) return ActionSucceeded();
    currentTargetIndex = 0;
  }
  GoToNextDestination().Forget();
}

void BlackboardActionWithTagTarget::UpdateTargets() {
  // Clearing comes first, so that without a manager no candidates remain from an earlier search.
  ClearTargets();
  if (const Ref<AITagsManager> manager = AITagsManager::Instance()) {
    AddTargets(manager->GetTagsAroundPoint(brain->GetTransform().Position(), radius, includedTags, excludedTags));
  }
}

void MoveToTargetWithTag::OnStart() {
  BlackboardActionWithTagTarget::OnStart();
  ChosenTarget ? WalkTo(ChosenTarget->GetTransform().Position()) : ActionFailed();
}

void DestroyTargetWithTagAction::OnStart() {
  BlackboardActionWithTagTarget::OnStart();
  startTime = Clock::Time();
}

void DestroyTargetWithTagAction::OnUpdate() {
  if (Clock::Time() - startTime < delayForDestruction) return;
  // Checked after the delay rather than at the start, because the target may vanish during the
  // wait.
  if (!ChosenTarget) return ActionFailed();
  // Removes the whole scene object, not just the component that was chosen as the target.
  ChosenTarget->Owner().Destroy();
  ActionSucceeded();
}

void DestroySelfAction::OnStart() {
  BlackboardActionBase::OnStart();
  startTime = Clock::Time();
}

void DestroySelfAction::OnUpdate() {
  if (Clock::Time() - startTime < delayForDestruction) return;
  brain->Owner().Destroy();
  ActionSucceeded();
}

void CreateGameObjectAction::OnStart() {
  BlackboardActionBase::OnStart();
  startTime = Clock::Time();
}

void CreateGameObjectAction::OnUpdate() {
  if (Clock::Time() - startTime < creationDelay || objectCountToCreate <= 0) return;
  do {
    // With a count of 3 and `createAtTheSameTime`, one update makes all three. Otherwise each
    // update that is due makes one and restarts the clock, so a delay of 2 gives objects after
    // about 2, 4 and 6 seconds.
    Create();
  } while (--objectCountToCreate > 0 && createAtTheSameTime);
  startTime = Clock::Time();
  // The count was above zero on entry and falls by one each time, so it meets zero exactly.
  if (objectCountToCreate == 0) ActionSucceeded();
}

void CreateGameObjectAction::Create() const {
  const Transform& maker = brain->GetTransform();
  // A relative position is taken in the agent's own space, so it turns with the agent. The
  // quaternion (1, 0, 0, 0) is no rotation, with w first.
  Instantiate(objectToCreate,
              {.position = isPositionRelative ? maker.TransformPoint(creationPosition) : creationPosition,
               .rotation = shouldAdaptBrainRotation ? maker.Rotation() : Quat(1, 0, 0, 0)});
}

void SmartObjectActionBase::UpdateTargets() {
  ClearTargets();
  const Ref<SmartObjectsManager> manager = SmartObjectsManager::Instance();
  if (!manager) return;
  const SmartObject::Query query{nullptr, SlotStatus, brain->Owner(), includedTags, excludedTags};
  for (const auto& match : manager->GetSmartObjectsAroundPoint(brain->GetTransform().Position(), searchRadius, query)) {
    AddTarget(match.first);
  }
}

void BlackboardActionWithSmartObjectTarget::OnStart() {
  SmartObjectActionBase::OnStart();
  if (!ClaimAndUseSmartObject) return;
  const Ref<SmartObject> object = ChosenTarget.As<SmartObject>();
  if (!object) return ActionFailed();
  const Ref<SceneObject> user = brain->Owner();
  // A slot that the agent already owns comes first, so it does not take a second one. Next comes a
  // free slot, and with the `None` option slot 0 is tried as a last resort, leaving the decision
  // to `Claim`.
  slotIndex = object->GetFirstOwnedSlotIndex(user);
  if (slotIndex < 0) slotIndex = object->GetFreeSlotIndex();
  if (slotIndex < 0 && SlotStatus == SearchQueryOptions::None) slotIndex = 0;
  if (slotIndex < 0 || !object->Claim(slotIndex, user, false) || !object->Use(slotIndex, user, false)) {
    return ActionFailed();
  }
  // `OnFinish` takes this as the sign that there is a slot to give back.
  selectedSmartObject = object;
}

void BlackboardActionWithSmartObjectTarget::OnFinish() {
  SmartObjectActionBase::OnFinish();
  // Emptied as it is read, so a second finish frees nothing.
  const Ref<SmartObject> object = std::exchange(selectedSmartObject, nullptr);
  // The slot is freed only while this agent is still its user, so another's hold on it is left
  // alone.
  if (object && object->GetSlotData(slotIndex).user == &brain->Owner()) object->Free(slotIndex, brain->Owner(), false);
}

void MoveToSmartObject::OnStart() {
  SmartObjectActionBase::OnStart();
  if (!ChosenTarget) Log::Error("Choosen target is null");
  selectedSmartObject = ChosenTarget.As<SmartObject>();
  // -1 stands for both a missing object and an object with no free slot, and either one fails the
  // action below.
  slotIndex = selectedSmartObject ? selectedSmartObject->GetFreeSlotIndex() : -1;
  slotIndex >= 0 ? WalkTo(selectedSmartObject->GetSlotPosition(slotIndex)) : ActionFailed();
}

void MoveToSmartObject::OnFinish() {
  SmartObjectActionBase::OnFinish();
  if (!selectedSmartObject || slotIndex < 0) return;
  brain->GetTransform().SetRotation(selectedSmartObject->GetAgentSlotPosition(slotIndex).rotation);
}
