#pragma once

#include "ui/framework/widgets/second_ticker.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class MonthlyPackBundleRuntime;
class UIListBaseItem;
class UITimeRemain;

/// A monthly pack: what it pays, and the claim of the day while it runs. It is not sold here.
class UIMonthlyBundleItem : public Component {
 public:
  void SetData(std::shared_ptr<MonthlyPackBundleRuntime> runtime);
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { ticker.Stop(); }

 private:
  void Refresh();
  /// The pack has run out, or its day has.
  void RefreshIfChanged();

  Ref<UITimeRemain> m_TimeRemainTxt;
  Ref<UITimeRemain> m_TimeRemainDailyRewardTxt;
  Ref<Label> m_Profit;
  Ref<UIListBaseItem> m_RewardDailyItems;
  Ref<UIListBaseItem> m_RewardInstantItems;
  Ref<UIListBaseItem> m_RewardTotalItems;
  Ref<Label> m_LimitBuyTxt;
  Ref<Label> m_IAPPriceTxt;
  Ref<BaseButton> m_IAPButton;
  Ref<BaseButton> m_ClaimDailyRewardButton;
  Ref<BaseButton> m_LimitOffButton;
  Ref<Button> m_CoinBonus;
  FIELDS(UIMonthlyBundleItem, m_TimeRemainTxt, m_TimeRemainDailyRewardTxt, m_Profit, m_RewardDailyItems,
         m_RewardInstantItems, m_RewardTotalItems, m_LimitBuyTxt, m_IAPPriceTxt, m_IAPButton, m_ClaimDailyRewardButton,
         m_LimitOffButton, m_CoinBonus)

  std::shared_ptr<MonthlyPackBundleRuntime> m_PackRuntime;
  bool wasActive = false;
  bool wasClaimed = false;
  SecondTicker ticker;
};

/// The two monthly packs, which are its argument.
class PopupMonthlyPass : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  Ref<UIMonthlyBundleItem> normalPass;
  Ref<UIMonthlyBundleItem> specialPass;
  FIELDS(PopupMonthlyPass, normalPass, specialPass)
};
