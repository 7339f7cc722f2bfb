/*
 * Declares the row for one promotion bonus, which its owner fills through SetData and may then
 * highlight with ShowFX.
 */
#pragma once

#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"

class Image;
class Label;
struct HeroPromoteBonusStatItem;

/// A bonus that one of the hero's promotions brings.
class UIUpgradeHeroStat : public Component {
 public:
  // The index counts from zero and sets the level in the label; isUnlock is decided by the caller,
  // not worked out here.
  void SetData(int index, const HeroPromoteBonusStatItem& config, bool isUnlock);
  void ShowFX();

 private:
  Ref<Image> background;
  Ref<Image> icon;
  Ref<Label> textStat;
  Ref<SceneObject> goAllHero;
  Ref<SceneObject> goClaimed;
  Ref<SceneObject> goLevelUnlock;
  Ref<Label> textLevelUnlock;
  Ref<SceneObject> fxUnlock;
  Color colorBackgroundActive;
  Color colorBackgroundDeactive;
  FIELDS(UIUpgradeHeroStat, background, icon, textStat, goAllHero, goClaimed, goLevelUnlock, textLevelUnlock, fxUnlock,
         colorBackgroundActive, colorBackgroundDeactive)
};
