/*
 * Requests rewarded videos through AdManager while a scripted player handles the ad card, then
 * checks the answers, the saved ad counters and the reports held by the local clients. The fixture
 * loads the tables before any test body runs; a test that wants a video must then initialise the
 * manager and give it time to load one. The last test skips the videos and feeds finished ads
 * straight into the counters, which live in the player's shop record.
 */
#include "services/ads/ad_manager.h"

#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/shop_record.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/services/analytics_client.h"
#include "platform/services/attribution_client.h"
#include "platform/services/local_mediation_client.h"
#include "services/ads/ad_service_settings.h"
#include "support/playtest_test.h"

namespace {

class AdManagerTest : public PlaytestTest {
 protected:
  using Answers = std::vector<std::pair<bool, AdsType>>;

  AdManagerTest() {
    Start([](const LaunchOptions&) {});
    Await(ConfigUtils::PreLoadFirst());
  }

  // Adds an entry when the callback runs, so `answers` keeps the order of the replies, not of the
  // requests, and a request without a reply leaves no entry.
  void Ask(AdsType type) {
    AdManager::Instance()->ShowRewardedVideo(
        type, [this](bool watched, AdsType answered) { answers.emplace_back(watched, answered); });
  }
  void WaitForAnAd() {
    AdManager::Instance()->Init();
    Play("wait 1.2");
  }
  static MegaAdsUserData& Ladder() { return PlayerData::Manager().ShopRoammingData->megaAdsUserData; }

  Answers answers;
};

TEST_F(AdManagerTest, AFinishedVideoIsRewardedAndReportedOnceEvenWhileTheGameStandsStill) {
  AdManager::Instance()->Init();
  Play("wait 0.9");
  EXPECT_TRUE(AdManager::Instance()->IsInit);
  // The manager is initialised after 0.9 s but has no ad loaded yet, so this request is refused.
  // The next 0.3 s complete the 1.2 s that `WaitForAnAd` allows.
  Ask(AdsType::ShopGem);
  Play("wait 0.3");
  Clock::SetTimeScale(0);
  Ask(AdsType::ShopCoin);
  // Refused because the ShopCoin video is still open, so this answer comes before that of the
  // earlier request.
  Ask(AdsType::Revive);
  Play("wait-for AdCard/Claim 4 \n tap Claim \n wait-gone AdCard \n wait 0.1");
  EXPECT_TRUE(Audio::IsPaused());
  Play("wait 0.6");
  EXPECT_FALSE(Audio::IsPaused());
  EXPECT_EQ(answers, (Answers{{false, AdsType::ShopGem}, {false, AdsType::Revive}, {true, AdsType::ShopCoin}}));
  EXPECT_EQ(Ladder().adsCount, 1);

  const auto& reports = Global<LocalAnalyticsClient>().log.recent;
  ASSERT_EQ(reports.size(), 4);
  EXPECT_EQ(reports[0].Dump(), R"({"event":"ad_revenue_sdk","parameters":{"placement_type":"ShopCoin","ad_format":)"
                               R"("video_rewarded","ad_network":"Local","currency":"USD","value_revenue":"0.002"}})");
  EXPECT_EQ(reports[1]["event"], Json("ad_impression_sdk"));
  EXPECT_EQ(Global<LocalAttributionClient>().log.recent.size(), 1);
  EXPECT_EQ(PlayerData::Manager().AnalyticsRoamingData->adCount, 1);
  EXPECT_EQ(PlayerData::Manager().AnalyticsRoamingData->adRevenue, 0.002);
}

TEST_F(AdManagerTest, ADismissedVideoNeverAnswersAndAFailedOneSaysNo) {
  WaitForAnAd();
  Ask(AdsType::ShopGem);
  Play("wait 1 \n tap AdCard/Button (Close) \n wait 0.1");
  Ask(AdsType::ShopCoin);
  Play("wait-for AdCard \n back \n wait-gone AdCard \n wait 0.1");
  EXPECT_TRUE(answers.empty());

  Global<LocalMediationClient>().conditions.failing = true;
  Ask(AdsType::Revive);
  Play("wait 10");
  EXPECT_EQ(answers, (Answers{{false, AdsType::Revive}}));
  EXPECT_EQ(Ladder().adsCount, 0);

  Global<LocalMediationClient>().conditions.failing = false;
  WaitForAnAd();
  Ask(AdsType::Revive);
  Play("expect AdCard");
}

TEST_F(AdManagerTest, WithoutARewardedUnitTheAnswerIsNo) {
  // Has to be cleared before `Init`. No step runs between the request and the check, so the
  // refusal must arrive within the call.
  AdServiceSettings::Instance().androidMaxApplovinRewardedVideoUnitId.clear();
  WaitForAnAd();
  Ask(AdsType::ShopGem);
  EXPECT_EQ(answers, (Answers{{false, AdsType::ShopGem}}));
}

TEST_F(AdManagerTest, TenAdsFillAChestThatOutlastsTheDay) {
  for (int i = 0; i < 12; ++i) AdManager::Instance()->HandleMegaAd(i < 3 ? AdsType::MegaAds : AdsType::Revive);
  const auto counters = [] {
    const MegaAdsUserData& ladder = Ladder();
    return std::array{ladder.adsCount, ladder.currentMilestone, ladder.megaAdsMilestone, ladder.megaChestCountToday,
                      ladder.megaChestStackToClaim};
  };
  // Of twelve ads, ten fill a chest and 12 - 10 = 2 count towards the next. The 3 matches the
  // three ads of type MegaAds.
  EXPECT_EQ(counters(), (std::array{2, 10, 3, 1, 1}));
  const size_t steps = Ladder().randomRewards.size();
  EXPECT_EQ(steps, 6);

  Clock::ShiftDate(86400);
  AdManager::Instance()->HandleMegaAd(AdsType::Revive);
  // The first ad of the new day starts the daily counters over, while the chest still to be
  // claimed stays at 1.
  EXPECT_EQ(counters(), (std::array{1, 1, 0, 0, 1}));
  ASSERT_EQ(Ladder().unclaimedRewards.size(), 3);
  EXPECT_EQ(Ladder().randomRewards.size(), steps);

  // Copied before nine more ads bring the day to ten, to show that the earlier unclaimed items
  // keep their places at the front.
  const ItemList earlier = Ladder().unclaimedRewards;
  for (int i = 0; i < 9; ++i) AdManager::Instance()->HandleMegaAd(AdsType::Revive);
  for (size_t i = 0; i < earlier.size(); ++i) EXPECT_TRUE(Ladder().unclaimedRewards.at(i)->IsSameItem(earlier[i]));
}

}  // namespace
