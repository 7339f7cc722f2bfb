/*
 * Finds the skill clip for a hero's id, plays it on layer 0, and turns three named animation
 * events into OnSkill and OnCancelSkill. PlayAnimation does no lookup: it uses the name in
 * defaultAnimation, which comes from the fields or from an earlier DefaultAnimation or
 * GetAnimation.
 */
#include "movement/animation/skill_animation_handler.h"

#include "domain/run/hero_data_configuration.h"
#include "foundation/logging/debug.h"
#include "platform/animation/figure.h"

REGISTER_COMPONENT(SkillAnimationHandler)

SkillAnimationHandler::SkillAnimationHandler() {
  Route(cancelAnimationEventName, OnCancelSkill);
  Route(skillEventName, OnSkill);
  Route(transformEventName, OnSkill);
}

const AnimationClip* SkillAnimationHandler::DefaultAnimation() {
  return defaultAnimation.empty() ? GetAnimation() : &GetFigure().GetRig().GetClip(defaultAnimation);
}

const AnimationClip* SkillAnimationHandler::GetAnimation() {
  if (!heroData) heroData = GetComponentInParent<IHeroDataConfiguration>();
  const int heroId = heroData->GetHeroDataConfiguration().HeroId;
  const ActiveSkillAnimationItem* item = skillAnimationData ? skillAnimationData->GetAnimationForHero(heroId) : nullptr;
  if (!item) return nullptr;
  // Storing the name is what lets DefaultAnimation skip the hero lookup next time.
  defaultAnimation = item->animation;
  return &GetFigure().GetRig().GetClip(defaultAnimation);
}

void SkillAnimationHandler::PlayAnimation() {
  try {
    GetFigure().SetAnimation(0, defaultAnimation, false);
  } catch (const std::exception& error) {
    Debug::LogError(error.what());
  }
}
