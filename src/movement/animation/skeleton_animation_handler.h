#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "movement/animation/animation_data.h"
#include "platform/animation/animator_graph.h"
#include "platform/scene/component.h"

class FigureRenderer;
struct AnimationClip;

/// Plays a character's clips by the names of its animator's states, through a transition clip where there is one.
/// A state is given by its name or by the name's hash; one that the character has no entry for plays nothing.
class SkeletonAnimationHandler : public Component {
 public:
  static int StringToHash(std::string_view name) { return AnimatorId(name).hash; }

  /// Loops as the entry says.
  void PlayAnimation(AnimatorId stateShortName, int layerIndex = 0);
  /// Loops in any case, and becomes the `TargetAnimation`.
  void PlayAnimationForState(AnimatorId stateShortName, int layerIndex);
  void PlayNewAnimation(const AnimationClip& target, int layerIndex);
  /// Plays it once and returns to the `TargetAnimation`.
  void PlayOneShot(const AnimationClip& oneShot, int layerIndex);

  /// Null when there is no such clip.
  const AnimationClip* GetAnimationForState(AnimatorId stateShortName) const;
  const AnimationClip* GetAnimationForState(AnimationType type) const;
  const AnimationClip* GetCurrentAnimation(int layerIndex) const;
  const AnimationClip* TryGetTransition(const AnimationClip& from, const AnimationClip& to) const;

  /// Faces the figure by the sign; 0 leaves it as it is.
  void SetFlip(float horizontal);

  void OnBind() override;
  void OnCreate() override;

  Ref<FigureRenderer> skeletonAnimation;  // the first on or below its object, unless set
  /// Unless given, every kind for which the rig has a clip of its name, looping as the clip does.
  std::shared_ptr<const AnimationData> stateAnimationData;
  std::shared_ptr<const TransitionAnimationData> transitionAnimationData;
  FIELDS(SkeletonAnimationHandler, skeletonAnimation, stateAnimationData, transitionAnimationData)

  const AnimationClip* TargetAnimation = nullptr;
  std::string LastAnimation;

 private:
  const StateNameToAnimationReference* FindEntry(AnimatorId stateShortName) const;
  const AnimationClip& Clip(std::string_view name) const;
  void Play(const AnimationClip& target, int layerIndex, bool loop);
};

/// Listed in an animator's `behaviours`, it has the `SkeletonAnimationHandler` beside the animator play each state.
class AnimatorToAnimationHandler : public StateBehaviour {
 public:
  void OnStateEnter(Animator& animator, const AnimatorState& state, int layerIndex) override;

 private:
  Ref<SkeletonAnimationHandler> animationHandle;
  bool initialized = false;
};
