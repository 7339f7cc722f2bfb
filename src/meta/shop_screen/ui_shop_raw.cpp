/*
 * Fills the shop's page of gems, coins, ad rewards and monthly packs, and sells from it.
 * UIShopRaw::Refresh gives the cards their data, and the gem, coin and ad cards also get a
 * callback that ends in another Refresh. Gems go to a purchase by product id. Coins are paid for
 * in gems by the card, after a popup has asked, and the page then adds the rewards.
 */
#include "meta/shop_screen/ui_shop_raw.h"

#include "config/ads/ads_table.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/shop/shop_table.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/offers/popup_monthly_pass.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIShopRawCoinItem)
REGISTER_COMPONENT(UIShopAdsItem)
REGISTER_COMPONENT(UIShopRaw)
REGISTER_COMPONENT(UIShopLimitBundle)

namespace {

constexpr const char* kSource = ZQAnalyticsServiceSource::shop_raw_coin;
constexpr const char* nameFormat = "{0} <color=white>{1}</color>";

}  // namespace

void UIShopRawCoinItem::SetData(const RawIapConfigItem& pack, ClickAction action) {
  UIShopRawItem::SetData(pack, std::move(action));
  // The cast drops any fraction of the price. The same _itemSpent is then shown, checked and paid.
  _itemSpent = MakeItem(ItemType::Gem, static_cast<int64_t>(pack.price));
  ShowPrice(textPrice, _itemSpent);
}

void UIShopRawCoinItem::HandleOnClick() {
  if (!PopupUtility::CanSpentCurrency(_itemSpent, true)) return;
  // This runs later, from the popup, when the balance may differ from the one checked above, so
  // the coins are handed out only if Pay returns true. Price, pack and action are copied, so a
  // later SetData on the card does not change this purchase.
  const std::function<void()> buy = [price = _itemSpent, pack = data, action = onClick] {
    if (PopupUtility::Pay(price, kSource)) action(*pack);
  };
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupConfirmPurchase", {data, buy}).Forget();
}

void UIShopAdsItem::Inject(Scope& scope) { gameData = scope.Resolve<IGameData>(); }

void UIShopAdsItem::OnCreate() {
  buttonAds->AddListener(this, [this] {
    gameData->ShowAds(adsType, [self = Ref(this)] {
      if (!self) return;
      self->onClick(self->adsType);
      self->OnRefresh().Forget();
    });
  });
}

void UIShopAdsItem::SetData(AdsType placement, ClickAction onWatched) {
  adsType = placement;
  onClick = std::move(onWatched);
  OnRefresh().Forget();
}

Task<> UIShopAdsItem::OnRefresh() {
  const std::shared_ptr<IAdsRuntime> data = gameData->GetAdsRuntime(adsType);
  const BaseItemConfig& reward = data->Config()->rewards.at(0);
  textName->SetText(Format(nameFormat, LocalizeUtils::GetLocalizeItem(reward.itemType, 0), reward.quantity));
  buttonAds->SetData(*data, Ref(this));  // This may begin a new day.
  // The counts are read after buttonAds->SetData, so that they already belong to the new day if
  // one has begun.
  textLimit->SetText(data->GetLimit());
  textbestValue->SetText(LocalizeUtils::GetLocalizeShop("available_item", {data->GetLeftCount()}));
  return {};
}

void UIShopRaw::Inject(Scope& scope) { iapController = scope.Resolve<IAPController>(); }

Task<> UIShopRaw::Refresh() {
  for (const Ref<UIShopAdsItem>& item : ads) {
    item->SetData(item->adsType, [this](AdsType) { Refresh().Forget(); });
  }
  const auto shop = ConfigUtils::GetDatabase<ShopScriptableObject>();
  // The number of cards sets how many rows are shown. Further rows of the table are left out, and
  // at() throws if the table has fewer rows than there are cards.
  for (size_t i = 0; i < gems.size(); ++i) {
    gems[i]->SetData(shop->gems.at(i), [this](const auto& pack) { HandleOnClickGem(pack); });
  }
  for (size_t i = 0; i < coins.size(); ++i) {
    coins[i]->SetData(shop->coins.at(i), [this](const auto& pack) { HandleOnClickCoin(pack); });
  }

  bool isAnyActive = false;
  for (size_t i = 0; i < monthly.size(); ++i) {
    const auto& pack = iapController->MonthlyPacks.at(i);
    const bool isShown = pack->IsActive() && !pack->IsExpired();
    ShowPart(monthly[i], isShown);
    if (isShown) monthly[i]->SetData(pack);
    isAnyActive |= isShown;
  }
  // With no pack running, the parent that holds the cards is hidden too. The test for empty guards
  // monthly[0].
  if (!monthly.empty()) ShowPart(monthly[0]->GetTransform().Parent(), isAnyActive);
  return {};
}

void UIShopRaw::HandleOnClickGem(const RawIapConfigItem& pack) {
  Utils::PurchaseWithId(pack.productId);
  Refresh().Forget();
}

// The card's buy action has already taken the gems, so this only adds the rewards and must not be
// reached without that payment.
void UIShopRaw::HandleOnClickCoin(const RawIapConfigItem& pack) {
  Utils::AddRewards(Utils::ConvertBaseItem(pack.rewards), kSource);
  Refresh().Forget();
}

void UIShopRaw::ScrollToStart() { scrollRect->SetNormalizedOffset({0, 0}); }

// An offset within 1 of the end counts as the end: with a maximum of 900, goNext is on at 898 and
// off at 899.5.
void UIShopRaw::OnFrame() { goNext->SetActive(scrollRect->MaxOffset().x - scrollRect->Offset().x > 1); }
