#pragma once

#include "config/shop/offers.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class BaseButton;
class ButtonAds;
class IAPController;
class IAdsRuntime;
class IGameData;
class Label;
class ShopOfferRuntime;
class UIListBaseItem;
class UITimeRemain;

/// The offers of one period.
struct OfferCategoryBundles {
  explicit OfferCategoryBundles(EOfferCategory category) : Category(category) {}
  void AddBundle(std::shared_ptr<ShopOfferRuntime> offer) { Bundles.push_back(std::move(offer)); }

  EOfferCategory Category;
  std::vector<std::shared_ptr<ShopOfferRuntime>> Bundles;
};

/// The base of an offer's card.
class UIShopOffersBaseItem : public Component, public IRefresh {
 public:
  using ClickAction = std::function<void(ShopOfferRuntime&)>;

  virtual void SetData(std::shared_ptr<ShopOfferRuntime> offer, ClickAction onClick);
  virtual void Refresh();
  Task<> OnRefresh() override;

 protected:
  std::shared_ptr<ShopOfferRuntime> data;
  ClickAction _onClick;

 private:
  Ref<Label> textTitle;
  Ref<Label> textProfit;
  Ref<UIListBaseItem> ListBaseItem;
  Ref<Label> textLimit;
  FIELDS(UIShopOffersBaseItem, textTitle, textProfit, ListBaseItem, textLimit)
};

/// An offer that costs money.
class UIShopOffersItem : public UIShopOffersBaseItem {
 public:
  void SetData(std::shared_ptr<ShopOfferRuntime> offer, ClickAction onClick) override;
  void OnCreate() override;

 private:
  Ref<Label> textPrice;
  Ref<BaseButton> buttonClick;
  FIELDS(UIShopOffersItem, textPrice, buttonClick)
};

/// An offer that costs an ad. Its placement counts the views.
class UIShopOffersAdsItem : public UIShopOffersBaseItem {
 public:
  void Refresh() override;
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void Watch();

  Ref<ButtonAds> buttonClick;
  FIELDS(UIShopOffersAdsItem, buttonClick)

  std::shared_ptr<IAdsRuntime> _adsRuntime;
  Ref<IGameData> gameData;
};

/// The offers of a day, a week or a month, of which the first costs an ad.
class UIShopOfferCategory : public Component {
 public:
  void SetData(OfferCategoryBundles offers);

 private:
  void SetUI();
  void OnClick(ShopOfferRuntime& offer);

  Ref<Label> m_Title;
  Ref<UITimeRemain> m_TimeRemain;
  Ref<UIShopOffersAdsItem> m_AdsItem;
  std::vector<Ref<UIShopOffersItem>> m_OffersItem;
  FIELDS(UIShopOfferCategory, m_Title, m_TimeRemain, m_AdsItem, m_OffersItem)

  OfferCategoryBundles dataOffer{EOfferCategory::Daily};
};

/// A page of the shop with the offers of each period.
class UIBaseShopOffers : public UIBaseTabContent {
 public:
  virtual EOffer Offer() const = 0;
  Task<> Refresh() override;
  Task<> OnRefresh() override { return Refresh(); }

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  std::vector<Ref<UIShopOfferCategory>> m_OfferCategory;  // by day, week and month
  FIELDS(UIBaseShopOffers, m_OfferCategory)

  Ref<IAPController> iapController;
};

class UIShopOffers : public UIBaseShopOffers {
 public:
  EOffer Offer() const override { return EOffer::Normal; }

 private:
  FIELDS(UIShopOffers)
};

class UIShopRuneOffers : public UIShopOffers {
 public:
  EOffer Offer() const override { return EOffer::Rune; }

 private:
  FIELDS(UIShopRuneOffers)
};
