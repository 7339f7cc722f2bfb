#pragma once

#include "config/ads/ads_type.h"
#include "ui/framework/items/shop_pack_items.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class ButtonAds;
class IAPController;
class IGameData;
class ScrollView;
class UIMonthlyBundleItem;

/// A pack of coins, which costs gems.
class UIShopRawCoinItem : public UIShopRawItem {
 public:
  void SetData(const RawIapConfigItem& pack, ClickAction onClick) override;

 protected:
  /// Asks, takes the gems and leaves the coins to the page.
  void HandleOnClick() override;

 private:
  Ref<Label> textPrice;
  FIELDS(UIShopRawCoinItem, textPrice)
  ItemPtr _itemSpent;
};

/// Gems or coins for an ad.
class UIShopAdsItem : public Component, public IRefresh {
 public:
  using ClickAction = std::function<void(AdsType)>;

  void SetData(AdsType placement, ClickAction onWatched);
  Task<> OnRefresh() override;

  void Inject(Scope& scope) override;
  void OnCreate() override;

  AdsType adsType = AdsType::ShopGem;

 private:
  Ref<Label> textName;
  Ref<Label> textLimit;
  Ref<Label> textbestValue;  // how many are left
  Ref<ButtonAds> buttonAds;
  FIELDS(UIShopAdsItem, adsType, textName, textLimit, textbestValue, buttonAds)

  ClickAction onClick;
  Ref<IGameData> gameData;
};

/// The shop's page of gems and coins, and of the monthly packs that run.
class UIShopRaw : public UIBaseTabContent {
 public:
  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }
  void ScrollToStart();

  void Inject(Scope& scope) override;
  void OnFrame() override;

 private:
  void HandleOnClickGem(const RawIapConfigItem& pack);
  void HandleOnClickCoin(const RawIapConfigItem& pack);

  std::vector<Ref<UIShopAdsItem>> ads;
  std::vector<Ref<UIShopRawIAPItem>> gems;
  std::vector<Ref<UIShopRawCoinItem>> coins;
  std::vector<Ref<UIMonthlyBundleItem>> monthly;
  Ref<ScrollView> scrollRect;
  Ref<SceneObject> goNext;  // there is more to the right
  FIELDS(UIShopRaw, ads, gems, coins, monthly, scrollRect, goNext)

  Ref<IAPController> iapController;
};

/// A page of limited packs. No tab of the shop leads to it.
class UIShopLimitBundle : public UIBaseTabContent {
  FIELDS(UIShopLimitBundle)
};
