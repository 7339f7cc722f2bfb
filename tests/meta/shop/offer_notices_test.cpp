#include "meta/shop/offer_notices.h"

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/bundle_runtime.h"
#include "meta/shop/continuous_bundle.h"
#include "meta/shop/iap_controller.h"
#include "platform/core/bus.h"
#include "support/add_template.h"
#include "support/app_test.h"
#include "ui/framework/windows/base_popup.h"

namespace {

/// Stands in for each of the offers' popups.
struct SampleOfferPopup : BasePopup {
  static inline std::vector<std::string> opened;

  // PopupBundle serves many offers, so it is logged by the id in its first argument. Its second is
  // a callback that has to run on exit, as the caller may be waiting for it.
  Task<> Initialize(Args args) override {
    opened.push_back(Key() == "PopupBundle" ? args.Get<std::string>(0) : Key());
    if (Key() == "PopupBundle") callbackExit.Subscribe(args.Get<std::function<void()>>(1));
    return BasePopup::Initialize(args);
  }
};

REGISTER_COMPONENT(SampleOfferPopup)

class OfferNoticesTest : public AppTest {
 protected:
  void Boot() {
    SampleOfferPopup::opened.clear();
    BootToMenu([] {
      ForgetOffers();
      for (const char* popup :
           {"PopupBundle", "PopupContinuousBundle", "PopupStarterPack", "PopupMonthlyPass", "PopupCards"}) {
        AddTemplate(popup, R"({"style": "window", "SampleOfferPopup": {}})");
      }
      Player().DailyLoginRoammingData->timeShowPopupInMainMenu = TimeManager::Instance().EndTimeOfDaySeconds();
      // He has been told about his worlds.
      CampaignRoammingData& campaign = *Player().CampaignRoammingData;
      campaign.WorldUnlock = 4;
      for (int world = 1; world <= 4; ++world) campaign.SetShowedUI(world);
    });
  }
  /// Newly opened features are announced too.
  void CloseEverything() {
    // Closing one popup lets the next in the queue open, so a single back is not enough. Six
    // rounds leave room for feature announcements among the offers.
    for (int popup = 0; popup < 6; ++popup) Play("wait 1 \n back \n wait 1");
  }
  static void Open(EFeature feature) {
    const auto table = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>();
    // Changes the row in the config table as well as the player's record. The feature must have a
    // row, since the result of the search is used unchecked.
    std::ranges::find(table->CacheFeatureUnlocks, feature, &FeatureRequirementUnlock::feature)->is_active = true;
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  /// Lets an announcement run, and closes what it opens.
  template <class Notice, class... Arguments>
  void Show(Arguments... arguments) {
    // The one back below closes one popup; a notice that opens two needs another from the caller.
    QueueNotify<Notice>(std::move(arguments)...);
    Play("wait 1 \n back \n wait 1");
  }
  // Hands over the log and leaves an empty one behind.
  static std::vector<std::string> Opened() { return std::exchange(SampleOfferPopup::opened, {}); }
};

TEST_F(OfferNoticesTest, OneVisitShowsTheTwoGreatestOffersAndTheNextVisitTheThird) {
  Boot();
  CloseEverything();
  EXPECT_EQ(Opened(), (std::vector<std::string>{"bundle_world_2", "bundle_world_1"}));
  EXPECT_FALSE(Player().ShopRoammingData->GetBundleUserData("bundle_world_0").isFirstShowPopup);
  // The message starts a new visit, with room for two more offers. One is left to show, so the
  // visit after that opens nothing.
  Bus::Publish(CheckAndShowPopupBundleMainMenu{});
  Play("wait 1 \n back \n wait 1");
  EXPECT_EQ(Opened(), std::vector<std::string>{"bundle_world_0"});
  Bus::Publish(CheckAndShowPopupBundleMainMenu{});
  Play("wait 1");
  EXPECT_TRUE(Opened().empty());
}

TEST_F(OfferNoticesTest, WhatWaitsAsTheNextVisitBeginsCountsWithIt) {
  Boot();
  // Goes on until the first offer is up, while the second still waits in the queue.
  for (int popup = 0; popup < 6 && SampleOfferPopup::opened.empty(); ++popup) Play("back \n wait 1");
  Bus::Publish(CheckAndShowPopupBundleMainMenu{});
  CloseEverything();
  // The second offer is counted with the new visit, which leaves room for one more: 1 + 2 gives
  // all three, and none comes twice.
  EXPECT_EQ(Opened(), (std::vector<std::string>{"bundle_world_2", "bundle_world_1", "bundle_world_0"}));
}

TEST_F(OfferNoticesTest, TheOthersWaitBeforeTheyComeBack) {
  Boot();
  CloseEverything();
  // Drops the bundles logged during the boot, so that they do not mix with the offers below.
  Opened();
  Player().StarterPackRoammingData->NextTimeShow = 0;
  for (const EFeature feature : {EFeature::Starter_Pack, EFeature::SkipAds, EFeature::Shop}) Open(feature);
  const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
  const auto packs = offers->MonthlyPacks;
  // The second round must add nothing. Its BundleShareData is new, so what holds the pass back is
  // not kept in there.
  for (int visit = 0; visit < 2; ++visit) {
    Show<NotifyPopupStarterPack>();
    Show<NotifyPopupCards>();
    Show<NotifyPopupMonthlyPass>(packs, std::make_shared<BundleShareData>());
  }
  EXPECT_EQ(Opened(), (std::vector<std::string>{"PopupStarterPack", "PopupCards", "PopupMonthlyPass"}));
  Show<NotifyPopupMonthlyPass>(packs, std::make_shared<BundleShareData>(2));
  EXPECT_TRUE(Opened().empty());

  Player().AccountRoamingData->level = 10;
  offers->CheckConditionBundle();
  Show<NotifyPopupContinuousBundle>();
  // Two trails are on offer and each opens a popup, so a second one has to be closed.
  Play("back \n wait 1");
  EXPECT_EQ(Opened(), std::vector<std::string>(2, "PopupContinuousBundle"));
  // The popup notes its season.
  for (const auto& trail : offers->ContinuousBundle) trail->UserData().ShowedInMainMenu = trail->UserData().SeasonId;
  Show<NotifyPopupContinuousBundle>();
  EXPECT_TRUE(Opened().empty());
  // Fourteen days on, the noted seasons are no longer the current ones, and both trails announce
  // themselves again.
  TimeManager::Instance().AddTimeServer(14 * TimeManager::TIME_SECONDS_OF_DAY);
  Show<NotifyPopupContinuousBundle>();
  Play("back \n wait 1");
  EXPECT_EQ(Opened(), std::vector<std::string>(2, "PopupContinuousBundle"));
}

}  // namespace
