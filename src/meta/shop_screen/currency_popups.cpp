/*
 * Popups that sell energy, coins or another item a player is short of, or that confirm a pack's
 * price. Button listeners are attached in OnCreate, and Initialize fills the widgets and stores
 * what the buttons need later. PopupBuyEnergy and PopupNotEnoughCoin take the gems themselves and
 * then add the goods, while the other two run an action that the caller passed in. Opening the
 * energy popup can also make a bundle offer due, which is announced shortly after it closes.
 */
#include "meta/shop_screen/currency_popups.h"

#include "config/ads/ads_table.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/shop/products.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/rewards/rewards.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(PopupBuyEnergy)
REGISTER_COMPONENT(PopupConfirmPurchase)
REGISTER_COMPONENT(PopupNotEnoughCoin)
REGISTER_COMPONENT(PopupNotEnoughCurrency)

namespace {

using LocalizeUtils::GetLocalizeCommon;

constexpr const char* rewardFormat = "{0} x{1}";
constexpr const char* kCoinSource = "buy_coin_by_gem";
constexpr int kCoinsPerGem = 20;
constexpr int kEnergy = 10;
constexpr int kEnergyPrice = 150;
constexpr int kEnergyNotice = 6;  // enough for the badges to look again
constexpr float kOfferDelay = 0.2f;

// Gives the first offer whose condition is NotEnoughStamina, or null if there is none.
std::shared_ptr<BundleRuntime> EnergyOffer(const IAPController& offers) {
  const auto found =
      std::ranges::find(offers.BundleRuntimes, TriggerBundleType::NotEnoughStamina,
                        [](const auto& offer) { return offer->Config()->availableCondition.conditionType; });
  return found == offers.BundleRuntimes.end() ? nullptr : *found;
}

/// The popup is gone by then.
Task<> ShowOffersSoon() {
  // The wait is tied to the navigator, because the popup that starts it is already being disabled.
  co_await Delay(kOfferDelay, ScreenNavigator::Instance()->DestroyToken());
  Bus::Publish(CheckAndShowPopupBundleMainMenu{});
}

}  // namespace

void PopupBuyEnergy::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  iapController = scope.Resolve<IAPController>();
}

void PopupBuyEnergy::OnCreate() {
  BasePopup::OnCreate();
  buttonGem->AddListener(this, &PopupBuyEnergy::BuyWithGems);
  buttonAds->AddListener(this, &PopupBuyEnergy::WatchAd);
  Bus::Subscribe<NewDay>(this, [this] {
    if (IsActiveAndEnabled()) OnRefresh().Forget();
  });
}

Task<> PopupBuyEnergy::Initialize(Args args) {
  OnRefresh().Forget();
  _canTrigger = false;
  if (const auto offer = EnergyOffer(*iapController)) {
    // Asked before and after CheckAndResetSaveData, so that only an offer which became due on this
    // visit is announced, not one that was due already.
    const bool wasDue = offer->CanShowBundleInMainMenu();
    offer->CheckAndResetSaveData();
    _canTrigger = !wasDue && offer->CanShowBundleInMainMenu();
  }
  return BasePopup::Initialize(args);
}

void PopupBuyEnergy::OnDisable() {
  BasePopup::OnDisable();
  // The flag is cleared as it is read, so a second OnDisable announces nothing.
  if (std::exchange(_canTrigger, false)) ShowOffersSoon().Forget();
}

Task<> PopupBuyEnergy::OnRefresh() {
  const std::string energy = LocalizeUtils::GetLocalizeItem(ItemType::Energy, 0);
  textRewardGem->SetText(Format(rewardFormat, energy, kEnergy));
  ShowPrice(textPrice, MakeItem(ItemType::Gem, kEnergyPrice));
  const std::shared_ptr<IAdsRuntime> ads = gameData->GetAdsRuntime(AdsType::ShopEnergy);
  // The ad's row needs at least one reward, as only the first is shown.
  textRewardAds->SetText(Format(rewardFormat, energy, ads->Config()->rewards.at(0).quantity));
  buttonAds->SetData(*ads, Ref(this));
  textLimit->SetText(ads->GetLimit());
  return {};
}

