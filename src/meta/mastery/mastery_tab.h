#pragma once

#include "config/mastery/mastery_table.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class IFeatureTutorialService;
class IGameData;
class Label;
class ProgressBar;
class QuestManager;
class UIMasteryItem;
class UITimeRemain;
struct MasteryItemUserData;

/// The page that trains masteries. Each purchase raises one, drawn at random; an ad boosts them all for an hour.
class UIMasteryTabContent : public UIBaseTabContent {
 public:
  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }
  void SetActive(bool active, Args data = {}) override;
  void RefreshCostButton();

  Task<> OnUpgrade();
  /// The mastery that the next purchase raises; null when none can be. None gets three levels ahead of the weakest.
  static MasteryItemUserData* GetRandom();
  static bool IsMaxAllLevel();

  void ShowPopupWatchAds();
  void HandleOnComfirmShowAds();
  void OnBootsComplete();
  void HandleOnClick(const MasteryItemData& mastery);
  void HandleOnClosePopupUpgrade(MasteryType type);
  /// Points a newcomer at the button that trains.
  void RunTutorial();

  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  std::vector<Ref<UIMasteryItem>> items;  // by type
  Ref<BaseButton> ButtonUpgrade;
  Ref<BaseButton> ButtonBoost;
  Ref<Label> textCost;
  Ref<Label> textUpgraded;
  Ref<Label> textCap;
  Ref<ProgressBar> points;
  Ref<SceneObject> boostTime;  // what a boost would last, while none runs
  Ref<UITimeRemain> timeRemainBoots;
  LocalizedString pleaseWaitAMomentLocalize;
  FIELDS(UIMasteryTabContent, items, ButtonUpgrade, ButtonBoost, textCost, textUpgraded, textCap, points, boostTime,
         timeRemainBoots, pleaseWaitAMomentLocalize)

  std::string bootsActive;
  double timeCanOpenPopup = -1;
  static constexpr float timeDelayBtwBoost = 0.5f;
  double timeLastBoost = -1;
  Ref<IGameData> gameData;
  Ref<QuestManager> questManager;
  Ref<IFeatureTutorialService> sTut;
};
