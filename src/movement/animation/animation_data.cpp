/*
 * Settles which clip an entry stands for: a name given in the data wins, otherwise the kind's own
 * name is filled in after loading. Skill clips are found by hero.
 */
#include "movement/animation/animation_data.h"

#include <stdexcept>

REGISTER_TYPE(AnimationData)
REGISTER_TYPE(GroundAnimationData)
REGISTER_TYPE(AirAnimationData)
REGISTER_TYPE(ActiveSkillAnimationCollection)
REGISTER_TYPE(TransitionAnimationData)

std::string AnimationNameExtension::GetString(AnimationType animationType) {
  if (!IsEnumMember(animationType)) throw std::out_of_range(fmt::format("animationType: {}", animationType));
  return EnumName(animationType);
}

void StateNameToAnimationReference::AfterLoad() {
  if (animation.empty()) animation = AnimationNameExtension::GetString(animationType);
}

const ActiveSkillAnimationItem* ActiveSkillAnimationCollection::GetAnimationForHero(int heroId) const {
  // The first entry wins if a hero has two. The pointer leads into the vector and lasts only while
  // that is unchanged.
  const auto found = std::ranges::find(activeSkillAnimations, heroId, &ActiveSkillAnimationItem::heroId);
  return found == activeSkillAnimations.end() ? nullptr : &*found;
}
