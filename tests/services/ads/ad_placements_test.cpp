/*
 * Tests the layers beneath the ad manager: the cooldowns that time a reload, the wrappers that
 * request ads by themselves, the service that builds placements from the settings, and the null
 * adapter. A cooldown takes a request and later raises OnRequest, on which the wrapper loads its
 * placement again. Results come back through events, so the tests subscribe before they show an ad
 * and collect what they hear in local variables.
 */
#include "platform/core/clock.h"
#include "platform/scene/scenes.h"
#include "platform/services/ad_card.h"
#include "platform/services/local_mediation_client.h"
#include "services/ads/ad_decorators.h"
#include "services/ads/ad_service.h"
#include "services/ads/ad_service_settings.h"
#include "services/ads/mediation_adapter.h"
#include "services/ads/null_placements.h"
#include "support/engine_test.h"

namespace {

class AdPlacementTest : public EngineTest {
 protected:
  static LocalMediationClient& Client() { return Global<LocalMediationClient>(); }

  // Destroying the card's owner stands for the player closing the ad. The steps before it let the
  // card appear, and those after it let the closing take effect.
  void WatchAndClose() {
    Step(2);
    Scenes::FindComponent<AdCard>()->Owner().Destroy();
    Step(3);
  }
};

TEST_F(AdPlacementTest, FailedLoadsWaitEverLongerUntilOneSucceeds) {
  ExponentialCooldown strategy(3, 2);
  MaxApplovinInterstitial placement("unit");
  AutoRequestInterstitial ad(strategy, placement);
  std::vector<long> seconds;
  ad.OnLoadFailed.Subscribe([&](const AdError& error) {
    EXPECT_EQ(error.ErrorCode, AdErrorCode::NoInternet);
    EXPECT_FALSE(error.Placement);
    seconds.push_back(std::lround(Clock::Time()));
  });
  Network::SetOffline(true);
  ad.Load();
  Run(23);
  // The first load fails at once, then the waits are 2, 4, 8 and 8 seconds: powers of the base 2,
  // with the exponent capped at 3. That gives failures at 0, 2, 6, 14 and 22.
  EXPECT_EQ(seconds, (std::vector<long>{0, 2, 6, 14, 22}));

  Network::SetOffline(false);
  ASSERT_TRUE(RunUntil([&] { return ad.IsReady(); }));
  const double start = Clock::Time();
  bool signalled = false;
  strategy.OnRequest.Subscribe([&] { signalled = true; });
  // The successful load has reset the strategy, so this wait is back to 2 seconds instead of 8.
  strategy.Request();
  RunUntil([&] { return signalled; });
  EXPECT_NEAR(Clock::Time() - start, 2, 0.05);
}

TEST_F(AdPlacementTest, AWaitTakesOneRequestCountsGameTimeAndEndsForGoodWhenCancelled) {
  FixedCooldown strategy(0.5f);
  int signals = 0;
  strategy.OnRequest.Subscribe([&] { ++signals; });
  Clock::SetTimeScale(0);
  strategy.Request();
  // A second request during a running wait is absorbed: two seconds of game time, four times the
  // cooldown, bring one signal and not two.
  strategy.Request();
  Run(1);
  EXPECT_EQ(signals, 0);
  Clock::SetTimeScale(1);
  Run(2);
  EXPECT_EQ(signals, 1);
  strategy.Cancel();
  strategy.Request();
  Run(2);
  EXPECT_EQ(signals, 1);
}

TEST_F(AdPlacementTest, BannersAndInterstitialsLoadShowAndReportWhenTheyAreSetUp) {
  AdServiceSettings& settings = AdServiceSettings::Instance();
  // The unit ids and the position are set before the service starts, as it sets up its placements
  // from them.
  settings.androidMaxApplovinBannerUnitId = "B";
  settings.androidMaxApplovinInterstitialUnitId = "I";
  settings.bannerPosition = BannerPosition::Top;
  Client().revenuePerView = 2;
  AdService service;
  Await(service.Start());
  std::vector<std::string> impressions;
  const auto note = [&](const ImpressionData& impression) { impressions.push_back(impression.ToString()); };
  service.Banner->OnImpressionSuccess.Subscribe(note);
  service.Interstitial->OnImpressionSuccess.Subscribe(note);
  Run(1.1);

  EXPECT_EQ(Client().banners.at("B").position, MediationPosition::TopCenter);
  service.Banner->Show();
  service.Interstitial->Show(MakeAdPlacement("P"));
  EXPECT_FALSE(service.Interstitial->IsReady());
  WatchAndClose();
  EXPECT_TRUE(service.Interstitial->IsReady());
  // The interstitial carries the location given to `Show`, P, while the banner, shown without one,
  // reports Banner.
  EXPECT_EQ(impressions, (std::vector<std::string>{"Impression Data: Max Local B Banner Banner 2 USD",
                                                   "Impression Data: Max Local I Interstitial P 2 USD"}));
}

TEST_F(AdPlacementTest, AnAppOpenAdReloadsAfterAFailedShowAndKeepsClicksAndRevenueToItself) {
  // With a cooldown of 100 seconds, the reload that follows the failed show cannot be a retry that
  // waited for the strategy.
  FixedCooldown strategy(100);
  MaxApplovinAppOpen placement("unit");
  AutoRequestAppOpen ad(strategy, placement);
  std::string story;
  ad.OnShowFailed.Subscribe([&] { story += "failed "; });
  ad.OnShowSucceeded.Subscribe([&](const AdPlacementPtr& shown) { story += shown->Location; });
  ad.OnClicked.Subscribe([&] { story += " clicked"; });
  ad.OnImpressionSuccess.Subscribe([&] { story += " paid"; });
  ad.OnClosed.Subscribe([&] { story += " closed"; });
  ad.Show();
  Step(3);
  ad.Show();
  Scenes::FindComponent<AdCard>()->onClicked();
  WatchAndClose();
  // The click and the revenue reach the client but not this wrapper's events, so neither "
  // clicked" nor " paid" appears.
  EXPECT_EQ(story, "failed AppOpen closed");
}

TEST_F(AdPlacementTest, WithoutABackEndEveryShowEndsAtOnce) {
  NullAdAdapter adapter;
  const AdPlacementPtr placement = MakeAdPlacement("P");
  int ended = 0;
  adapter.Initialize([&](bool ready) { ended += ready; });
  adapter.RewardVideo->OnRewarded.Subscribe([&](const AdPlacementPtr& given) { ended += given == placement; });
  adapter.Interstitial->OnClosed.Subscribe([&] { ++ended; });
  adapter.AppOpen->OnClosed.Subscribe([&] { ++ended; });
  adapter.RewardVideo->Show(placement);
  adapter.Interstitial->Show(placement);
  adapter.AppOpen->Show();
  // One each for the ready adapter, the reward with the same placement, and the two closings. No
  // step runs in between, so all of them must happen inside the calls.
  EXPECT_EQ(ended, 4);
}

}  // namespace