void PopupBuyEnergy::BuyWithGems() {
  const ItemPtr price = MakeItem(ItemType::Gem, kEnergyPrice);
  const std::string source = Utils::BuyCurrencyByGem(ItemType::Energy);
  // The same source goes with the payment and the reward; a refused payment ends here, before
  // energy is added.
  if (!PopupUtility::Pay(price, source)) return;
  Utils::AddRewards(MakeItem(ItemType::Energy, kEnergy), source);
  OnRefresh().Forget();
}

void PopupBuyEnergy::WatchAd() {
  gameData->ShowAds(AdsType::ShopEnergy, [self = Ref(this)] {
    Bus::Publish(ChangeStamina{kEnergyNotice});
    // The popup may be gone when the ad ends, so it is refreshed only if it still exists; the
    // message goes out either way.
    if (self) self->OnRefresh().Forget();
  });
}

void PopupConfirmPurchase::OnCreate() {
  BasePopup::OnCreate();
  buttonClick->AddListener(this, [this] { Close(onClick); });
}

Task<> PopupConfirmPurchase::Initialize(Args args) {
  const auto* pack = args.Get<const IapConfigItem*>(0);
  onClick = args.Get<std::function<void()>>(1);
  baseItem->SetData(pack->rewards.at(0).GetBaseItem()).Forget();
  // The fraction is dropped: 99.9 reads as 99.
  textPrice->SetText(std::to_string(static_cast<int64_t>(pack->price)));
  return BasePopup::Initialize(args);
}

void PopupNotEnoughCoin::OnCreate() {
  BasePopup::OnCreate();
  const std::string coin = LocalizeUtils::GetLocalizeItem(ItemType::Coin, 0);
  textTitle->SetText(GetLocalizeCommon("not_enough", {coin}));
  textDesc->SetText(GetLocalizeCommon("not_enough_desc", {coin}));
  buttonClick->AddListener(this, &PopupNotEnoughCoin::Buy);
}

Task<> PopupNotEnoughCoin::Initialize(Args args) {
  _coin = args.Get<ItemPtr>(0);
  _itemSpent = MakeItem(ItemType::Gem, _coin->Quantity / kCoinsPerGem);
  baseItem->SetData(_coin).Forget();
  ShowPrice(textPrice, _itemSpent);
  return BasePopup::Initialize(args);
}

void PopupNotEnoughCoin::Buy() {
  // A refused payment returns before Close, and no coins are given.
  if (!PopupUtility::Pay(_itemSpent, kCoinSource)) return;
  Close();
  Utils::AddRewards(_coin, kCoinSource);
}

void PopupNotEnoughCurrency::OnCreate() {
  BasePopup::OnCreate();
  buttonClick->AddListener(this, [this] {
    // Price and action are copied into the callback, so that it does not depend on the popup's
    // fields once it is closing. The price is only checked here, and buy runs if the check passes.
    Close([price = _itemSpent, buy = _onBuy] {
      if (PopupUtility::CanSpentCurrency(price, true)) buy();
    });
  });
}

Task<> PopupNotEnoughCurrency::Initialize(Args args) {
  // Callers have to pass them in this order: the item wanted, its price, and the action that buys
  // it.
  args.Read(_itemReward, _itemSpent, _onBuy);
  const std::string name = LocalizeUtils::GetLocalizeItem(*_itemReward);
  textTitle->SetText(GetLocalizeCommon("not_enough", {name}));
  textDesc->SetText(GetLocalizeCommon("not_enough_desc", {name}));
  baseItem->SetData(_itemReward).Forget();
  Utils::ShowSprite(iconSpent, Utils::GetIcon(*_itemSpent)).Forget();
  ShowPrice(textPrice, _itemSpent);
  return BasePopup::Initialize(args);
}
