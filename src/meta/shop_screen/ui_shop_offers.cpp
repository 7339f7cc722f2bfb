/*
 * Draws the pages of shop offers and sells from them. UIBaseShopOffers asks IAPController for the
 * offers of each category and hands them to UIShopOfferCategory, which spreads them over one ad
 * card and its paid cards. A click on a paid card goes back up to the category, which starts the
 * purchase, while the ad card shows its ad itself and buys the offer afterwards. A completed offer
 * purchase arrives over the Bus and refreshes the page.
 */
#include "meta/shop_screen/ui_shop_offers.h"

#include "config/core/localize_utils.h"
#include "domain/messages/economy_messages.h"
#include "domain/records/shop_record.h"
#include "domain/time/period_begun.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/shop_offer_runtime.h"
#include "platform/core/bus.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIShopOffersItem)
REGISTER_COMPONENT(UIShopOffersAdsItem)
REGISTER_COMPONENT(UIShopOfferCategory)
REGISTER_COMPONENT(UIShopOffers)
REGISTER_COMPONENT(UIShopRuneOffers)

namespace {

using enum EOfferCategory;

struct AdPlace {
  AdsType placement;
  const char* source;
};

// The row is the kind of offer and the column its category, so the values of both enums must stay
// in step with the table: a weekly rune offer reads kPlaces[1][1], which is ShopRuneOfferWeekly.
// Other has no column and takes the first entry, ShopOfferDaily.
AdPlace PlaceOf(const OfferConfigItem& offer) {
  using namespace ZQAnalyticsServiceSource;
  static constexpr AdPlace kPlaces[][3] = {{{AdsType::ShopOfferDaily, shop_offer_daily_ads},
                                            {AdsType::ShopOfferWeekly, shop_offer_weekly_ads},
                                            {AdsType::ShopOfferMonthly, shop_offer_monthly_ads}},
                                           {{AdsType::ShopRuneOfferDaily, shop_rune_offer_daily_ads},
                                            {AdsType::ShopRuneOfferWeekly, shop_rune_offer_weekly_ads},
                                            {AdsType::ShopRuneOfferMonthly, shop_rune_offer_monthly_ads}}};
  return offer.category == Other ? kPlaces[0][0]
                                 : kPlaces[static_cast<int>(offer.offer)][static_cast<int>(offer.category)];
}

int64_t SecondsLeft(EOfferCategory category) {
  const TimeManager& time = TimeManager::Instance();
  switch (category) {
    case Daily:
      return time.TimeRemainOfDaySeconds();
    case Weekly:
      return time.TimeRemainEndOfWeekSeconds();
    case Monthly:
      return time.GetRemainTimeOfMonthSeconds();
    default:
      return 0;
  }
}

}  // namespace

void UIShopOffersBaseItem::SetData(std::shared_ptr<ShopOfferRuntime> offer, ClickAction onClick) {
  data = std::move(offer);
  _onClick = std::move(onClick);
  Refresh();
}

// The runtime is refreshed first, since the rewards and the limit are read from it afterwards. An
// empty profit hides the label's whole parent, not just the label.
void UIShopOffersBaseItem::Refresh() {
  data->Refresh();
  const std::string& profit = data->Config().profit;
  textTitle->SetText(LocalizeUtils::GetProductName(data->ProductId()));
  ShowPart(textProfit->GetTransform().Parent(), !profit.empty());
  textProfit->SetText(Utils::GetPercent(profit));
  ListBaseItem->SetData(data->Rewards());
  textLimit->SetText(data->GetLimit());
}

Task<> UIShopOffersBaseItem::OnRefresh() {
  Refresh();
  return {};
}

void UIShopOffersItem::OnCreate() {
  buttonClick->AddListener(this, [this] { _onClick(*data); });
}

