/*
 * Fills the offer places of the main menu. UIBundleSlot asks IAPController for the offer of its
 * slot number and passes it to UIButtonBundle, which keeps the runtime because its tap handler and
 * its later refreshes read it again. When the countdown ends, OnRefreshMainMenu is published.
 */
#include "meta/offers/ui_button_bundle.h"

#include "config/core/localize_utils.h"
#include "config/shop/offers.h"
#include "domain/messages/menu_messages.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIButtonBundle)
REGISTER_COMPONENT(UIBundleSlot)

void UIButtonBundle::OnCreate() {
  // The product id is read at the tap, so the popup opens for the offer set last.
  buttonClick->onClick.Subscribe(this, [this] {
    return ScreenNavigator::ContainerManager()->LoadModalAsync(
        "PopupBundle", {bundle->ProductId(), nullptr, ZQAnalyticsServiceSource::ProductShowTypeClickOpen});
  });
}

void UIButtonBundle::SetData(std::shared_ptr<BundleRuntime> offer) {
  bundle = std::move(offer);
  textName->SetText(LocalizeUtils::GetProductName(bundle->ProductId()));
  const int64_t remaining = bundle->GetTimeRemain();
  // The parent is hidden rather than the text alone, so whatever surrounds the countdown goes with
  // it.
  ShowPart(TimeRemain->GetTransform().Parent(), remaining > 0);
  TimeRemain->SetTimeRemain(remaining, TimeRemainFormatType::AutoFull);
  TimeRemain->SetEndTimeCallback([] { Bus::Publish(OnRefreshMainMenu{}); });
  Utils::ShowSprite(icon, Utils::GetSpriteAtlasMainMenu(bundle->Config()->iconBundleNameMenu)).Forget();
}

Task<> UIButtonBundle::OnRefresh() {
  // A refresh can arrive before the first SetData, when there is no offer to name.
  if (Owner().IsActive() && bundle) textName->SetText(LocalizeUtils::GetProductName(bundle->ProductId()));
  return {};
}

void UIBundleSlot::Inject(Scope& scope) { offers = scope.Resolve<IAPController>(); }

Task<> UIBundleSlot::OnRefresh() {
  const auto offer = offers->GetBundleShowSlot(slotShow);
  // Without an offer the place disappears and the button keeps its previous data unseen.
  ShowPart(button->GetTransform().Parent(), offer != nullptr);
  if (offer) button->SetData(offer);
  return {};
}
