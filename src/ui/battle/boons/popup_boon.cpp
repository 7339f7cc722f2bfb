/*
 * Runs the choice of a boon, with an optional reroll. Initialize takes the roll from its argument,
 * shows the cards and reveals the reroll button after the cards' animation. A reroll is paid by
 * one the run already holds, by the free allowance or by gems, in that order. A pick closes the
 * popup through the cards' callback, while the BoonSelected message separately informs the roll.
 */
#include "ui/battle/boons/popup_boon.h"

#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_sources.h"
#include "ui/battle/battle_ui_services.h"
#include "ui/battle/boons/boon_cards.h"
#include "ui/battle/boons/held_boons.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupBoon)
REGISTER_COMPONENT(PopupBoonDuo)

namespace {

constexpr int kFramesUntilApplied = 2;

/// Of those that come with a card.
bool HasFreeReroll() { return CurrentBattle::Data()->RerollBoonCount < Global<BattleUiServices>().freeRerolls(); }

ItemPtr RerollPrice() { return MakeItem(ItemType::Gem, PopupBoon::REROLL_GEM); }

}  // namespace

void BoonOfferPopup::ShowOffer(const BoonList& offer, std::function<void()> onPicked) {
  BoonCollected->SetData(CurrentBattle::HeldBoons());
  SelectBoon->SetData(offer, std::move(onPicked));
}

void PopupBoon::OnStart() {
  Bus::SubscribeAsync<BoonSelected>(this, &PopupBoon::OnBoonSelected);
  rerollButton->onClick.Subscribe(this, &PopupBoon::RerollBoons);
  // Both buttons share one handler, which works out again whether the reroll is free.
  rerollFreeButton->onClick.Subscribe(this, &PopupBoon::RerollBoons);
  rerollText->SetKey(rerollString);
  ShowPrice(quantityText, RerollPrice());
}

Task<> PopupBoon::Initialize(Args args) {
  args.Read(popupData);
  const BoonList& offer = popupData.rollHandler->GetBoonsRolled();
  ShowOffer(offer, [this] { OnCloseSelectBoon(); });
  // The very first, of a new player who does not know boons yet.
  if (offer.size() == 1) title->SetKey(titleOfOne);
  // Not awaited, so the popup opens while the buttons are still waiting.
  RevealReroll().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupBoon::RevealReroll() {
  buttonInactive->SetActive(true);
  ShowRerollButtons(false, false);
  // Unscaled, because the game is frozen behind the popup and scaled time would not pass.
  co_await DelayUnscaled(timeAnimate, DisableToken());
  buttonInactive->SetActive(false);
  if (!popupData.canReroll) co_return;
  const bool free = CanFreeReroll();
  // With no reroll used, an allowance of one shows the free button and an allowance of zero the
  // paid one. Once one is used up under an allowance of one, neither shows, unless the run still
  // holds a reroll.
  ShowRerollButtons(!free && CurrentBattle::Data()->RerollBoonCount <= 0, free);
}

void PopupBoon::ShowRerollButtons(bool paid, bool free) {
  ShowPart(rerollButton, paid);
  ShowPart(rerollFreeButton, free);
}

bool PopupBoon::CanFreeReroll() const { return HasFreeReroll() || StoredRun::IsHeld(RunPurchase::Reroll); }

void PopupBoon::RerollBoons() {
  if (CanFreeReroll()) return RefreshReRoll();
  if (!PopupUtility::CanSpentCurrency(RerollPrice(), false)) {
    return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBuyGemRevive").Forget();
  }
  PopupUtility::ShowPopupYesNo("", Format(rerollPopupContent.Text(), REROLL_GEM), [self = Ref(this)] {
    if (self) self->RefreshReRoll();
  });
}

void PopupBoon::RefreshReRoll() {
  const Ref<BattleData> run = CurrentBattle::Data();
  // First what the run holds: after a crash its snapshot does not know yet that the card's reroll is used up.
  if (!StoredRun::Use(*run, RunPurchase::Reroll)) {
    const ItemPtr price = HasFreeReroll() ? nullptr : RerollPrice();
    // A failed payment records nothing and goes back to RerollBoons, which checks the balance
    // again and either asks once more or offers gems.
    if (price && !Utils::SpentRewards(price, ZQAnalyticsServiceSource::reroll_boon)) return RerollBoons();
    StoredRun::Buy(*run, RunPurchase::Reroll, price);
  }
  run->SetRerollBoonCount(1);
  // Hidden before the roll starts, so that a second press cannot pay again.
  ShowRerollButtons(false, false);
  popupData.rollHandler->Reroll(run, this).Forget();
  Bus::Publish(RerollBoon{run->AngleBoonRollSeed});
}

void PopupBoon::OnCloseSelectBoon() {
  ForceClose().Forget();
  if (popupData.callback) popupData.callback();
}

Task<> PopupBoon::OnBoonSelected(BoonSelected message, CancelToken token) {
  // The message goes out on the bus and other popups publish it too, so one that is not showing
  // ignores it.
  if (!IsActiveAndEnabled()) co_return;
  // Held in a local across the wait, so the roll is reached without going back to the popup's
  // data.
  const Ref<BoonRoll> roller = popupData.rollHandler;
  co_await DelayFrames(kFramesUntilApplied, token);
  if (roller) roller->BoonSelect(message);
}

Task<> PopupBoonDuo::Initialize(Args args) {
  // The base has to run first, since it fills popupData.
  co_await PopupBoon::Initialize(args);
  const BoonList& offer = popupData.rollHandler->GetBoonsRolled();
  const auto duo = std::ranges::find_if(offer, [](const BoonPtr& boon) {
    // All three tags must say duo; a boon with only one or two of them does not light the sides.
    return boon->boonTierTag == BoonTierTag::Duo && boon->boonTypeTag == BoonTypeTag::Duo &&
           boon->elementalTag == ElementalTag::Duo;
  });
  if (duo == offer.end()) co_return;
  // Needs two images in the list, the first for the first required element and the second for the
  // other.
  Utils::ShowSprite(uiBoonElementals.at(0), Utils::GetBoonBackgroundElementDuo((*duo)->elementalTagRequip1)).Forget();
  Utils::ShowSprite(uiBoonElementals.at(1), Utils::GetBoonBackgroundElementDuo((*duo)->elementalTagRequip2)).Forget();
}
