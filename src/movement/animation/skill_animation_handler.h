#pragma once

#include <memory>

#include "movement/animation/animation_data.h"
#include "movement/animation/animation_handler.h"

class IHeroDataConfiguration;

/// Plays the active skill of the hero above it, and tells when the skill strikes and when it may be left.
class SkillAnimationHandler : public AnimationHandler {
 public:
  using AnimationHandler::GetAnimation;
  using AnimationHandler::PlayAnimation;

  SkillAnimationHandler();

  /// Looked up on first use and then kept. Null for a hero without a skill.
  const AnimationClip* DefaultAnimation();
  /// Looks the hero's clip up afresh.
  const AnimationClip* GetAnimation();
  /// A failure is logged, and nothing plays.
  void PlayAnimation() override;

  Event<> OnSkill;
  Event<> OnCancelSkill;

 private:
  std::string cancelAnimationEventName = "cancel_attack";
  std::string skillEventName = "shoot";
  std::string transformEventName = "transform";
  std::shared_ptr<const ActiveSkillAnimationCollection> skillAnimationData;
  std::string defaultAnimation;
  FIELDS(SkillAnimationHandler, cancelAnimationEventName, skillEventName, transformEventName, skillAnimationData,
         defaultAnimation)

  Ref<IHeroDataConfiguration> heroData;
};
