#pragma once

#include "ui/framework/figures/hero_figure.h"

/// How a hero who is presented comes in: he shows off, settles and greets the player.
struct HeroEntrance {
  float delayToShowAnimAppear = 0.5f;
  float delayToPlayHeroSFX = 0.5f;
  std::string animationAppear = "appear";
  std::string animationIdle = "idle";
  FIELDS(HeroEntrance, delayToShowAnimAppear, delayToPlayHeroSFX, animationAppear, animationIdle)
};

/// Cancelled with the place where he stands.
Task<> PlayHeroEntrance(Ref<UIListSkeletonHero> hero, int heroId, HeroEntrance entrance);
