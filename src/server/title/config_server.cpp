/*
 * Turns one entry of the title data, a map from key to JSON text, into a typed config. `Preload`
 * parses the map last handed to `SetDataPlayfab`, while `LoadData` first waits for the server
 * manager to fetch it. Both go through `Parse`, which gives the document to the subclass's `Read`.
 * Once `isLoadSuccessed` is set both return early, so their callers can ask as often as they like.
 */
#include "server/title/config_server.h"

#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/event_record.h"
#include "foundation/logging/debug.h"
#include "platform/services/game_backend_client.h"
#include "platform/services/online_services.h"
#include "server/auth/authentication_view.h"
#include "server/cloud/server_hooks.h"
#include "server/title/server_manager.h"

void LogTitleDataProblem(std::string_view message) { Debug::Log(fmt::format("<color=#FF0000>{}</color>", message)); }

void BaseConfigServer::Parse() {
  const auto text = PlayfabTitleDatas->find(Key());
  const Json document = text == PlayfabTitleDatas->end() ? Json() : Json::Parse(text->second);
  // A missing key and a JSON null both end here, before `Read`, so the config already held stays
  // untouched.
  if (document.IsNull()) throw std::runtime_error("Null value title server: " + Key());
  Read(document);
  // Set only after `Read` has returned, so an unreadable document leaves the config open to
  // another try.
  isLoadSuccessed = true;
  if (LoadSucceed) LoadSucceed();
  LoadCompleteData();
}

void BaseConfigServer::Preload() {
  if (isLoadSuccessed) return Debug::Log(Key() + " avaiable");
  if (!IsInitService(false)) return;
  try {
    Parse();
  } catch (const std::exception& error) {
    LogTitleDataProblem(error.what());
  }
}

Task<ResponsePtr> BaseConfigServer::LoadData() {
  if (isLoadSuccessed) co_return SimpleResponse::GoodResponse();
  if (!IsInitService(false)) co_return SimpleResponse::BadResponse();
  try {
    co_await ServerManager::Instance()->Preload();
    // If no reply came in time, the map is still empty and this throws, which gives `BadResponse`.
    Parse();
    // The fetch hands data to all configs, so loading any one of them may have brought a new
    // weekly season.
    const WeeklyEventConfigServer& weekly = ServerManager::Instance()->WeeklyEvent;
    if (weekly.IsLoadedEventConfig())
      PlayerData::Manager().EventRoammingData->CheckAndResetWeeklyEvent(weekly.GetSeason());
  } catch (const std::exception& error) {
    LogTitleDataProblem(error.what());
    co_return SimpleResponse::BadResponse();
  }
  co_return SimpleResponse::GoodResponse();
}

bool BaseConfigServer::IsInitService(bool showNoti) {
  const bool loggedIn = IsClientLoggedIn();
  if (loggedIn && OnlineServices::Instance().State() == OnlineServicesState::Initialized) return true;
  if (showNoti)
    Global<ServerHooks>().showToast(LocalizeUtils::GetLocalizeCommon(loggedIn ? "not_init_services" : "not_login"));
  // Signed out, there is nothing to start here, as `IsClientLoggedIn` has already begun the
  // sign-in.
  if (loggedIn) OnlineServices::Instance().Initialize().Forget();
  return false;
}

bool BaseConfigServer::IsClientLoggedIn() {
  // A banned player counts as signed out, and no sign-in is started.
  if (PlayerData::Manager().AccountRoamingData->isBanned) return false;
  if (GameBackendClient::Instance().IsLoggedIn()) return true;
  AuthenticationView::Instance()->Authenticate().Forget();
  return false;
}
