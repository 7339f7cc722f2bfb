/*
 * Turns a combo index into a clip, by way of the step's name and the figure's rig, and plays it on
 * track 0. In the other direction, a clip's cancel event is turned back into an index for whoever
 * starts the next step. The ground and air handlers add their own events and clip handling.
 */
#include "movement/animation/combo_animation_handlers.h"

#include "platform/animation/figure.h"
#include "platform/core/log.h"
#include "platform/draw/camera.h"

REGISTER_COMPONENT(GroundAnimationHandler)
REGISTER_COMPONENT(AirAnimationHandler)
REGISTER_COMPONENT(VariantGroundAnimationHandler)
REGISTER_COMPONENT(VariantAirAnimationHandler)

ComboAnimationHandler::ComboAnimationHandler() {
  Route(cancelAnimationEventName, [this](TrackEntry& entry) { OnPlayNextAnimation(IndexOf(entry.clip)); });
}

void ComboAnimationHandler::PlayAnimation(int attackIndex) {
  // Covers the lookup too: Step throws without a preset or for an index out of range.
  Guarded("playing a combo step", [&] {
    const AttackAnimationData& step = Step(attackIndex);
    StartClip(GetFigure().GetRig().GetClip(step.animation), step.isLooping);
  });
}

void ComboAnimationHandler::StartClip(const AnimationClip& clip, bool loop) { GetFigure().SetAnimation(0, clip, loop); }

const AnimationClip* ComboAnimationHandler::GetAnimation(int attackIndex) const {
  return &GetFigure().GetRig().GetClip(GetAnimationNameFor(attackIndex));
}

float ComboAnimationHandler::GetAnimationDurationFor(int index) const {
  // Named with its class to pass by the air handler's override, so an index that is no step throws
  // here instead of giving the last step's duration.
  return ComboAnimationHandler::GetAnimation(index)->Duration();
}

int ComboAnimationHandler::IndexOf(const AnimationClip& clip) const {
  for (int index = 0; index < GetAnimationCount(); ++index) {
    // Steps are told apart by clip name only: if steps 0 and 2 share a clip, the answer is 0.
    if (GetAnimationNameFor(index) == clip.name) return index;
  }
  return -1;
}

GroundAnimationHandler::GroundAnimationHandler() {
  Route(lockAnimationEventName, OnLockAction);
  Route(moveComboEventName, OnMoveCombo);
  // Completion is routed twice, so OnMoveCombo fires before OnCompleteAction.
  Route(completeEventName, OnMoveCombo);
  Route(completeEventName, OnCompleteAction);
  Route(vibrationEventName, [this](TrackEntry&) { impulseSource->GenerateImpulse(); });
}

void GroundAnimationHandler::OnBind() {
  AnimationHandler::OnBind();
  if (!impulseSource) impulseSource = GetComponent<ImpulseSource>();
}

const AnimationClip* AirAnimationHandler::GetAnimation(int attackIndex) const {
  const bool isStep = attackIndex >= 0 && attackIndex < GetAnimationCount();
  // With 3 steps, both -1 and 5 give step 2. Without steps the index becomes -1 and the lookup
  // throws.
  return ComboAnimationHandler::GetAnimation(isStep ? attackIndex : GetAnimationCount() - 1);
}

void AirAnimationHandler::StartClip(const AnimationClip& clip, bool loop) {
  // Clears the track first, so that the new step follows an empty animation and not the previous
  // clip.
  GetFigure().SetEmptyAnimation(0, 0);
  ComboAnimationHandler::StartClip(clip, loop);
}
