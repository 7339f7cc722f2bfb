/*
 * Signs the player in, fetches the title data and syncs the clock. `Authenticate` leads to
 * `Preload`, whose reply passes through `HandOut` to each config, while `CheckTime` deals with the
 * clock alone. `KeepCheckingTime` repeats both in a loop, and `isCheckingTime` keeps that to one
 * loop at a time. A ban stops these paths before any sign-in.
 */
#include "server/title/server_manager.h"

#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/bus.h"
#include "platform/services/game_backend_client.h"
#include "server/auth/auth_service.h"
#include "server/auth/authentication_view.h"
#include "server/auth/server_time.h"
#include "server/cloud/server_hooks.h"

REGISTER_COMPONENT(ServerManager)

namespace {

constexpr float kTitleDataSeconds = 5;
constexpr float kServerTimeSeconds = 10;
constexpr float kFirstWaitForTime = 1;
constexpr float kLongestWaitForTime = 60;

bool IsBanned() { return PlayerData::Manager().AccountRoamingData->isBanned; }

}  // namespace

void ServerManager::OnCreate() {
  Singleton::OnCreate();
  GameBackendClient::Instance().OnSessionEnded.Subscribe(this, &ServerManager::KeepCheckingTime);
}

Task<> ServerManager::Preload() {
  // A map that is not empty marks the fetch as done, so after a failure or an empty reply the next
  // call asks again.
  if (!BaseConfigServer::IsClientLoggedIn() || !TitleDataPlayfab->empty()) co_return;
  const TaskSource<> answered;
  GameBackendClient::Instance().GetTitleData(
      [self = Ref(this), answered](const GetTitleDataResult& result) {
        // The reply can arrive after the wait has ended, or even after this object is gone, hence
        // the check.
        if (self) self->HandOut(result.Data);
        answered.SetResult();
      },
      [answered](const BackendError& error) {
        LogTitleDataProblem(error.message);
        // A failure completes the wait too; otherwise the caller would sit out the full time.
        // Success, failure and timeout look alike to the caller, who has to look at the configs.
        answered.SetResult();
      });
  co_await FinishesWithin(answered.GetTask(), kTitleDataSeconds, TimeKind::Scaled);
}

void ServerManager::HandOut(TitleData data) {
  TitleDataPlayfab = std::make_shared<TitleData>(std::move(data));
  for (BaseConfigServer* config : Configs) {
    // Must come before `Preload`, which parses the map the config holds at that moment.
    config->SetDataPlayfab(TitleDataPlayfab);
    config->Preload();
  }
  Bus::Publish(OnRefreshMainMenu{});
}

Task<ResponsePtr> ServerManager::CheckTime() {
  if (!Network::IsReachable()) return Completed(SimpleResponse::BadResponse());
  if (TimeManager::Instance().IsSyncedTimeWithServer) return Completed(SimpleResponse::GoodResponse());
  return CheckTimeAsync();
}

Task<ResponsePtr> ServerManager::CheckTimeAsync() {
  if (IsBanned()) {
    ServerTime::FollowDevice();
    co_return SimpleResponse::BadResponse();
  }
  const TaskSource<> answered;
  PlayFabAuthService::Instance().CheckAuthenticated(
      [answered] { ServerTime::Sync([answered](bool) { answered.SetResult(); }); },
      [answered] {
        ServerTime::FollowDevice();
        answered.SetResult();
      });
  co_await FinishesWithin(answered.GetTask(), kServerTimeSeconds);
  // Asks the clock rather than the callback, because after a timeout no callback has run.
  const bool isSynced = TimeManager::Instance().IsSyncedTimeWithServer;
  co_return isSynced ? SimpleResponse::GoodResponse() : SimpleResponse::BadResponse();
}

void ServerManager::KeepCheckingTime() {
  // `exchange` sets the flag and tests its old value in one step, so a second call finds it set.
  if (!std::exchange(isCheckingTime, true)) CheckTimeUntilSynced().Forget();
}

Task<> ServerManager::CheckTimeUntilSynced() {
  // The waits are 1, 2, 4, 8, 16, 32 and then 60 seconds each time.
  for (float wait = kFirstWaitForTime; !IsBanned(); wait = std::min(2 * wait, kLongestWaitForTime)) {
    co_await Authenticate();
    co_await CheckTime();
    // A back end that refuses what follows the sign-in would be asked without end.
    co_await DelayUnscaled(wait, DestroyToken());
    // Checked after the wait, so a sign-in lost meanwhile keeps this loop going. That matters
    // because `KeepCheckingTime` does nothing while the flag is set.
    if (GameBackendClient::Instance().IsLoggedIn() && TimeManager::Instance().IsSyncedTimeWithServer) break;
  }
  isCheckingTime = false;
}

Task<bool> ServerManager::Authenticate() {
  // True here does not mean that there is a session: a banned player is let through without one.
  if (IsBanned()) co_return true;
  if (!Global<ServerHooks>().connectInternet()) co_return false;
  if (GameBackendClient::Instance().IsLoggedIn()) co_return true;
  co_await AuthenticationView::Instance()->Authenticate();
  if (!GameBackendClient::Instance().IsLoggedIn()) co_return false;
  // The result stays true even if the title data did not arrive.
  co_await Preload();
  co_return true;
}

void ServerManager::OnAppFocus(bool focused) {
  // The order matters: `IsBanned` reads the player data, so its existence is checked first.
  if (!focused || !PlayerData::ManagerOrNull() || IsBanned() || GameBackendClient::Instance().IsLoggedIn()) return;
  AuthenticationView::Instance()->Authenticate().Forget();
}
