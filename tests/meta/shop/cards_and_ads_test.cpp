/*
 * Drives the card popup and the ad ladder through the menu with scripted taps, then compares gem
 * balances and player records with what should have been paid. The fixture unlocks both features
 * and raises the level before it asks the menu to refresh, so the tests find their buttons in
 * place. Days pass either by skip-time in the running app or by a restart that takes a number of
 * seconds, and state has to carry over both.
 */
#include "config/ads/mega_ads_table.h"
#include "config/core/config_utils.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "services/ads/ad_manager.h"
#include "support/app_test.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class CardsAndAdsTest : public AppTest {
 protected:
  CardsAndAdsTest() {
    BootToMenu();
    Play("wait 3");
    for (const EFeature feature : {EFeature::QuickHuntCard, EFeature::Mega_ad}) {
      Player().FeatureUnlockRoamingData->UnlockFeature(feature);
    }
    Player().AccountRoamingData->level = 20;
    // Sent after the unlocks and the level, so that the refresh finds them already set.
    Bus::Publish(OnRefreshMainMenu{});
    TimeManager::Instance().IsSyncedTimeWithServer = true;
  }
};

TEST_F(CardsAndAdsTest, ClaimAllPaysTheFreeGemsAndThoseOfEachCardOnceADay) {
  Play("tap PremiumCardButton \n wait-for PopupCards");
  const int64_t before = Held(ItemType::Gem);
  Play(
      "tap PopupCards/QuickHunt/Buy \n wait-for StoreCard \n tap StoreCard/Buy \n wait-for PopupRewardItem \n back \n "
      "wait-gone PopupRewardItem \n expect PopupCards/QuickHunt/Cooldown 30");
  EXPECT_EQ(Held(ItemType::Gem), before + 500);
  const char* claimAll =
      "tap PopupCards/ClaimAll \n wait-for PopupRewardItem \n expect PopupRewardItem 110 \n back \n "
      "wait-gone PopupRewardItem";
  // Each claim adds 110, so the balance goes from 500 above the start to 610, 720 and 830. The
  // second day comes by skip-time, the third by a restart.
  Play(claimAll);
  EXPECT_EQ(Held(ItemType::Gem), before + 610);
  Play("wait-gone PopupCards/ClaimAll/Badge 1 \n skip-time 86400 \n wait 1 \n expect PopupCards/DayLeft 11h");
  Play(claimAll);
  EXPECT_EQ(Held(ItemType::Gem), before + 720);
  Play("back \n wait-gone PopupCards \n restart 86400 \n wait-for MainMenu \n wait 2");
  OpenPopup("PopupCards");
  Play(claimAll);
  EXPECT_EQ(Held(ItemType::Gem), before + 830);
  // Two days have gone by already and 2419200 seconds are 28 more, which uses up the 30 shown
  // after the purchase. Buy then has to be back.
  Play("skip-time 2419200 \n wait 2 \n wait-gone PopupCards/QuickHunt/Claim 0.1 \n expect PopupCards/QuickHunt/Buy");
}

TEST_F(CardsAndAdsTest, TheLifetimeDungeonCardHidesThatOfTheMonth) {
  Play("open-features");
  // Reads the card's state while the popup is still up, then closes it, so that the second call
  // looks at a newly opened popup.
  const auto isOffered = [this] {
    OpenPopup("PopupCards");
    const Ref<Transform> popup = ScreenNavigator::Instance()->GetTransform().FindDescendant("PopupCards");
    const bool isShown = popup->FindDescendant("Dungeon")->Owner().IsActive();
    Play("back \n wait-gone PopupCards");
    return isShown;
  };
  EXPECT_TRUE(isOffered());
  Global<AppScope>().scope->Resolve<IAPController>()->BuyBundle(IAPProductIds::DungeonForeverCard);
  EXPECT_FALSE(isOffered());
}

TEST_F(CardsAndAdsTest, TheAdLadderIsClimbedStepByStepAndEveryTenthAdFillsTheChest) {
  // These nine count towards the chest without climbing the ladder: the first step can still be
  // watched below, and that makes the tenth.
  for (int ad = 0; ad < 9; ++ad) AdManager::Instance()->HandleMegaAd(AdsType::ShopGem);
  Play("tap MegaAdsButton \n wait-for PopupMegaAds");
  const int64_t before = Held(ItemType::Gem);
  Play(
      "expect PopupMegaAds/Progress 9/10 \n tap PopupMegaAds/Open \n wait 1 \n expect toast_message \n "
      "tap PopupMegaAds/1/Watch \n wait-for AdCard/Claim \n tap AdCard/Claim \n wait-for PopupRewardItem \n back \n "
      "wait-gone PopupRewardItem \n expect PopupMegaAds/Progress 10/10 \n expect PopupMegaAds/1/ClaimedText");
  EXPECT_EQ(Held(ItemType::Gem), before + ConfigUtils::GetDatabase<MegaAdsConfig>()->megaAdItems.at(0).reward.quantity);
  Play("wait-gone PopupMegaAds/2/Lock 1");
  // Each step's gift tells about itself: a taken one, the open one and a locked one.
  Play(
      "tap PopupMegaAds/1/Item \n expect UIToolTip item/gem \n tap PopupMegaAds/2/Item \n expect UIToolTip item/coin "
      "\n "
      "tap PopupMegaAds/5/Item \n expect UIToolTip item/energy");

  // The chest is left full over the day change. It must still open the next day, while the ladder
  // is back to a locked second step.
  Play("back \n wait-gone PopupMegaAds \n restart 86400 \n wait-for MainMenu \n wait 2");
  OpenPopup("PopupMegaAds");
  Play(
      "expect PopupMegaAds/2/Lock \n tap PopupMegaAds/Open \n wait-for PopupRewardItem \n back \n wait-gone "
      "PopupRewardItem");
  EXPECT_TRUE(Player().ShopRoammingData->megaAdsUserData.unclaimedRewards.empty());
  Play("expect PopupMegaAds/Progress 0/10");
}

}  // namespace
