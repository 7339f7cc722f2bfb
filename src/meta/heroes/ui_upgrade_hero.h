#pragma once

#include "meta/heroes/hero_page.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/scroll_view.h"
#include "ui/framework/buttons/base_button.h"

class ProgressBar;
class QuestManager;
class UINoti;
class UIStarItem;
class UIUpgradeHeroStat;
enum class EFeature;
struct HeroCollectionItem;
struct HeroUpgradeCost;

ENUM(UpgradeHeroTab, Level, Star, Skin)

namespace UpgradeHeroTabExtensions {

/// What opens the tab.
EFeature ParseFeature(UpgradeHeroTab tab);

}  // namespace UpgradeHeroTabExtensions

/// The hero page of the inventory: levels and promotions on one tab, stars and the skills that they open on another.
class UIUpgradeHero : public HeroPage {
 public:
  Task<> Refresh() override { return Refresh(true); }
  Task<> Refresh(bool autoScroll);
  /// Also the hero who shows already: the tutorial may point at him, and the star track comes back to his star.
  void HandleOnSelectHero(int heroId) override { Choose(heroId); }
  void OnUnlockHero(bool selected) override;

  void Inject(Scope& scope) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;

 private:
  const HeroCollectionItem& Config() const;
  void OpenTab(UpgradeHeroTab tab);

  // Levels, in ui_upgrade_hero.cpp.
  void ShowSkills();
  void RefreshUpgradeLevel();
  void ShowNextLevel();
  /// The bar that tells how much the player has of what a level takes, and the button.
  void RefreshUpgrade(const ItemPtr& itemSpent, bool isPromote);
  void ShowUnlockArea();
  void HandleOnClickButtonUpgrade();
  void AnnounceLevel();

  // Stars, in hero_stars.cpp.
  struct StarPrice {
    ItemPtr cost;  // in the hero's own shards
    int64_t own = 0;
    int64_t any = 0;   // wild ones, which fill the gap
    int64_t used = 0;  // of those
    ItemList ToPay() const;
  };
  StarPrice GetStarPrice() const;
  void RefreshStar(bool autoScroll);
  void RefreshStarUpButton();
  void HandleOnClickButtonStarUp();
  /// To the next node that can be bought, or else to the hero's star.
  Task<> UpdateScrollRect();

  // The tutorial, in hero_page_tutorial.cpp.
  Task<> StartTutorial();
  Task<> RunTutorial();
  /// While the tutorial gets ready, a press would go astray.
  void SetInput(bool isOn);

  Ref<CanvasGroup> cvgUIListHero;
  std::vector<Ref<BaseButton>> tabs;
  std::vector<Ref<SceneObject>> goTab;
  Ref<Image> element;
  Ref<Image> tier;
  std::vector<Ref<UIUpgradeHeroStat>> stats;
  std::vector<Ref<SceneObject>> nextLevelParts;
  Ref<Label> textNextLevel;
  Ref<Label> textAttackAfter;
  Ref<Label> textHealthAfter;
  Ref<SceneObject> upgrade;
  Ref<Image> iconHeroShard;
  Ref<ProgressBar> imageProgression;
  Ref<Label> textProgression;
  Ref<BaseButton> buttonUpgrade;
  Ref<Label> textButtonUpgrade;
  Ref<SceneObject> price;
  Ref<Label> textCost;
  Ref<SceneObject> fxUpgradeHero;
  Ref<SceneObject> heroMaxLevel;
  Ref<SceneObject> rainbowUsed;
  Ref<Label> textHeroElementRainbowUsed;
  Ref<BaseButton> costButtonTooltipUpgrade_Main;
  Ref<BaseButton> costButtonTooltipUpgrade_Rainbow;
  Ref<BaseButton> buttonSkillActive;
  Ref<Image> iconSkillActive;
  Ref<Label> textSkillActive;
  Ref<BaseButton> buttonSkillPassive;
  Ref<Image> iconSkillPassive;
  Ref<Label> textSkillPassive;
  std::vector<Ref<UINoti>> notiUpgradeLevel;
  std::vector<Ref<UINoti>> notiUpgradeStar;
  std::vector<Ref<UIStarItem>> starItems;  // by star
  Ref<ScrollView> scrollRect;
  Ref<SceneObject> starShards;
  Ref<Image> iconStarUp;
  Ref<Label> textStarUp;
  Ref<BaseButton> buttonStarUp;
  Ref<SceneObject> heroMaxStarLevel;
  Ref<SceneObject> promoteAllUsed;
  Ref<Label> textHeroShardPromoteAllUsed;
  Ref<BaseButton> buttonHeroShardPromoteAllUsedInfo;
  Ref<SceneObject> unlockHero;
  Ref<Label> textHeroShardAllUsed;
  FIELDS(UIUpgradeHero, cvgUIListHero, tabs, goTab, element, tier, stats, nextLevelParts, textNextLevel,
         textAttackAfter, textHealthAfter, upgrade, iconHeroShard, imageProgression, textProgression, buttonUpgrade,
         textButtonUpgrade, price, textCost, fxUpgradeHero, heroMaxLevel, rainbowUsed, textHeroElementRainbowUsed,
         costButtonTooltipUpgrade_Main, costButtonTooltipUpgrade_Rainbow, buttonSkillActive, iconSkillActive,
         textSkillActive, buttonSkillPassive, iconSkillPassive, textSkillPassive, notiUpgradeLevel, notiUpgradeStar,
         starItems, scrollRect, starShards, iconStarUp, textStarUp, buttonStarUp, heroMaxStarLevel, promoteAllUsed,
         textHeroShardPromoteAllUsed, buttonHeroShardPromoteAllUsedInfo, unlockHero, textHeroShardAllUsed)

  Ref<QuestManager> questManager;
  UpgradeHeroTab _indextab = UpgradeHeroTab::Level;
  ItemPtr _coinCost;
  ItemPtr _heroShardCost;
  ItemPtr _medalCost;
  bool isRefreshDue = false;  // several currencies may change at once
  int currentTutId = 2;
};
