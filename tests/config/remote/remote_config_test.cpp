/*
 * Puts a RemoteConfigService through its stages against a local client and checks which value a
 * key yields: nothing before the services are ready, then the default, the fetched value or the
 * cached one. Start creates the service and MakeReady raises the ready signal; the tests call them
 * in both orders, since either may come first. Success and error events append "+" and "-" to one
 * string, so a single comparison covers their number and their order. The last test checks a clock
 * that subtracts a plugin's offset.
 */
#include "config/remote/remote_config_service.h"
#include "config/remote/remote_config_settings.h"
#include "config/remote/unbiased_clock.h"
#include "config/setup/game_setup.h"
#include "platform/core/global.h"
#include "platform/services/remote_config_client.h"
#include "platform/services/time_plugin.h"
#include "platform/storage/files.h"
#include "support/engine_test.h"

namespace {

class RemoteConfigTest : public EngineTest {
 protected:
  void Start() {
    outcomes.clear();
    service = Make<RemoteConfigService>();
    service->OnFetchSuccess.Subscribe([this] { outcomes += "+"; });
    service->OnFetchError.Subscribe([this] { outcomes += "-"; });
    Step();
  }
  static void MakeReady() {
    Global<RemoteServices>().isReady = true;
    Global<RemoteServices>().ready();
  }
  static LocalRemoteConfigClient& Client() { return Global<LocalRemoteConfigClient>(); }
  int Reward() const { return service->GetValue("newbie_reward")->Int(); }

  Ref<RemoteConfigService> service;
  std::string outcomes;
};

TEST_F(RemoteConfigTest, AKeyReadsItsDefaultThenTheFetchedValueThenTheCachedOne) {
  Client().served = {{"newbie_reward", "1.9"}, {"rating", "false"}};
  Start();
  service->Fetch();
  EXPECT_FALSE(service->GetValue("newbie_reward"));

  MakeReady();
  // A repeated ready signal must not lead to a second event, so a single "+" is expected below.
  MakeReady();
  EXPECT_EQ(Reward(), 0);
  EXPECT_TRUE(service->GetValue("rating")->Boolean());
  Run(1);
  EXPECT_EQ(outcomes, "+");
  // The served "1.9" reads as 1 because Int drops the fraction.
  EXPECT_EQ(Reward(), 1);

  // The network is off after the restart, so the fetch fails and 1 can come only from what the
  // earlier run cached.
  Restart();
  Network::SetOffline(true);
  MakeReady();
  Start();
  Run(1);
  EXPECT_EQ(outcomes, "-");
  EXPECT_EQ(Reward(), 1);
  EXPECT_FALSE(service->GetValue("rating")->Boolean());
}

TEST_F(RemoteConfigTest, AFetchThatIsSlowOrBrokenKeepsTheValuesInForce) {
  RemoteConfigServiceSettings::Instance().automateFetching = false;
  Await(Client().Configure(3000, 0));
  MakeReady();
  Start();
  const auto fetch = [this](std::string_view file) {
    Files::WriteAtomically(Files::InDataFolder("remote_config.json"), file);
    service->Fetch();
    Run(3.5);
  };
  fetch(R"({"newbie_reward": 1e30, "users_qa": {"users": ["a"]}})");
  fetch("[broken");
  // The answer would now take longer than the 3.5 that Run covers. The second "-" therefore shows
  // that the fetch gives up by itself instead of staying open.
  Client().conditions.latency = 10;
  fetch(R"({"newbie_reward": 2})");
  EXPECT_EQ(outcomes, "+--");
  // 1e30 does not fit an int and is held at the maximum. Neither the broken text nor the late 2
  // has replaced it.
  EXPECT_EQ(Reward(), std::numeric_limits<int>::max());
  EXPECT_EQ(service->GetValue("users_qa")->String(), R"({"users":["a"]})");
}

TEST_F(RemoteConfigTest, TheTestServerBuildKeepsToItsDefaults) {
  GameSetup::Instance()->IsTestServer = true;
  RemoteConfigServiceSettings::Instance().Configs.push_back({"half", ConfigData::ValueType::Float, "2.5"});
  Client().served = {{"newbie_reward", "1"}};
  Start();
  MakeReady();
  // Success is expected without a Run, because this build has no fetch to wait for, and the served
  // 1 is ignored.
  EXPECT_EQ(outcomes, "+");
  EXPECT_EQ(Reward(), 0);
  EXPECT_EQ(service->GetValue("half")->Int(), 2);
  EXPECT_EQ(service->GetValue("rating")->String(), "True");
  EXPECT_EQ(service->GetValue("unknown")->String(), "");
  // An unknown key reads as empty text, but asking it for a number throws.
  EXPECT_THROW(service->GetValue("unknown")->Int(), std::invalid_argument);
}

TEST_F(RemoteConfigTest, AKeyOfTwoTypesEndsWithoutAnEvent) {
  // Other tests read this key as a boolean, so a second entry of type Int contradicts the first.
  // Neither event may follow.
  RemoteConfigServiceSettings::Instance().Configs.push_back({"rating", ConfigData::ValueType::Int, "1"});
  MakeReady();
  Start();
  Run(1);
  EXPECT_EQ(outcomes, "");
}

using UnbiasedClockTest = EngineTest;

TEST_F(UnbiasedClockTest, TakesOffWhatThePluginReports) {
  struct HourAhead : ITimePlugin {
    void onSessionStart() override {}
    void onSessionEnd() override {}
    int64_t timestampOffset() override { return 3600; }
  } plugin;
  UnbiasedClock clock;
  clock.SessionStart();
  EXPECT_EQ(clock.Now(), DateTime::Now());
  Global<TimePlugin>().installed = &plugin;
  clock.SessionStart();
  EXPECT_EQ(clock.Now(), DateTime::Now().AddHours(-1));
}

}  // namespace
