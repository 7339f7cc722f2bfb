#pragma once

#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class IAPController;
class Label;
class StarterPackBundleRuntime;
class UIListBaseItem;
class UITimeRemain;
struct StarterPackDayItemConfig;
struct StarterPackItemConfig;

/// A day of a starter pack, which is a button that claims it.
class UIStarterPackDayRewardsItem : public Component {
 public:
  void SetData(const StarterPackDayItemConfig& config, bool canClaim, bool isCurrent,
               std::function<void(int)> onClaimedRewards, bool isClaimed);
  void OnCreate() override;

 private:
  Ref<Label> m_Day;
  Ref<SceneObject> m_Highlight;
  Ref<SceneObject> m_Noti;
  Ref<UIListBaseItem> m_RewardDays;
  Ref<BaseButton> m_ClaimButton;
  FIELDS(UIStarterPackDayRewardsItem, m_Day, m_Highlight, m_Noti, m_RewardDays, m_ClaimButton)

  const StarterPackDayItemConfig* m_Config = nullptr;
  std::function<void(int)> onClaimedRewards;
};

/// The days of the chosen pack, and its price until it is bought.
class UIStarterPackNewContent : public Component {
 public:
  /// `refresh` is told of every claim.
  void SetData(const StarterPackItemConfig& config, std::shared_ptr<StarterPackBundleRuntime> runtime,
               Ref<IRefresh> refresh);
  void OnCreate() override;

 private:
  void RefreshUI();
  void OnClaimedRewards(int day);

  Ref<Label> m_BundleTargetNameTxt;
  Ref<Label> m_DescProfitTxt;
  Ref<BaseButton> m_IAPButton;
  std::vector<Ref<UIStarterPackDayRewardsItem>> m_RewardDays;
  FIELDS(UIStarterPackNewContent, m_BundleTargetNameTxt, m_DescProfitTxt, m_IAPButton, m_RewardDays)

  const StarterPackItemConfig* m_Config = nullptr;
  std::shared_ptr<StarterPackBundleRuntime> m_Runtime;
  Ref<IRefresh> m_Refresh;
};

/// What the tab of a pack looks like in each of the two sets of packs.
struct StarterPackImageRef {
  void Show(int set, bool isChosen) const;

  std::vector<Ref<SceneObject>> m_BundleGO;  // the picture beside the chosen pack
  std::vector<Ref<SceneObject>> m_Buttons;
  FIELDS(StarterPackImageRef, m_BundleGO, m_Buttons)
};

/// The three starter packs of the player's set. Its optional argument is the pack to begin with; otherwise that is one
/// with a reward to claim.
class PopupStarterPack : public BasePopup, public IRefresh {
 public:
  Task<> Initialize(Args args) override;
  Task<> OnRefresh() override;
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void RefreshUI();
  void Choose(int tab);

  std::vector<StarterPackImageRef> m_Visuals;
  std::vector<Ref<BaseButton>> m_BtnPacks;
  std::vector<Ref<SceneObject>> m_Noti;
  Ref<UIStarterPackNewContent> m_Contents;
  Ref<UITimeRemain> m_TimeRemain;
  FIELDS(PopupStarterPack, m_Visuals, m_BtnPacks, m_Noti, m_Contents, m_TimeRemain)

  int packID = 0;
  Ref<IAPController> iapController;
};