void UIShopOffersItem::SetData(std::shared_ptr<ShopOfferRuntime> offer, ClickAction onClick) {
  // The base runs Refresh, and with it data->Refresh(), before CanBuy is read below.
  UIShopOffersBaseItem::SetData(std::move(offer), std::move(onClick));
  textPrice->SetText(StoreClient().PriceText(data->ProductId()));
  buttonClick->SetActiveButton(data->CanBuy(), true);
}

void UIShopOffersAdsItem::Inject(Scope& scope) { gameData = scope.Resolve<IGameData>(); }

void UIShopOffersAdsItem::OnCreate() { buttonClick->AddListener(this, &UIShopOffersAdsItem::Watch); }

// The base's SetData calls this override, so gameData must be injected by then. Watch relies on
// the _adsRuntime set here, and the button runs Watch instead of the stored _onClick.
void UIShopOffersAdsItem::Refresh() {
  UIShopOffersBaseItem::Refresh();
  _adsRuntime = gameData->GetAdsRuntime(PlaceOf(data->Config()).placement);
  buttonClick->SetData(*_adsRuntime, Ref(this));
}

void UIShopOffersAdsItem::Watch() {
  const auto [placement, source] = PlaceOf(data->Config());
  _adsRuntime->SetSource(source).AddRewards(data->Rewards());
  // The callback holds the offer itself, because the card may be gone or show another offer when
  // the ad ends. The period is noted before the ad starts: if it is over by the end, the offer is
  // not bought, so a view begun in one period does not use up an offer of the next.
  gameData->ShowAds(placement, [self = Ref(this), offer = data, period = PeriodBegun(data->UserData().timeRefresh)] {
    if (!period.IsOver()) offer->BuyBundle();
    if (self) self->Refresh();
  });
}

void UIShopOfferCategory::SetData(OfferCategoryBundles offers) {
  dataOffer = std::move(offers);
  SetUI();
}

void UIShopOfferCategory::SetUI() {
  m_Title->SetText(LocalizeUtils::GetLocalizeShop(EnumLowerName(dataOffer.Category) + "_pack_title"));
  m_TimeRemain->SetTimeRemain(SecondsLeft(dataOffer.Category), "{0}", TimeRemainFormatType::AutoFull);
  // Index 0 is the ad's offer and paid card i takes offer i + 1, so three paid cards need four
  // bundles. at() throws if there are fewer.
  const auto show = [&](UIShopOffersBaseItem& item, size_t index) {
    const auto& offer = dataOffer.Bundles.at(index);
    const bool isShown = offer->CanShow();
    item.Owner().SetActive(isShown);
    if (isShown) item.SetData(offer, [this](ShopOfferRuntime& chosen) { OnClick(chosen); });
  };
  show(*m_AdsItem, 0);
  for (size_t i = 0; i < m_OffersItem.size(); ++i) show(*m_OffersItem[i], i + 1);
}

void UIShopOfferCategory::OnClick(ShopOfferRuntime& offer) {
  if (!offer.CanBuy()) {
    PopupUtility::ShowToastLimitBuy().Forget();
    return;
  }
  Utils::PurchaseWithId(offer.ProductId());
  SetUI();
}

void UIBaseShopOffers::Inject(Scope& scope) { iapController = scope.Resolve<IAPController>(); }

void UIBaseShopOffers::OnStart() {
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& purchase) {
    if (purchase.shopIAPType == ShopIAPType::Offer) Refresh().Forget();
  });
}

Task<> UIBaseShopOffers::Refresh() {
  // The index doubles as the category, so the cards must be in the order of EOfferCategory.
  for (size_t i = 0; i < m_OfferCategory.size(); ++i) {
    OfferCategoryBundles offers(static_cast<EOfferCategory>(i));
    for (const auto& offer : iapController->GetBundleOfferRuntime(Offer(), offers.Category)) offers.AddBundle(offer);
    m_OfferCategory[i]->SetData(std::move(offers));
  }
  return {};
}
