/*
 * Plays the offer windows from the player's side: opening them, buying through the store card,
 * claiming, paging through groups and watching offers run out. Conditions such as level,
 * statistics or start times are written straight into the records, and the controller or the menu
 * is then told to look at them again. Results are read from gem balances, from the records and
 * from the text on screen, the last compared through localization keys.
 */
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/shop/continuous_bundle_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/shop_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/offers/bundle_group_popups.h"
#include "meta/offers/bundle_groups.h"
#include "meta/offers/hero_showcases.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/ui/inspect.h"
#include "support/add_template.h"
#include "support/app_test.h"
#include "support/contents.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

class OfferWindowsTest : public AppTest {
 protected:
  OfferWindowsTest() {
    BootToMenu();
    Play("wait 3");  // The menu has queued what was due.
  }

  // Resolved anew on each call, so it stays right after a restart.
  static IAPController& Offers() { return *Global<AppScope>().scope->Resolve<IAPController>(); }
  static std::shared_ptr<BundleRuntime> Offer(const char* id) { return Offers().GetBundleRuntime<BundleRuntime>(id); }
  // Gives the text of a whole window, which must be open, as the lookup is dereferenced at once.
  static std::string Reads(const std::string& window) {
    return UiInspect::TextOf(ScreenNavigator::Instance()->GetTransform().FindDescendant(window)->Owner());
  }
  /// Two offers of the category come up.
  static std::shared_ptr<BundleCategoryDatas> KeyOffers() {
    // Both statistics have to be set before the conditions are checked, as the check is what
    // brings the offers up.
    Player().AnalyticsRoamingData->openChestGold = 30;
    Player().AnalyticsRoamingData->openChestHero = 20;
    Offers().CheckConditionBundle();
    const auto keys = std::make_shared<BundleCategoryDatas>(BundleCategory::Key);
    // The group is put together by hand, so its order is fixed: keys first, sigils second. The
    // paging tests rely on that.
    keys->bundles = {Offer("bundle_keys"), Offer("bundle_sigils")};
    return keys;
  }
};

TEST_F(OfferWindowsTest, APurchaseClosesTheOffersPopupAndEndsTheOffer) {
  KeyOffers();
  OpenPopup("PopupBundle", {"bundle_keys"});
  const int64_t before = Held(ItemType::Gem);
  // The popup has to go before the store card comes, not once the purchase is done.
  Play(
      "tap PopupBundle/Buy \n wait-gone PopupBundle \n wait-for StoreCard \n tap StoreCard/Buy \n "
      "wait-for PopupRewardItem");
  EXPECT_EQ(Held(ItemType::Gem), before + InProduct("bundle_keys"));
  // The offer is fetched again, so this sees the controller's present state.
  EXPECT_FALSE(Offer("bundle_keys")->CanShowBundle());
}

TEST_F(OfferWindowsTest, TheWayOutOfAdsIsSoldFromTheMenuOnceAndLasts) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::SkipAds);
  Bus::Publish(OnRefreshMainMenu{});
  Play(
      "tap RemoveAdsButton \n wait-for PopupBundle \n tap PopupBundle/Buy \n wait-for StoreCard \n tap StoreCard/Buy "
      "\n "
      "wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem \n wait-gone RemoveAdsButton 1");
  EXPECT_TRUE(Root().HasSkipedAds());
  // 100000 seconds are more than a day, so neither a restart nor a new day may bring the ads back.
  Play("restart 100000 \n wait-for MainMenu");
  EXPECT_TRUE(Root().HasSkipedAds());
}

TEST_F(OfferWindowsTest, ATrailsStepPaysAndOpensTheNext) {
  Player().AccountRoamingData->level = 5;
  Offers().CheckConditionBundle();
  OpenPopup("PopupContinuousBundle");
  Play(
      "tap PopupContinuousBundle/Step1/Free \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem \n "
      "tap PopupContinuousBundle/Step2/Watch \n wait-for AdCard/Claim \n tap AdCard/Claim \n wait-for PopupRewardItem");
  // Step 1 was free and step 2 cost an ad, so two steps are done.
  EXPECT_EQ(Player().ContinuousBundleRoammingData->GetContinuousBundle(0).BundleIdUnlock, 2);
  const auto& steps = Global<AppScope>().scope->Resolve<IAPController>()->GetContinuousBundleController(0)->Config();
  // Index 1 is step 2. The whole balance is compared, not a gain, so this also needs a player who
  // starts without gems and a first step that pays none.
  EXPECT_EQ(Held(ItemType::Gem), AmountIn(steps.levelConfigs.at(1).rewards, ItemType::Gem));
}

