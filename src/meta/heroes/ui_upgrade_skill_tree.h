/*
 * Declares the panel for a single skill tree node. The owner calls SetData and then Refresh, and
 * hears of a purchase through the callback.
 */
#pragma once

#include "ui/framework/buttons/base_button.h"

class ProgressBar;
class UIBaseItem;
class UIHero;
struct HeroStarItem;
struct HeroUserData;

/// What a node of a hero's skill tree takes, and the button that buys it.
class UIUpgradeSkillTree : public Component {
 public:
  void SetData(int heroId, int nodeId, std::function<void()> onComplete);
  void Refresh();
  void OnStart() override;

 private:
  void HandleOnClickButtonbuttonUpgrade();
  HeroUserData& Record() const;
  const HeroStarItem& Star() const;
  ItemPtr Cost() const;

  Ref<UIHero> hero;
  Ref<SceneObject> needs;
  std::vector<Ref<SceneObject>> stars;
  Ref<SceneObject> goClaimed;
  Ref<UIBaseItem> uiItemCurrency;
  Ref<Label> textCurrency;
  Ref<ProgressBar> progressionCurrency;
  Ref<SceneObject> goRequip;
  Ref<BaseButton> buttonUpgrade;
  FIELDS(UIUpgradeSkillTree, hero, needs, stars, goClaimed, uiItemCurrency, textCurrency, progressionCurrency, goRequip,
         buttonUpgrade)
  int _heroId = 0;
  // Compared with the hero's SkillTree counter: lower is bought, equal is next.
  int _skillTreeId = 0;
  // May be empty; it is called last, once the purchase is recorded and published.
  std::function<void()> _onComplete;
};
