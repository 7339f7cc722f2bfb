#pragma once

#include <string>
#include <vector>

#include "movement/animation/animation_type.h"
#include "platform/data/fields.h"

// Animations are named, and looked up in the rig of whichever figure plays them, so that rigs can share this data.

/// The clip that a character plays for one kind of animation.
struct StateNameToAnimationReference {
  void AfterLoad();

  AnimationType animationType = AnimationType::air_attack_0;
  std::string animation;  // the kind's own name, unless given
  bool isLooping = false;
  FIELDS(StateNameToAnimationReference, animationType, animation, isLooping)
};

/// One step of a combo, in which the hero lunges `distance` units in `duration` seconds.
struct AttackAnimationData : StateNameToAnimationReference {
  float duration = 0;
  float distance = 0;
  FIELDS(AttackAnimationData, duration, distance)
};

/// One step of an air combo.
struct AirAttackAnimationData : AttackAnimationData {
  float airHoldTime = 0;  // for so long he does not fall
  FIELDS(AirAttackAnimationData, airHoldTime)
};

/// The clip of one hero's active skill.
struct ActiveSkillAnimationItem : StateNameToAnimationReference {
  int heroId = 0;
  FIELDS(ActiveSkillAnimationItem, heroId)
};

/// A clip that is played between two others.
struct AnimationTransition {
  std::string from;
  std::string to;
  std::string transition;
  FIELDS(AnimationTransition, from, to, transition)
};

/// Clips by kind, or the steps of a combo in their order.
template <class Entry>
struct AnimationList {
  /// The first of that kind, or null.
  const Entry* GetAnimationForState(AnimationType type) const {
    const auto found = std::ranges::find(statesAndAnimations, type, &Entry::animationType);
    return found == statesAndAnimations.end() ? nullptr : &*found;
  }
  const Entry& GetAnimationByIndex(int index) const { return statesAndAnimations.at(index); }
  int Count() const { return static_cast<int>(statesAndAnimations.size()); }

  std::vector<Entry> statesAndAnimations;
};

struct AnimationData : AnimationList<StateNameToAnimationReference> {
  FIELDS(AnimationData, statesAndAnimations)
};

struct GroundAnimationData : AnimationList<AttackAnimationData> {
  FIELDS(GroundAnimationData, statesAndAnimations)
};

struct AirAnimationData : AnimationList<AirAttackAnimationData> {
  FIELDS(AirAnimationData, statesAndAnimations)
};

/// The skill clips of all heroes.
struct ActiveSkillAnimationCollection {
  /// Null for a hero who has none.
  const ActiveSkillAnimationItem* GetAnimationForHero(int heroId) const;

  std::vector<ActiveSkillAnimationItem> activeSkillAnimations;
  FIELDS(ActiveSkillAnimationCollection, activeSkillAnimations)
};

struct TransitionAnimationData {
  std::vector<AnimationTransition> transitions;
  FIELDS(TransitionAnimationData, transitions)
};
