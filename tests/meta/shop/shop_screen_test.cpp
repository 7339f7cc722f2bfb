/*
 * Walks through the shop page and the popups that sell currencies, by scripts of taps and waits.
 * The fixture starts from a player with every feature open and a fixed balance, so a test can
 * state exactly what a purchase should leave. Tests go to a place, tap what is on sale, answer the
 * card or popup, and then compare both the labels on screen and the currencies held. Several also
 * skip time or go offline while the page is open, to see it change by itself.
 */
#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop_screen/screen_shop.h"
#include "platform/core/scope.h"
#include "platform/net/network.h"
#include "platform/ui/inspect.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

class ShopScreenTest : public AppTest {
 protected:
  // The callback prepares the player's records for the start. The balances are set last, once the
  // popups of the menu have been closed, so that nothing they bring can shift the 1000 gems and 0
  // coins that the tests count from.
  ShopScreenTest() {
    BootToMenu([] {
      OpenEveryFeature();
      Player().AccountRoamingData->level = Player().AccountRoamingData->LastLevel = 14;
      Player().CampaignRoammingData->WorldUnlock = 1;
      Player().CampaignRoammingData->SetShowedUI(1);
      Player().ShopRoammingData->GetBundleUserData("bundle_world_0").isFirstShowPopup = true;
    });
    Play("wait 1 \n back \n wait 1 \n back \n wait 1 \n back \n wait 1 \n back \n wait 1");  // The menu has news and a
                                                                                             // gift.
    SetHeld(ItemType::Gem, 1000);
    SetHeld(ItemType::Coin, 0);
  }

  // Only valid while the shop is the open screen, so call it between Go and Leave.
  static ShopTabType Tab() { return ScreenNavigator::ContainerManager()->GetScreen<ScreenShop>()->TabType(); }
  static std::shared_ptr<BundleRuntime> EnergyOffer() {
    return Global<AppScope>().scope->Resolve<IAPController>()->GetBundleRuntime<BundleRuntime>("bundle_stamina");
  }
  // The navigation is started without being awaited, so the script waits until the screen is
  // there.
  void Go(GotoType place) {
    PopupUtility::GoTo(place).Forget();
    Play("wait-for ScreenShop");
  }
  // Waits until the page has gone; otherwise the next Go could take the closing page for the new
  // one.
  void Leave() { Play("back \n wait-gone ScreenShop"); }
};

TEST_F(ShopScreenTest, AnOfferLeavesTheOpenPageAsItEnds) {
  Go(GotoType::ShopLimitBundle);
  // 259200 seconds are the three days that this offer lasts. The page stays open throughout, so it
  // has to drop the card itself, while the offer for removing ads stays.
  Play("wait-for BestDeal_bundle_adventurer \n skip-time 259200 \n wait 3 \n wait-gone BestDeal_bundle_adventurer 0.1");
  Play("expect BestDeal_remove_ads");
}

TEST_F(ShopScreenTest, ItComesBackToTheLastTabUnlessThatNeedsTheNetwork) {
  Go(GotoType::Shop);
  EXPECT_EQ(Tab(), ShopTabType::Raw);
  Play("tap ScreenShop/Offers \n wait-for UIShopOffers.prefab");
  Leave();
  Go(GotoType::Shop);
  EXPECT_EQ(Tab(), ShopTabType::Offers);
  Play(
      "tap ScreenShop/Raw \n wait-gone UIShopOffers.prefab \n tap ScreenShop/BestDeal \n wait-for "
      "UIShopBestDeal.prefab");
  // Called while the page is open on another tab, this leads to the raw currencies. The tap on
  // Offers that follows makes that the last tab again, which the offline part needs.
  PopupUtility::GoToShop();
  Play("wait-for UIShopRaw.prefab \n tap ScreenShop/Offers");
  Leave();

  Play("offline on");
  // The last tab was Offers, which needs the network, so the page falls back to the raw
  // currencies. A tap on it is refused with a message.
  Go(GotoType::Shop);
  EXPECT_EQ(Tab(), ShopTabType::Raw);
  Play("tap ScreenShop/Offers \n expect toast_message common/connect_internet");
  EXPECT_EQ(Tab(), ShopTabType::Raw);
  Leave();
  // A destination that names the tab opens it even while offline, unlike the remembered one.
  Go(GotoType::ShopOffer);
  EXPECT_EQ(Tab(), ShopTabType::Offers);
}

