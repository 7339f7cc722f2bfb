#pragma once

#include "config/core/base_item.h"
#include "ui/framework/popups/question.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class ButtonAds;
class IAPController;
class Image;
class Label;
class UIBaseItem;
struct IapConfigItem;

/// Energy for gems or for an ad.
class PopupBuyEnergy : public BasePopup, public IRefresh {
 public:
  Task<> OnRefresh() override;

  void Inject(Scope& scope) override;
  void OnCreate() override;
  Task<> Initialize(Args args) override;
  void OnDisable() override;

 private:
  void BuyWithGems();
  void WatchAd();

  Ref<Label> textRewardGem;
  Ref<Label> textPrice;
  Ref<BaseButton> buttonGem;
  Ref<Label> textRewardAds;
  Ref<Label> textLimit;
  Ref<ButtonAds> buttonAds;
  FIELDS(PopupBuyEnergy, textRewardGem, textPrice, buttonGem, textRewardAds, textLimit, buttonAds)

  bool _canTrigger = false;  // this visit has brought up the offer of energy
  Ref<IAPController> iapController;
};

/// Asks before a pack is paid for with gems. Arguments: the pack's row and what to do on a yes.
class PopupConfirmPurchase : public BasePopup {
 public:
  void OnCreate() override;
  Task<> Initialize(Args args) override;

 private:
  Ref<UIBaseItem> baseItem;
  Ref<BaseButton> buttonClick;
  Ref<Label> textPrice;
  FIELDS(PopupConfirmPurchase, baseItem, buttonClick, textPrice)

  std::function<void()> onClick;
};

/// Sells the coins that a player is short of. Argument: the coins.
class PopupNotEnoughCoin : public BasePopup {
 public:
  void OnCreate() override;
  Task<> Initialize(Args args) override;

 private:
  void Buy();

  Ref<Label> textTitle;
  Ref<Label> textDesc;
  Ref<UIBaseItem> baseItem;
  Ref<Label> textPrice;
  Ref<BaseButton> buttonClick;
  FIELDS(PopupNotEnoughCoin, textTitle, textDesc, baseItem, textPrice, buttonClick)

  ItemPtr _coin;
  ItemPtr _itemSpent;
};

/// Offers an item for another. Arguments: both, and what buys it.
class PopupNotEnoughCurrency : public BasePopup, public IQuestion {
 public:
  void OnCreate() override;
  Task<> Initialize(Args args) override;

 private:
  Ref<Label> textTitle;
  Ref<Label> textDesc;
  Ref<UIBaseItem> baseItem;
  Ref<Label> textPrice;
  Ref<Image> iconSpent;
  Ref<BaseButton> buttonClick;
  FIELDS(PopupNotEnoughCurrency, textTitle, textDesc, baseItem, textPrice, iconSpent, buttonClick)

  ItemPtr _itemReward;
  ItemPtr _itemSpent;
  std::function<void()> _onBuy;
};
