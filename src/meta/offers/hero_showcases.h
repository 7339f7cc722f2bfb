#pragma once

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class UIListSkeletonHero;

/// Presents a hero, with the player's weapon, in the view of an offer.
class HeroSkeletonDecorator : public Component {
 public:
  void OnEnable() override { Show(heroId, canPlayAnim, DisableToken()).Forget(); }

 protected:
  Task<> Show(int hero, bool appears, CancelToken token);

  int heroId = 6;
  bool canPlayAnim = true;  // with an entrance

 private:
  Ref<UIListSkeletonHero> m_Hero;
  FIELDS(HeroSkeletonDecorator, heroId, canPlayAnim, m_Hero)
};

/// Always the same hero, with his entrance.
class HimeShowdownDecorator : public HeroSkeletonDecorator {
 public:
  static constexpr int kHero = 6;

  void OnEnable() override { Show(kHero, true, DisableToken()).Forget(); }
};