TEST_F(OfferWindowsTest, TheFirstPurchaseIsAdvertisedByItsPeriodAndItsGiftTakenOnce) {
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::First_Purchase);
  // Zero puts the next showing in the past, so the popup is due as soon as the menu comes back.
  Player().ShopRoammingData->nextTimeFirstPurchaseShow = 0;
  // Leaving the shop returns to the menu, which is the moment at which the popup may appear.
  const auto comeBack = [this] {
    OpenScreen("ScreenShop");
    Play("wait 1 \n back \n wait-gone ScreenShop");
  };
  comeBack();
  Play("wait-for PopupFirstPurchase_AB_0 \n tap GotoStartPack \n wait-for PopupStarterPack \n back \n wait 1");
  // Going on to the starter pack from this popup has unlocked that feature.
  EXPECT_TRUE(Player().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Starter_Pack));
  // The period has now begun, so a second return must leave the menu uncovered.
  comeBack();
  Play("wait 2 \n expect BattleButton");

  // The record of one purchase is what makes the gift claimable here; nothing is bought.
  Player().AnalyticsRoamingData->totalPurchase = 1;
  const int64_t before = Held(ItemType::Gem);
  // The 0 given to the popup and the 0 used to look up the gift below must match.
  OpenPopup("PopupFirstPurchase_AB_0", {0});
  Play("tap PopupFirstPurchase_AB_0/Claim \n wait 2");
  const auto* gift = ConfigUtils::GetDatabase<ShopScriptableObject>()->GetFirstPurchaseReward(0);
  EXPECT_EQ(Held(ItemType::Gem), before + AmountIn(gift->rewards, ItemType::Gem));

  Play("restart 60 \n wait-for MainMenu");
  EXPECT_TRUE(Player().FeatureUnlockRoamingData->FeatureIsUnlocked(EFeature::Starter_Pack));
}

TEST_F(OfferWindowsTest, AStarterPackPaysEachOpenDayOnce) {
  OpenPopup("PopupStarterPack");
  Play("tap PopupStarterPack/Buy \n wait-for StoreCard \n tap StoreCard/Buy \n wait 1");
  // Taken after the purchase, so that whatever the purchase itself paid is left out of the sum.
  const int64_t before = Held(ItemType::Gem);
  // Day 2 is not open yet, so the tap must pay nothing.
  Play("tap PopupStarterPack/Day2 \n wait 1");
  EXPECT_EQ(Held(ItemType::Gem), before);
  // Day 1 is tapped once more after its claim; a second payment would show in the balance below.
  Play(
      "tap PopupStarterPack/Day1/Claim \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem \n tap "
      "PopupStarterPack/Day1 \n wait 1");
  int64_t due = 0;
  // Days count from 0 in the table, so Day1 is index 0. All gem items of the day are added up, as
  // there may be several.
  for (const ItemPtr& item : ConfigUtils::GetDatabase<ShopScriptableObject>()->GetStarterPack(0)->GetDayRewards(0)) {
    due += item->ItemType == ItemType::Gem ? item->Quantity : 0;
  }
  EXPECT_EQ(Held(ItemType::Gem), before + due);
}

TEST_F(OfferWindowsTest, AGroupPagesThroughWhatIsLeftOfIt) {
  const auto keys = KeyOffers();
  EXPECT_TRUE(keys->HasContent());
  OpenPopup("PopupGroupBundleScrolling", {keys});
  Play("wait 0.5 \n tap Next \n wait 0.5");
  Play("expect PopupGroupBundleScrolling shop/bundle_sigils");
  // Both are bought without the store, so the group has nothing left while the popup is still
  // showing it.
  for (const auto& offer : keys->bundles) offer->BuyBundle();
  EXPECT_FALSE(keys->HasContent());  // Though their windows run on.
  // Tells the open popup of a purchase. It names one bundle, but the popup has to drop both.
  Bus::Publish(AfterBuyIAPComplete("bundle_keys", ShopIAPType::Bundle, ""));
  Play("wait 0.5 \n expect PopupGroupBundleScrolling/Empty");
}

TEST_F(OfferWindowsTest, OffersLeaveTheirGroupAsTheyEnd) {
  OpenPopup("PopupGroupBundleScrolling", {KeyOffers()});
  // 259200 seconds are three days, by which time both offers have ended. The popup must notice
  // while it is open, with no message sent.
  Play("skip-time 259200 \n wait 3 \n expect PopupGroupBundleScrolling/Empty");
}

