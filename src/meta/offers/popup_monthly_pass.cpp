/*
 * Shows two monthly packs side by side with their rewards and the claim of the day. SetData fills
 * in what stays fixed for a pack, while Refresh draws what depends on whether it runs and whether
 * today was claimed. Refresh also remembers those two states and starts a ticker, which redraws
 * the item when either one changes. Claims, a completed purchase of the same pack and re-enabling
 * the item lead to Refresh as well.
 */
#include "meta/offers/popup_monthly_pass.h"

#include "config/core/localize_utils.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/products.h"
#include "domain/messages/economy_messages.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/offers/ui_bundle.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/subscription_bundle_runtime.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"

REGISTER_COMPONENT(UIMonthlyBundleItem)
REGISTER_COMPONENT(PopupMonthlyPass)

namespace {

// Fills the number in the tooltip's text; nothing here computes a bonus from it.
constexpr int kCoinBonusPercent = 5;

}  // namespace

void UIMonthlyBundleItem::OnCreate() {
  m_ClaimDailyRewardButton->AddListener(this, [this] {
    m_PackRuntime->ClaimDailyReward();
    Refresh();
  });
  if (!m_CoinBonus) return;
  m_CoinBonus->onClick.Subscribe(this, [this] {
    PopupUtility::ShowToolTip(LocalizeUtils::GetLocalizeShop("coin_bonus"),
                              LocalizeUtils::GetLocalizeShop("coin_bonus_desc", {kCoinBonusPercent}),
                              m_CoinBonus->GetTransform().Position())
        .Forget();
  });
}

void UIMonthlyBundleItem::OnEnable() {
  Bus::Subscribe<AfterBuyIAPComplete>(this, [this](const AfterBuyIAPComplete& purchase) {
    // The item can be enabled before SetData has given it a pack, hence the null test.
    if (m_PackRuntime && purchase.productId == m_PackRuntime->ProductId()) Refresh();
  }).Until(DisableToken());
  // Disabling stopped the ticker, so changes may have been missed. Refresh catches up and starts
  // it again.
  if (m_PackRuntime) Refresh();
}

void UIMonthlyBundleItem::SetData(std::shared_ptr<MonthlyPackBundleRuntime> runtime) {
  m_PackRuntime = std::move(runtime);
  m_RewardDailyItems->SetData(m_PackRuntime->GetDailyReward());
  m_RewardInstantItems->SetData(m_PackRuntime->GetInstantReward());
  m_RewardTotalItems->SetData(m_PackRuntime->GetRewardTotals());
  m_IAPPriceTxt->SetText(m_PackRuntime->GetPriceText());
  Refresh();
}

void UIMonthlyBundleItem::Refresh() {
  // These two must be stored on every redraw, or RefreshIfChanged would compare with old values
  // and redraw on each tick.
  wasActive = m_PackRuntime->IsActive();
  wasClaimed = m_PackRuntime->IsClaimedDaily();
  // Hides the parent, so whatever surrounds the time goes with it.
  ShowPart(m_TimeRemainTxt->GetTransform().Parent(), wasActive);
  if (wasActive) m_TimeRemainTxt->SetTimeEndIn(m_PackRuntime->RemainTime(), false, TimeRemainFormatType::DD);
  // A running pack shows either the countdown to the end of the day, if claimed, or the claim
  // button further down. A pack that is not running shows neither.
  ShowPart(m_TimeRemainDailyRewardTxt, wasActive && wasClaimed);
  if (wasActive && wasClaimed) {
    m_TimeRemainDailyRewardTxt->SetTimeFreeIn(TimeManager::Instance().TimeRemainOfDaySeconds(),
                                              TimeRemainFormatType::HHMM);
  }
  m_RewardInstantItems->SetAllBlack(wasActive);
  ShowPart(m_ClaimDailyRewardButton, wasActive && !wasClaimed);
  m_Profit->SetText(OfferProfit(m_PackRuntime->Config().profit));
  ShowPart(m_CoinBonus, m_PackRuntime->ProductId() == IAPProductIds::SpecialMonthlyPack);
  ShowPart(m_IAPButton, false);
  ShowPart(m_LimitOffButton, false);
  ShowPart(m_LimitBuyTxt, false);
  ticker.Start(*this, [this] { RefreshIfChanged(); });
}

void UIMonthlyBundleItem::RefreshIfChanged() {
  // When a new day turns the claimed state from true to false, this redraws the item and the claim
  // button returns.
  if (m_PackRuntime->IsActive() != wasActive || m_PackRuntime->IsClaimedDaily() != wasClaimed) Refresh();
}

Task<> PopupMonthlyPass::Initialize(Args args) {
  // The order decides the place: the first pack is the normal one, the second the special one. A
  // list with fewer than two makes at() throw.
  const auto packs = args.Get<std::vector<std::shared_ptr<MonthlyPackBundleRuntime>>>(0);
  normalPass->SetData(packs.at(0));
  specialPass->SetData(packs.at(1));
  return BasePopup::Initialize(args);
}

GALLERY(MonthlyPass) {
  AddOverMenu(gallery, "PopupMonthlyPass", "PopupMonthlyPass", [] {
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    // Buys the packs first, so that the popup opens with them running.
    for (const auto& pack : offers->MonthlyPacks) offers->BuyBundle(pack->ProductId());
    return Args{offers->MonthlyPacks};
  });
}
