#pragma once

#include <memory>
#include <string>

#include "config/shop/products.h"
#include "meta/shop/i_bundle_runtime.h"
#include "platform/core/event.h"
#include "platform/scene/component.h"

class BaseButton;
class ButtonAds;
class IGameData;
class InAppPurchaseHandler;
class Label;
class UIListBaseItem;
class UITimeRemain;
struct SeasonEventUserData;
struct ValueUserData;

/// A pack of the dice event, the lottery or the fishing event. It is free, or costs an ad, gems or money.
class EventDiceBundleItemController : public IBundleRuntime {
 public:
  /// `record` finds the event's record, which a restored save replaces. `key` names the pack's title and source.
  EventDiceBundleItemController(const EventBundleConfig& config, SeasonEventUserData& (*record)(), std::string key);

  std::string ProductId() const override { return Config.productId; }
  ItemList Rewards() const override;
  std::string RewardSource() const override { return key; }
  void BuyBundle() override;

  bool CanBuy() const;
  void BuyFree();
  void BuyGem();
  void BuyIAP();
  /// Takes note of a pack that was paid with an ad, which grants the rewards itself.
  void BuyAds();
  std::string GetLimit() const;
  std::string GetTitle() const;

  const EventBundleConfig& Config;
  Event<> OnRefresh;  // it was taken

 private:
  ValueUserData& UserData() const;
  /// Counts one.
  void GetReward();

  SeasonEventUserData& (*record)();
  std::string key;
};

/// The card of a pack.
class UIEventDiceBundleItem : public Component {
 public:
  void SetData(std::shared_ptr<EventDiceBundleItemController> controller);
  void Refresh();

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void WatchAd();

  Ref<Label> textTitle;
  Ref<Label> textProfit;
  Ref<Label> textSale;
  Ref<Label> textLimit;
  Ref<Label> textPriceGem;
  Ref<ButtonAds> buttonAds;
  Ref<BaseButton> buttonFree;
  Ref<BaseButton> buttonGem;
  Ref<BaseButton> buttonIAP;
  Ref<SceneObject> goRemain;
  Ref<UITimeRemain> TimeRemain;
  Ref<UIListBaseItem> listItem;
  Ref<UIListBaseItem> listItem5;  // for four rewards and more
  FIELDS(UIEventDiceBundleItem, textTitle, textProfit, textSale, textLimit, textPriceGem, buttonAds, buttonFree,
         buttonGem, buttonIAP, goRemain, TimeRemain, listItem, listItem5)

  Ref<IGameData> gameData;
  Ref<InAppPurchaseHandler> purchases;
  std::shared_ptr<EventDiceBundleItemController> _controller;
  Subscription refreshes;
};
