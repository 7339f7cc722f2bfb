/*
 * Shows the premium cards in one popup, where a single button claims their gems together with some
 * free ones, and runs the menu button that leads there. A card answers for its own visibility, its
 * claimable gems and its claim, while the popup adds these up and redraws when a card raises
 * RewardRefreshAction or a new day comes. The popup and the menu button share the IsClaimedGemFree
 * flag. The button's badge is drawn again when it is enabled or refreshed, or when
 * PremiumCardRefreshData is published.
 */
#include "config/core/config_constants.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/app_scope.h"
#include "meta/cards/premium_card_items.h"
#include "meta/game_data/game_data.h"
#include "meta/idle_chest/idle_chest.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/scroll_view.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/reward_item.h"
#include "ui/framework/menu/open_window_button.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/overlays/await_time.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

namespace {

constexpr int kFreeGems = ConfigConstants::AmountFreeGemPremiumCards;

auto& Cards() { return PlayerData::Manager().PremiumCardsRoamingData; }
ItemPtr Gems(int64_t count) { return MakeItem(ItemType::Gem, count); }

}  // namespace

/// Sells the premium cards, and pays their daily gems and a few that are free. Argument, if there is one: the
/// `EFeature` whose cards the player has come for.
class PopupPremiumCards : public BasePopup {
 public:
  void OnCreate() override {
    BasePopup::OnCreate();
    claimAllButton->AddListener(this, &PopupPremiumCards::OnClaimAll);
    for (const auto& card : premiumCardBaseItems) {
      card->RewardRefreshAction.Subscribe(this, &PopupPremiumCards::Refresh);
    }
    Bus::Subscribe<NewDay>(this, [this] {
      // The subscription is made once, on creation, so it also fires while the popup is closed.
      // That day can be skipped, since Initialize refreshes on the next opening.
      if (IsActiveAndEnabled()) Refresh();
    });
  }

  Task<> Initialize(Args args) override {
    // Comes before Refresh so that the total is counted from the state this leaves behind.
    GameData::Instance()->CheckAndRefreshPremiumCardsGemFree();
    Refresh();
    if (!args.Empty()) ShowCardsFor(args.Get<EFeature>(0)).Forget();
    return BasePopup::Initialize(args);
  }

 private:
  Task<> ShowCardsFor(EFeature feature) {
    co_await NextFrame(DisableToken());  // The cards have yet to be laid out.
    for (const auto& card : premiumCardBaseItems) {
      // If several visible cards fit the feature, they are revealed in turn, in the order of the
      // list.
      if (!card->IsFor(feature) || card->IsHidden()) continue;
      card->GetComponentInParent<ScrollView>()->Reveal(RectTransform::Of(card->Owner()));
    }
  }

  void Refresh() {
    for (const auto& card : premiumCardBaseItems) {
      ShowPart(card, !card->IsHidden());
      // A hidden card is not redrawn, though GetTotalGem still asks it for its gems.
      if (!card->IsHidden()) card->Refresh();
    }
    const int64_t total = GetTotalGem();
    claimAllButton->SetActiveButton(total > 0);
    badge->SetActive(total > 0);
    gemItem->SetData(Gems(total), false);
  }

  /// The gems of hidden cards count too.
  int64_t GetTotalGem() const {
    int64_t total = Cards()->IsClaimedGemFree ? 0 : kFreeGems;
    for (const auto& card : premiumCardBaseItems) total += card->GetClaimableGem();
    return total;
  }

  void OnClaimAll() {
    // Has to be read before anything is claimed. Once the flag is set the free gems count as 0,
    // and the popup at the end would show too little.
    const int64_t total = GetTotalGem();
    if (!Cards()->IsClaimedGemFree) {
      // No popup here or in the cards' claims below, because one popup at the end shows the sum.
      // With 30 gems from one card and 20 from another it shows 50 and the free ones.
      Utils::AddRewards(Gems(kFreeGems), ZQAnalyticsServiceSource::premium_card, {.showPopup = false});
    }
    Cards().Update([](PremiumCardsRoamingData& cards) -> void { cards.IsClaimedGemFree = true; });
    for (const auto& card : premiumCardBaseItems) {
      // The gem and quick hunt cards raise RewardRefreshAction as they are claimed, so Refresh
      // runs in the middle of this loop. The flag is already set by then, and the free gems are
      // not offered again.
      if (card->CanClaimReward()) card->OnClaim(false);
    }
    // Neither the free gems nor a gem card's claim publishes this, and the menu's badge needs it
    // to go out.
    Bus::Publish(PremiumCardRefreshData{});
    PopupUtility::ShowPopupReward(Gems(total));
    Refresh();
  }

  std::vector<Ref<PremiumCardBaseItem>> premiumCardBaseItems;
  Ref<BaseButton> claimAllButton;
  Ref<UIRewardItem> gemItem;
  Ref<SceneObject> badge;
  FIELDS(PopupPremiumCards, premiumCardBaseItems, claimAllButton, gemItem, badge)
};

/// The way in to the premium cards from the menu.
class PremiumCardButton : public OpenWindowButton {
 public:
  void OnEnable() override {
    // Messages sent while the button was disabled have been missed, so the badge is brought up to
    // date before subscribing.
    RefreshBadge();
    Bus::Subscribe<PremiumCardRefreshData>(this, &PremiumCardButton::RefreshBadge).Until(DisableToken());
  }
  Task<> OnRefresh() override {
    RefreshBadge();
    return OpenWindowButton::OnRefresh();
  }

 protected:
  /// Asks for the time only here, because a press counts as soon as there is a network.
  Task<> Open() override {
    co_await AwaitServerTime();
    // The wait can end without a server time, and then the window stays closed.
    if (PopupUtility::IsInitTimeServer()) co_await OpenWindowButton::Open();
  }

 private:
  void RefreshBadge() {
    const bool canTakeDaily =
        IdleChestExtensions::IsQuickHuntCardActive() && !IdleChestExtensions::IsDailyRewardTaken();
    badge->SetActive(!Cards()->IsClaimedGemFree || canTakeDaily);
  }

  Ref<SceneObject> badge;
  FIELDS(PremiumCardButton, badge)
};

REGISTER_COMPONENT(PopupPremiumCards)
REGISTER_COMPONENT(PremiumCardButton)

GALLERY(PremiumCards) {
  const auto withLevel = [] {
    // A card hides itself while the level is below its own, so the level is raised before the
    // popup opens. The empty arguments returned below mean that no card is scrolled to.
    PlayerData::Manager().AccountRoamingData->level = 20;
    PlayerData::Manager().FeatureUnlockRoamingData->UnlockFeature(EFeature::SkipAds);
    return Args();
  };
  AddOverMenu(gallery, "PopupCards", "PopupCards", withLevel);
  AddOverMenu(gallery, "PopupCards_active", "PopupCards", [=] {
    const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
    for (const char* card : {IAPProductIds::QuickHuntCard, IAPProductIds::GemCard, IAPProductIds::PermanentGemCard}) {
      // Bought before the popup opens, so that its first refresh already finds these cards active.
      offers->BuyBundle(card);
    }
    return withLevel();
  });
}
