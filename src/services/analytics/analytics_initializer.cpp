/*
 * Brings up the remote services in one background task and records the outcome in the global
 * RemoteServices. Connect awaits the dependency check and the remote-config setup, switches on the
 * other clients, then sets isReady and raises the ready event. An exception on the way ends the
 * task with isReady still false and no event.
 */
#include "services/analytics/analytics_initializer.h"

#include "config/remote/remote_config_service.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/services/analytics_client.h"
#include "platform/services/attribution_client.h"
#include "platform/services/crash_report_client.h"
#include "platform/services/remote_config_client.h"

namespace {

constexpr int kFetchTimeoutMs = 3000;

// Keeps its exceptions to itself, because one that escaped into Connect would stop the ready event
// from being raised.
void NamePlayerInCrashReports() {
  try {
    CrashReportClient().SetUserId(PlayerData::Manager().AccountRoamingData->userId);
  } catch (const std::exception&) {
    // A report without a name is still a report.
  }
}

Task<> Connect() {
  RemoteServices& services = Global<RemoteServices>();
  services.isReady = false;
  DependencyStatus status{};
  try {
    status = co_await AnalyticsClient().CheckAndFixDependencies();
    co_await RemoteConfigClient().Configure(kFetchTimeoutMs, 0);
    AnalyticsClient().SetCollectionEnabled(GameSetup::Instance()->isAnalyticsEnable);
    AttributionClient().Initialize();
    AnalyticsClient().SetConsent(
        {.analyticsStorage = true, .adStorage = true, .adPersonalization = true, .adUserData = true});
    if (status == DependencyStatus::Available) CrashReportClient().SetUncaughtErrorsFatal(false);
  } catch (const std::exception&) {
    co_return;  // The game plays without these services.
  }

  // UnavailableOther is let through: it is logged and the player is not named in crash reports,
  // yet the services still count as ready. Other failures end here.
  if (status != DependencyStatus::Available && status != DependencyStatus::UnavailableOther) {
    Log::Error("The analytics client's dependencies are unresolved: {}", status);
    co_return;
  }
  // Set before the event is raised, so that a listener that asks IsInitialized gets true.
  services.isReady = true;
  if (status == DependencyStatus::Available) {
    NamePlayerInCrashReports();
  } else {
    Log::Error("UnavailableOther: {}", status);
  }
  services.ready();
}

}  // namespace

void FirebaseInitializer::ConnectFirebase() { Connect().Forget(); }

bool FirebaseInitializer::IsInitialized() { return Global<RemoteServices>().isReady; }

Event<>& FirebaseInitializer::callbackFirebaseInit() { return Global<RemoteServices>().ready; }