TEST_F(OfferWindowsTest, OtherViewsOfAGroupShowItsOffers) {
  // A row of three slots, each built from the GroupButton template. That one is added afterwards,
  // which is early enough because nothing is built before Instantiate.
  AddTemplate("GroupButtons",
              R"({"UIButtonBundleGroupMainMenu": {"m_AllButtons": ["A/Button", "B/Button", "C/Button"]}, "children": {
    "A": {"children": {"Button": {"base": "GroupButton"}}}, "B": {"children": {"Button": {"base": "GroupButton"}}}, "C": {"children": {"Button": {"base": "GroupButton"}}}}})");
  AddTemplate(
      "GroupButton",
      R"({"style": "button.icon game", "UIButtonBundleGroup": {"m_NameGroupTxt": "Label", "m_SpriteIcon": "Icon", "m_Noti": "."}, "UINoti": {"notiTypes": ["Group_Bundle"], "goNoti": "Noti"}, "children": {"Noti": {}}})");
  const auto keys = KeyOffers();
  OpenPopup("PopupGroupBundle", {keys});
  Play("expect PopupGroupBundle/Title shop/bundle_keys \n tap PopupGroupBundle/Offers/2 \n wait 0.2");
  Play("expect PopupGroupBundle/Title shop/bundle_sigils");
  OpenPopup("PopupGroupBundleScrolling 1", {keys});
  Play("expect List shop/bundle_keys \n drag List -700 0 \n wait 1 \n expect List shop/bundle_sigils");
  // Two popups were opened on top of each other, so it takes two backs to reach the menu.
  Play("back \n wait 1 \n back \n wait 1");

  Scope& scope = *Global<AppScope>().scope;
  const Ref<Transform> menu = ScreenNavigator::ContainerManager()->GetScreen()->GetTransform();
  const auto groups = Instantiate<UIButtonBundleGroupMainMenu>("GroupButtons", {.parent = menu, .scope = &scope});
  // The refresh is started and not waited for, and the buttons are looked up right after it.
  groups->OnRefresh().Forget();
  // Other groups may have something to offer, too.
  const auto buttons = groups->GetComponentsInChildren<UIButtonBundleGroup>();
  // The button is found by its localized label, because the slot it lands in depends on which
  // other groups have offers.
  const auto keySale = std::ranges::find_if(buttons, [](const Ref<UIButtonBundleGroup>& button) {
    return UiInspect::TextOf(button->Owner()).find(LocalizeUtils::GetLocalizeShop("bundle_group_key")) !=
           std::string::npos;
  });
  // Stops here if no button matches, since the iterator is dereferenced below.
  ASSERT_NE(keySale, buttons.end());
  // Still new, although two popups have already shown this category: opening them directly did not
  // mark it as seen. Going through the button does.
  EXPECT_TRUE(Player().AnalyticsRoamingData->GetBundleCategoryStatistics(BundleCategory::Key).isNew);
  (*keySale)->OnClicked();
  Play("wait-for PopupGroupBundleScrolling \n back \n wait 1");
  EXPECT_FALSE(Player().AnalyticsRoamingData->GetBundleCategoryStatistics(BundleCategory::Key).isNew);
}

TEST_F(OfferWindowsTest, AHeroPresentsTheMentorsPack) {
  OpenPopup("PopupBundle", {"bundle_mentor"});
  const Ref<Transform> offer = ScreenNavigator::Instance()->GetTransform().FindDescendant("PopupBundle");
  // The figure on show is compared with the hero that the decorator names.
  EXPECT_EQ(offer->GetComponentInChildren<UIListSkeletonHero>()->currentHeroId, HimeShowdownDecorator::kHero);
}

TEST_F(OfferWindowsTest, AnOfferWithAPlaceInTheMenuStaysThereUntilItHasEndedOrIsBought) {
  // Searches the text of the whole menu for the offer's localized name.
  const auto isInMenu = [] {
    return Reads("MainMenu").find(LocalizeUtils::GetLocalizeShop("bundle_stamina")) != std::string::npos;
  };
  // A reference into the player's record, so both resets below act on the stored data.
  BundleUserData& record = Player().ShopRoammingData->GetBundleUserData("bundle_stamina");
  // The offer runs for 14400 seconds, or four hours. Starting it 14397 seconds ago leaves 3: it is
  // still there after half a second and gone after five more.
  record.Reset(TimeManager::Instance().NowInSeconds() - 14'400 + 3);
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait 0.5");
  EXPECT_TRUE(isInMenu());
  Play("wait 5");
  EXPECT_FALSE(isInMenu());

  // Starts the offer afresh, so that this time the purchase ends it and not the clock.
  record.Reset(TimeManager::Instance().NowInSeconds());
  EXPECT_EQ(Offers().GetBundleShowSlot(2), nullptr);
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait 0.5 \n tap MainMenu/Sales/Offer \n wait-for PopupBundle \n tap PopupBundle/Buy \n wait-for StoreCard");
  Play("tap StoreCard/Buy \n wait 2");
  // Bought with nearly all its time left, the offer must still give up its slot.
  EXPECT_EQ(Offers().GetBundleShowSlot(1), nullptr);
}

}  // namespace
