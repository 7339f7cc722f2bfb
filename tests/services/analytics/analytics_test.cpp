/*
 * Checks what the analytics calls send and what they save with the player. Calls go to a local
 * client whose recent reports the fixture searches, and to the player's analytics record, which
 * must survive a relaunch. Some tests also launch the data gatherer, which reports device, day and
 * online time as focus, pause and the clock change. The last two connect the clients through
 * FirebaseInitializer, which finishes some steps after the call and raises its callback if it
 * succeeds.
 */
#include "config/enums/game_mode.h"
#include "config/enums/tutorial_types.h"
#include "config/setup/game_setup.h"
#include "domain/player/persistence_data_manager.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "platform/core/clock.h"
#include "platform/services/analytics_client.h"
#include "platform/services/crash_report_client.h"
#include "platform/storage/files.h"
#include "services/analytics/analytics_data_gatherer.h"
#include "services/analytics/analytics_initializer.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/tracking_settings.h"
#include "support/player_test.h"

namespace {

namespace Analytics = ZQAnalyticsService;

class AnalyticsTest : public PlayerTest {
 protected:
  static LocalAnalyticsClient& Client() { return Global<LocalAnalyticsClient>(); }
  static std::string LastParameters() { return Client().log.recent.back().At("parameters").Dump(); }
  // Searches from the newest report back, so a property sent several times gives its latest value.
  // A property that was not sent gives "unsent", which makes a failed check easy to read.
  static std::string Property(const char* name) {
    for (const Json& report : Client().log.recent | std::views::reverse) {
      if (report["property"] == Json(name)) return report["value"].AsString();
    }
    return "unsent";
  }

