/*
 * Shows one offer and sells it. SetData stores the product id and calls Show, which gets the
 * offer's runtime from IAPController and fills the texts, rewards, countdown and icon from it.
 * Quantities on gear follow later in a coroutine, since the item views load on their own time. A
 * successful purchase closes the surrounding popup, if there is one, and refreshes the main menu.
 */
#include "meta/offers/ui_bundle.h"

#include <algorithm>
#include <ranges>

#include "config/core/localize_utils.h"
#include "config/shop/offers.h"
#include "domain/messages/menu_messages.h"
#include "meta/offers/popup_bundle.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/services/store_client.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIBundle)

std::string OfferProfit(const std::string& profit) {
  // The profit is text, so "300" becomes "300%", and an offer without one is advertised as a
  // limited purchase.
  return profit.empty() ? LocalizeUtils::GetLocalizeShop("limited_buy") : profit + "%";
}

void ShowOfferTime(const Ref<UITimeRemain>& view, int64_t seconds, TimeRemainFormatType format) {
  ShowPart(view, seconds > 0);
  // An offer without a time limit, or with none left, gets no end callback and so causes no shop
  // refresh.
  if (seconds <= 0) return;
  view->SetEndTimeCallback([] { Bus::Publish(RefreshScreenShop{}); });
  view->SetTimeRemain(seconds, format);
}

void UIBundle::Inject(Scope& scope) { iapController = scope.Resolve<IAPController>(); }

void UIBundle::OnCreate() {
  buttonIAP->onClick.Subscribe(this, &UIBundle::HandleOnClickButtonIAP);
  // The close button is optional in a template, hence the check before subscribing.
  if (buttonClose) {
    buttonClose->onClick.Subscribe(this, [this] {
      return ScreenNavigator::ContainerManager()->CloseWindow(GetComponentInParent<StackedWindow>());
    });
  }
}

void UIBundle::SetData(std::string shownProduct, const std::string& sourceAnalytic) {
  productId = std::move(shownProduct);
  // What can be shown stays.
  Guarded(productId, [&] { Show(sourceAnalytic); });
}

void UIBundle::Show(const std::string& sourceAnalytic) {
  const auto runtime = iapController->GetBundleRuntime<BundleRuntime>(productId);
  const BundleConfigItem& offer = *runtime->Config();
  textProfit->SetText(OfferProfit(offer.profit));
  textTitle->SetText(LocalizeUtils::GetProductName(productId));
  textDesc->SetText(LocalizeUtils::GetProductDescription(productId));
  textPrice->SetText(StoreClient().PriceText(productId));
  ShowPart(textOnce, runtime->IsSoldOnce());
  ListBaseItem->SetData(runtime->Rewards());
  ShowGearQuantities().Forget();

  const int64_t remaining = runtime->GetTimeRemain();
  ShowOfferTime(TimeRemain, remaining, TimeRemainFormatType::AutoFullLong);
  if (icon) {
    ShowPart(icon, !offer.icon.empty());
    if (!offer.icon.empty()) Utils::ShowSprite(icon, Utils::GetSpriteAtlasMainMenu(offer.icon)).Forget();
  }
  // The seconds left go into the report as its last value.
  if (!sourceAnalytic.empty()) ZQAnalyticsService::product_show(sourceAnalytic, productId, std::to_string(remaining));
}

Task<> UIBundle::ShowGearQuantities() {
  const auto haveLoaded = [list = ListBaseItem] {
    // The list may have more slots than items, so just the first items.size() slots are waited
    // for; a spare slot might never get a view.
    return std::ranges::all_of(list->UIItem | std::views::take(list->items.size()),
                               [](const auto& slot) { return static_cast<bool>(slot->CurrentItem()); });
  };
  // The token ends the wait when the view is disabled.
  co_await WaitUntil(haveLoaded, DisableToken());
  ListBaseItem->OnUpdate([](IBaseItem& view) {
    if (view.Data->ItemType == ItemType::Equipment) view.SetTextQuantity(view.Data->Quantity);
  });
}

void UIBundle::SetActiveButtonClose(bool isActive) { ShowPart(buttonClose, isActive); }

void UIBundle::HandleOnClickButtonIAP() {
  // When the purchase does not go ahead, the popup stays open so that the player can try again.
  if (!Utils::PurchaseWithId(productId)) return;
  if (const Ref<PopupBundle> popup = GetComponentInParent<PopupBundle>()) popup->Close();
  Bus::Publish(OnRefreshMainMenu{});
}
