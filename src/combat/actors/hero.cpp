#include "combat/actors/hero.h"

#include "foundation/helpers/tags.h"
#include "movement/states/character_state_controller.h"
#include "platform/animation/figure_renderer.h"

REGISTER_COMPONENT(Hero)
REGISTER_COMPONENT(KnuckleHero)

Hero::Hero() { TargetTag = Tags::Enemy; }

void Hero::SetReference() {
  Character::SetReference();
  FindPart(characterStateController);
  FindPart(dash);
  FindPart(activeSkillManager);
  FindPart(orbController);
  FindPart(passiveSkill);
  FindPart(boonManager);
  FindPart(characterBrain);
  FindPart(damageEventProcessor);
}

void Hero::ReInitialize() {
  if (characterStateController) characterStateController->EnqueueTransition(StateRole::Movement);
  vitals->Revive();
}

void Hero::SetSkin(const std::string& strSkin) {
  skeletonAnimation->figure.SetSkins(strSkin.empty() ? std::vector<std::string>() : std::vector{strSkin});
}