  // Has to be called again after each `Relaunch`, as the tests below do, to have a gatherer
  // running. The step lets the new objects begin their work.
  void Launch() {
    Make<PersistenceDataManager>();
    Make<ZQAnalyticsDataGatherer>();
    Step();
  }
};

TEST_F(AnalyticsTest, AnEventIsItsOwnParametersThenTheCallersThenTheSchemas) {
  using enum TrackingTypeSchema;
  // The defaults fill in what the call leaves out. The caller's season of 2 wins over the 9 and
  // appears once, big needs more than 32 bits, and bad is dropped with an error because 1.5 is no
  // whole number.
  TrackingEventServiceSettings::Instance()._trackingSchemas = {{"earn_currency",
                                                                {{"season", Int, "9"},
                                                                 {"big", Long, "5000000000"},
                                                                 {"bad", Int, "1.5"},
                                                                 {"half", Float, "0.5"},
                                                                 {"blank", String, ""},
                                                                 {"thing", TrackingTypeSchema::Object, "x"}}}};
  AllowError("The default \"1.5\" of bad");
  Analytics::earn_currency("", "gem", "currency", 20, {{"season", 2}});
  EXPECT_EQ(LastParameters(), R"({"source":null,"item_name":"gem","value":20,"item_category_name":"currency",)"
                              R"("season":2,"big":5000000000,"half":0.5,"blank":null,"thing":null})");

  // The middle rune is absent and is reported with the id 0, so the three rune columns keep their
  // places.
  Analytics::battle_info("run", 0, 1, 1, 1, 1, "", 1, 2, 3, 4, 5, 6, {{{7}}, std::nullopt, {{9}}}, {{"more", "x"}});
  EXPECT_TRUE(LastParameters().ends_with(R"("orb_id":6,"rune_1_id":7,"rune_2_id":0,"rune_3_id":9,"more":"x"})"));
  // A value without a name in the enumeration is reported as its number, written as text.
  Analytics::button_click(static_cast<ButtonClickCategory>(30), "shop", 1);
  EXPECT_EQ(LastParameters(), R"({"category":"30","name":"shop","id":1})");
}

TEST_F(AnalyticsTest, SourcesSpellEnumerationsAsTheReportsExpect) {
  using namespace ZQAnalyticsServiceSource;
  // An underscore goes before each capital that follows a small letter, so PvP becomes pv_p. The
  // other two sources keep the enumerator's own spelling.
  EXPECT_EQ(RewardVictoryTracking(GameMode::ArenaPvP), "win_game_arena_pv_p");
  EXPECT_EQ(GetTutorialSource(ETutorialCategory::Hero_Gacha, 2), "Tutorial_Hero_Gacha_2");
  EXPECT_EQ(JoinCommunitySource(Community::FbGroup), "joined_community_FbGroup");
}

TEST_F(AnalyticsTest, TheCampaignPositionOnlyGrows) {
  Analytics::set_campaign_current(2, 5);
  Analytics::set_campaign_current(2, 5);
  Analytics::set_campaign_current(1, 9);
  EXPECT_EQ(Client().log.recent.size(), 1);
  // 3005 fits (2 + 1) * 1000 + 5. By the same rule the third call gives 2009, which is lower and
  // ignored, and the repeated second call sends nothing either.
  EXPECT_EQ(Property("campaign_current"), "3005");
  EXPECT_EQ(Saved(Player().AnalyticsRoamingData)["campaignCurrent"], Json(3005));
}

TEST_F(AnalyticsTest, AnExemptPlayerSendsNothingButStillHasTheTimeCounted) {
  // Switched off before the launch, because the gatherer sends properties as soon as it starts.
  Analytics::isEnableAnalytics() = false;
  Launch();
  Analytics::tutorial_step("jump");
  Analytics::set_user_id("someone");
  Clock::ShiftDate(60);
  engine->SetFocused(false);
  EXPECT_TRUE(Client().log.recent.empty());
  EXPECT_EQ(Saved(Player().AnalyticsRoamingData)["onlineTime"], Json(60));
  EXPECT_EQ(Player().AnalyticsRoamingData->campaignCurrent, 0);
}

TEST_F(AnalyticsTest, OnlyTimeInFrontCountsAndEachDayOnce) {
  Launch();
  EXPECT_EQ(Client().log.recent.front()["property"], Json("device_id"));
  const int days = Player().AnalyticsRoamingData->dayPlayed;
  Clock::ShiftDate(60);
  engine->SetFocused(false);
  EXPECT_EQ(Property("online_time"), "60");
  // These 600 seconds pass without focus and the next 600 while paused, so neither counts. The
  // total is the first 60 seconds plus the 5 after the return.
  Clock::ShiftDate(600);
  engine->SetPaused(true);
  Clock::ShiftDate(600);
  engine->SetPaused(false);
  engine->SetFocused(true);
  Clock::ShiftDate(5);

  Relaunch();
  Launch();
  EXPECT_EQ(Property("online_time"), "65");
  EXPECT_EQ(Property("day_played"), std::to_string(days));
  Relaunch(3 * 86400);
  Launch();
  // Three days pass but the game is opened on one of them, so the count rises by one.
  EXPECT_EQ(Property("day_played"), std::to_string(days + 1));
}

TEST_F(AnalyticsTest, TheClientsAreReadyUnlessADependencyIsKnownToBeMissing) {
  using enum DependencyStatus;
  AllowError("UnavailableOther: UnavailableOther");
  AllowError("unresolved: UnavailableMissing");
  // Fails in all four cases, two of which still become ready: crash reporting does not hold back
  // the start.
  Global<LocalCrashReportClient>().failing = true;
  int raised = 0;
  FirebaseInitializer::callbackFirebaseInit().Subscribe([&] { ++raised; });
  // The first row names the tuple type, which lets the other rows be plain braces. An unclear
  // dependency status logs an error but still counts as ready; a missing one, or a failing
  // analytics client, does not.
  for (const auto& [status, failing, ready] : {std::tuple(Available, false, true),
                                               {UnavailableMissing, false, false},
                                               {UnavailableOther, false, true},
                                               {Available, true, false}}) {
    raised = 0;
    Client().dependencies = status;
    Client().log.conditions.failing = failing;
    FirebaseInitializer::ConnectFirebase();
    // Connecting again clears the earlier result at once, so a success from the previous row
    // cannot pass for this one.
    EXPECT_FALSE(FirebaseInitializer::IsInitialized());
    Step(5);
    EXPECT_EQ(FirebaseInitializer::IsInitialized(), ready) << EnumName(status);
    // `ready` compares as 0 or 1, so the callback must come exactly once on success and not at all
    // otherwise.
    EXPECT_EQ(raised, ready);
  }
}

TEST_F(AnalyticsTest, ReportsReachACappedFileOnceCollectionIsOn) {
  const auto content = [](const char* name) { return Files::Read(Files::InDataFolder(name)).value_or(""); };
  Analytics::redeem_code("early");
  EXPECT_EQ(content("analytics.jsonl"), "");
  GameSetup::Instance()->isAnalyticsEnable = true;
  FirebaseInitializer::ConnectFirebase();
  Step(5);
  // The event sent before collection was on has been kept and is written once the connection is
  // made.
  EXPECT_NE(content("analytics.jsonl").find("early"), std::string::npos);

  // A hundred codes exceed 1000 bytes, so older reports move to the .old file, which keeps to the
  // same limit, and the newest, code99, stays in the current one.
  Client().log.maxFileBytes = 1000;
  for (int i = 0; i < 100; ++i) Analytics::redeem_code("code" + std::to_string(i));
  EXPECT_LE(content("analytics.jsonl").size(), 1000);
  EXPECT_LE(content("analytics.jsonl.old").size(), 1000);
  EXPECT_NE(content("analytics.jsonl").find("code99"), std::string::npos);

  Client().SetCollectionEnabled(false);
  Analytics::redeem_code("private");
  EXPECT_EQ(content("analytics.jsonl").find("private"), std::string::npos);
}

}  // namespace