TEST_F(ShopScreenTest, ALockedTabSaysWhatOpensItAndTheOthersWork) {
  Player().AccountRoamingData->level = 0;
  *Player().FeatureUnlockRoamingData = {};
  // Must come after the records are emptied, which would wipe it. Only the shop itself is then
  // unlocked, and the tab for offers stays locked.
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Shop);
  Go(GotoType::Shop);
  Play("tap ScreenShop/Offers \n expect toast_message 5");
  EXPECT_EQ(Tab(), ShopTabType::Raw);
}

TEST_F(ShopScreenTest, CurrenciesAreSoldForMoneyForGemsAndForAnAd) {
  ShopScriptableObject& shop = *ConfigUtils::GetDatabase<ShopScriptableObject>();
  // A price with a fraction, to show that it is cut and not rounded: 99.9 costs 99 gems.
  shop.coins[0].price = 99.9f;
  // The labels count from one and the table from zero, so Pack2 is gems[1]. Its first purchase
  // brings the amount twice.
  const int64_t pack = InProduct(shop.gems[1].productId), gems = Held(ItemType::Gem) + 2 * pack;
  Go(GotoType::ShopRaw);
  Play(fmt::format("expect Gems/Pack2 {}", pack));
  Play("tap Gems/Pack2/Buy \n wait-for StoreCard \n tap StoreCard/Buy");
  Play("wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem \n wait-gone Gems/Pack2/Bonus 1");
  EXPECT_EQ(Held(ItemType::Gem), gems);

  // Backing out of the confirmation must cost nothing.
  Play("tap Coins/Pack1/Buy \n wait-for PopupConfirmPurchase \n back \n wait-gone PopupConfirmPurchase");
  EXPECT_EQ(Held(ItemType::Gem), gems);
  Play("tap Coins/Pack1/Buy \n wait-for PopupConfirmPurchase");
  SetHeld(ItemType::Gem, 98);  // The rest goes elsewhere while the player thinks it over.
  Play("tap PopupConfirmPurchase/Buy \n wait-for PopupYesNo \n back \n wait-gone PopupYesNo");
  // 98 is one gem short of the 99, so the balance has to be checked again at the moment of buying.
  // Neither currency may change.
  EXPECT_EQ(std::tuple(Held(ItemType::Gem), Held(ItemType::Coin)), std::tuple(98, 0));
  SetHeld(ItemType::Gem, gems);
  Play("tap Coins/Pack1/Buy \n wait-for PopupConfirmPurchase \n tap PopupConfirmPurchase/Buy");
  Play("wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  EXPECT_EQ(Held(ItemType::Gem), gems - 99);
  const int64_t coins = shop.coins[0].RewardItems().at(0)->Quantity;
  EXPECT_EQ(Held(ItemType::Coin), coins);
  Play(fmt::format("expect ScreenShop/Wallet/Gems {}", gems - 99));

  // The free coins are there once: after the ad the count goes from 1 to 0 and a countdown takes
  // its place.
  Play("expect Coins/Free shop/available_item 1 \n tap Coins/Free/Watch \n wait-for AdCard/Claim");
  Play("tap AdCard/Claim \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  Play("expect Coins/Free shop/available_item 0 \n expect Coins/Free/Countdown");
  EXPECT_GT(Held(ItemType::Coin), coins);
}

// The bonus disappears as soon as the payment is put off, not when it is paid. It is tracked for
// each pack, so the second keeps its own.
TEST_F(ShopScreenTest, WhileAPackOfGemsIsStillToBePaidTheOpenShopOffersNoSecondBonus) {
  Go(GotoType::ShopRaw);
  Play("expect Gems/Pack1/Bonus \n tap Gems/Pack1/Buy \n tap StoreCard/Later");
  Play("wait-gone Gems/Pack1/Bonus 1 \n expect Gems/Pack2/Bonus");
}

TEST_F(ShopScreenTest, AnOfferIsSoldUpToItsLimitAndItsFirstForAnAd) {
  Go(GotoType::ShopOffer);
  Play("tap Daily/Ads/Watch \n wait-for AdCard/Claim \n tap AdCard/Claim \n wait-for PopupRewardItem \n back");
  Play("wait-gone PopupRewardItem \n expect Daily/Ads/Limit 0/1 \n expect Daily/Ads/Countdown");
  const int64_t gift = InProduct("offer_daily_gift");
  EXPECT_EQ(Held(ItemType::Gem), 1000 + gift);
  // The label shows what is left, not what was bought: 1/2 after the first purchase and 0/2 after
  // the second.
  for (int bought = 1; bought <= 2; ++bought) {
    Play("tap Daily/Offer2/Buy \n wait-for StoreCard \n tap StoreCard/Buy \n wait-for PopupRewardItem \n back");
    Play(fmt::format("wait-gone PopupRewardItem \n expect Daily/Offer2/Limit {}/2", 2 - bought));
  }
  // At the limit the tap only brings a message; the store's card must not open.
  Play("tap Daily/Offer2/Buy \n expect toast_message \n wait-gone StoreCard 1");
  EXPECT_EQ(Held(ItemType::Gem), 1000 + gift + 2 * InProduct("offer_daily_keys"));
  Play("skip-time 86400 \n wait 1 \n expect Daily/Ads/Limit 1/1 \n expect Daily/Offer2/Limit 2/2");

  Play("tap Weekly/Ads/Watch \n wait-for AdCard/Claim \n tap AdCard/Claim \n wait-for PopupRewardItem \n back");
  Play("wait-gone PopupRewardItem \n expect Weekly/Ads/Limit 0/1");
  // Stops two seconds before the week ends and then waits four, so the week turns while the page
  // is open and the page must notice it without a tap.
  Play(fmt::format("skip-time {} \n wait 4", TimeManager::Instance().TimeRemainEndOfWeekSeconds() - 2));
  Play("expect Weekly/Ads/Limit 1/1");
}

// The two purchases cost 300 gems in all, 449 - 300 = 149, and that no longer pays for a third.
// Closing the popup then brings up the energy offer.
TEST_F(ShopScreenTest, EnergyIsSoldWhileThereAreGemsForItAndBringsUpItsOffer) {
  SetHeld(ItemType::Gem, 449);
  const int64_t energy = Held(ItemType::Energy);
  EXPECT_FALSE(EnergyOffer()->CanShowBundleInMainMenu());
  PopupUtility::CanSpentCurrency(MakeItem(ItemType::Energy, 1000), true);
  Play("wait-for PopupBuyEnergy");
  for (int bought = 0; bought < 2; ++bought) {
    Play("tap PopupBuyEnergy/Buy \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  }
  EXPECT_EQ(Held(ItemType::Energy), energy + 20);
  Play("tap PopupBuyEnergy/Buy \n wait-for PopupYesNo \n back \n wait-gone PopupYesNo");
  EXPECT_EQ(Held(ItemType::Gem), 149);
  Play("back \n wait-gone PopupBuyEnergy \n wait-for PopupBundle 5 \n expect PopupBundle shop/bundle_stamina");
  Play("back \n wait-gone PopupBundle");

  // The same shortage again, but the offer has been shown once and must not come up a second time.
  PopupUtility::CanSpentCurrency(MakeItem(ItemType::Energy, 1000), true);
  Play("wait-for PopupBuyEnergy \n back \n wait-gone PopupBuyEnergy \n wait-gone PopupBundle 3 \n wait 2");
  EXPECT_FALSE(ScreenNavigator::ContainerManager()->IsOpeningAModal());
}

TEST_F(ShopScreenTest, WhatIsMissingIsSoldForGems) {
  // With no coins held, all 1019 are missing. They cost 50 gems and arrive exactly, without being
  // rounded up to a pack.
  PopupUtility::CanSpentCurrency(MakeItem(ItemType::Coin, 1019), true);
  Play("wait-for PopupNotEnoughCoin \n tap PopupNotEnoughCoin/Buy \n wait-for PopupRewardItem \n back");
  Play("wait-gone PopupRewardItem");
  EXPECT_EQ(Held(ItemType::Gem), 1000 - 50);
  EXPECT_EQ(Held(ItemType::Coin), 1019);

  int bought = 0;
  // The callback stands for the purchase itself, so the counter tells whether the popup let it
  // through.
  const auto offer = [&](int64_t price) {
    PopupUtility::ShowPopupNotEnoughCurrency(MakeItem(ItemType::GachaKey, 2, 2), MakeItem(ItemType::Gem, price),
                                             [&] { ++bought; });
    Play("wait-for PopupNotEnoughCurrency \n tap PopupNotEnoughCurrency/Buy \n wait-gone PopupNotEnoughCurrency");
  };
  // 950 is exactly what is left, so the price may use up the whole balance. At 951 the callback
  // must not run, and a question opens instead.
  offer(950);
  EXPECT_EQ(bought, 1);
  offer(951);
  EXPECT_EQ(bought, 1);
  Play("wait-for PopupYesNo");
}

}  // namespace
