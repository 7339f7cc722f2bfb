#pragma once

#include <memory>
#include <string>

#include "config/ads/ads_type.h"
#include "config/shop/products.h"
#include "meta/shop/i_bundle_runtime.h"
#include "platform/core/event.h"
#include "platform/ui/recycling_list.h"

class BaseButton;
class ButtonAds;
class IGameData;
class Label;
class PeriodBegun;
class UIListBaseItem;
class UITimeRemain;
struct SeasonEventUserData;
struct ValueUserData;

/// A pack of a live event. It is free, or costs an ad, gems or money.
class EventBundle : public IBundleRuntime {
 public:
  std::string ProductId() const override { return Config.productId; }
  /// With the player's pick, or else a random one, in place of each choose-one reward.
  ItemList Rewards() const override;
  std::string RewardSource() const override { return key; }
  void BuyBundle() override;

  bool CanBuy() const override;
  int64_t PeriodEnd() const override;
  void BuyFree();
  void BuyGem();
  void BuyIAP();
  /// Takes note of a pack that was paid with an ad, which grants the rewards itself.
  void BuyAds(const PeriodBegun& day);
  virtual std::string GetLimit() const;
  /// In seconds, for a pack that is sold out; 0 or less if no wait helps.
  virtual int64_t GetTimeRemainBundle() const = 0;
  std::string GetTitle() const;

  const EventBundleConfig& Config;
  const AdsType Placement;  // of the ad that pays for it
  Event<> OnRefresh;        // it was taken

 protected:
  /// `key` names the pack's title and source, and the picks of its rewards.
  EventBundle(const EventBundleConfig& config, std::string key, AdsType placement);

  virtual ValueUserData& UserData() const = 0;
  virtual void Count();
  virtual void Save() const = 0;

 private:
  void GetReward();
  bool IsDaily() const;

  std::string key;
};

/// A pack of the dice event, the lottery or the fishing event. Each day those that cost no money come back.
class EventDiceBundleItemController : public EventBundle {
 public:
  /// `record` finds the event's record, which a restored save replaces, and `seasonEnd` tells when that starts anew.
  EventDiceBundleItemController(const EventBundleConfig& config, SeasonEventUserData& (*record)(),
                                int64_t (*seasonEnd)(), std::string key);

  int64_t PeriodEnd() const override;
  int64_t GetTimeRemainBundle() const override;

 private:
  ValueUserData& UserData() const override;
  void Save() const override;

  SeasonEventUserData& (*record)();
  int64_t (*seasonEnd)();
};

/// The card of a pack. Of its buttons only that of its kind of payment shows.
class EventBundleCard : public ListCell {
 public:
  void SetData(std::shared_ptr<EventBundle> bundle);
  virtual void Refresh();

  void Inject(Scope& scope) override;
  void OnStart() override;

 protected:
  virtual Ref<UIListBaseItem> ListOf(size_t /*rewards*/) { return listItem5; }

  std::shared_ptr<EventBundle> _controller;
  Ref<BaseButton> buttonFree;
  Ref<BaseButton> buttonGem;
  Ref<BaseButton> buttonIAP;
  Ref<ButtonAds> buttonAds;
  Ref<SceneObject> goRemain;
  Ref<UIListBaseItem> listItem5;

 private:
  void WatchAd();

  Ref<Label> textTitle;
  Ref<Label> textProfit;
  Ref<Label> textSale;
  Ref<Label> textLimit;
  Ref<Label> textPriceGem;
  Ref<UITimeRemain> TimeRemain;
  FIELDS(EventBundleCard, textTitle, textProfit, textSale, textLimit, textPriceGem, buttonAds, buttonFree, buttonGem,
         buttonIAP, goRemain, TimeRemain, listItem5)

  Ref<IGameData> gameData;
  Subscription refreshes;
};

/// A card of the dice event, the lottery or the fishing event.
class UIEventDiceBundleItem : public EventBundleCard {
  Ref<UIListBaseItem> ListOf(size_t rewards) override;

  Ref<UIListBaseItem> listItem;  // for up to three rewards
  FIELDS(UIEventDiceBundleItem, listItem)
};
