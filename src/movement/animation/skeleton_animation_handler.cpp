/*
 * Starts and queues clips on the layers of a figure, choosing them by hashed state names. An
 * animator's state change enters through AnimatorToAnimationHandler, FindEntry turns the hash into
 * a table entry, and Play puts the clip on the layer. TargetAnimation is the looping clip that
 * PlayOneShot goes back to, so PlayNewAnimation has to come before a one-shot that should return
 * somewhere. LastAnimation holds the name of the clip last asked for, even while a transition into
 * it is still running.
 */
#include "movement/animation/skeleton_animation_handler.h"

#include "platform/animation/animator.h"
#include "platform/animation/figure_renderer.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(SkeletonAnimationHandler)
REGISTER_TYPE(AnimatorToAnimationHandler)

void SkeletonAnimationHandler::OnBind() {
  if (!skeletonAnimation) skeletonAnimation = GetComponentInChildren<FigureRenderer>(Inactive::Include);
}

void SkeletonAnimationHandler::OnCreate() {
  if (stateAnimationData) return;
  const auto fromRig = std::make_shared<AnimationData>();
  for (const AnimationType type : EnumValues<AnimationType>()) {
    // The rig is searched by EnumName, while FindEntry hashes AnimationNameExtension::GetString,
    // so an entry built here needs a clip with the first name and a state with the second.
    if (const AnimationClip* clip = skeletonAnimation->figure.FindClip(EnumName(type))) {
      fromRig->statesAndAnimations.push_back({type, clip->name, clip->loop});
    }
  }
  stateAnimationData = fromRig;
}

const StateNameToAnimationReference* SkeletonAnimationHandler::FindEntry(AnimatorId stateShortName) const {
  if (!stateAnimationData) return nullptr;
  for (const StateNameToAnimationReference& entry : stateAnimationData->statesAndAnimations) {
    // The first match wins, so a second entry for the same kind is not reached.
    if (StringToHash(AnimationNameExtension::GetString(entry.animationType)) == stateShortName.hash) return &entry;
  }
  return nullptr;
}

const AnimationClip& SkeletonAnimationHandler::Clip(std::string_view name) const {
  return skeletonAnimation->figure.GetRig().GetClip(name);
}

const AnimationClip* SkeletonAnimationHandler::GetAnimationForState(AnimatorId stateShortName) const {
  const StateNameToAnimationReference* entry = FindEntry(stateShortName);
  return entry ? &Clip(entry->animation) : nullptr;
}

const AnimationClip* SkeletonAnimationHandler::GetAnimationForState(AnimationType type) const {
  return GetAnimationForState(AnimationNameExtension::GetString(type));
}

const AnimationClip* SkeletonAnimationHandler::GetCurrentAnimation(int layerIndex) const {
  const TrackEntry* entry = skeletonAnimation->figure.GetCurrent(layerIndex);
  return entry ? &entry->clip : nullptr;
}

const AnimationClip* SkeletonAnimationHandler::TryGetTransition(const AnimationClip& from,
                                                                const AnimationClip& to) const {
  if (!transitionAnimationData) return nullptr;
  for (const AnimationTransition& entry : transitionAnimationData->transitions) {
    if (entry.from == from.name && entry.to == to.name) return &Clip(entry.transition);
  }
  return nullptr;
}

void SkeletonAnimationHandler::Play(const AnimationClip& target, int layerIndex, bool loop) {
  Figure& figure = skeletonAnimation->figure;
  const AnimationClip* current = GetCurrentAnimation(layerIndex);
  // With idle on the layer, run as the target and an idle-to-run pair in the table, the transition
  // is set at once and run is queued behind it. With an empty layer or no such pair, run starts
  // directly.
  if (const AnimationClip* transition = current ? TryGetTransition(*current, target) : nullptr) {
    figure.SetAnimation(layerIndex, *transition, false);
    figure.AddAnimation(layerIndex, target, loop);
  } else {
    figure.SetAnimation(layerIndex, target, loop);
  }
  LastAnimation = target.name;
}

void SkeletonAnimationHandler::PlayAnimation(AnimatorId stateShortName, int layerIndex) {
  if (const auto* entry = FindEntry(stateShortName)) Play(Clip(entry->animation), layerIndex, entry->isLooping);
}

void SkeletonAnimationHandler::PlayAnimationForState(AnimatorId stateShortName, int layerIndex) {
  if (const AnimationClip* clip = GetAnimationForState(stateShortName)) PlayNewAnimation(*clip, layerIndex);
}

void SkeletonAnimationHandler::PlayNewAnimation(const AnimationClip& target, int layerIndex) {
  Play(target, layerIndex, true);
  // The address is kept, not a copy, so the clip must outlive its use as the target.
  TargetAnimation = &target;
}

void SkeletonAnimationHandler::PlayOneShot(const AnimationClip& oneShot, int layerIndex) {
  Figure& figure = skeletonAnimation->figure;
  figure.SetAnimation(layerIndex, oneShot, false);
  LastAnimation = oneShot.name;
  if (!TargetAnimation) return;
  // The way back may have its own transition, keyed from the one-shot to the target. It is queued
  // behind the one-shot rather than cutting it short.
  if (const AnimationClip* transition = TryGetTransition(oneShot, *TargetAnimation)) {
    figure.AddAnimation(layerIndex, *transition, false);
  }
  figure.AddAnimation(layerIndex, *TargetAnimation, true);
}

void SkeletonAnimationHandler::SetFlip(float horizontal) {
  // The strength of the input is dropped: -0.3 gives a scale of -1.
  if (horizontal != 0) skeletonAnimation->figure.scale.x = Math::Sign(horizontal);
}

void AnimatorToAnimationHandler::OnStateEnter(Animator& animator, const AnimatorState& state, int layerIndex) {
  // The exchange limits the component lookup to the first state entered.
  if (!std::exchange(initialized, true)) animationHandle = animator.GetComponent<SkeletonAnimationHandler>();
  animationHandle->PlayAnimation(state.shortNameHash, layerIndex);
}
