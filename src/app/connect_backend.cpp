/*
 * Sets up the connection between the game and its back end at start. It first settles the address,
 * served in process or over the network, then hands it to the client, and last fills in the
 * callbacks through which the cloud save, the popups and the server code reach services and
 * windows. The callbacks look up their targets when called, not here.
 */
#include "app/connect_backend.h"

#include "app/boot/save_recovery.h"
#include "backend/local_backend.h"
#include "domain/cloud/cloud_save.h"
#include "platform/core/paths.h"
#include "platform/net/curl_transport.h"
#include "platform/services/game_backend_client.h"
#include "platform/services/online_services.h"
#include "server/auth/auth_service.h"
#include "server/cloud/cloud_settings.h"
#include "server/cloud/server_hooks.h"
#include "server/title/server_manager.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/system_popup_manager.h"
#include "ui/framework/popup_utility.h"

namespace {

void ShowBanNotice(std::string id) {
  constexpr int kPriority = SystemPopupPriority::PopupNoticeBanUser;
  // Without a navigator there is nowhere to show the notice, and it is dropped.
  if (const auto navigator = ScreenNavigator::Instance()) {
    navigator->ShowSystemPopup("PopupNoticeBanUser", kPriority, {id, kPriority});
  }
}

}  // namespace

void ConnectBackend(std::string backendUrl) {
  AzureFunctionSettings& settings = AzureFunctionSettings::Instance();
  if (backendUrl.empty()) {
    LocalBackend::ServeInProcess(settings.URL, Paths::Data());
  } else {
    // The stored address ends in exactly one added slash at most: "host/api" becomes "host/api/",
    // and "host/api/" stays.
    settings.URL = backendUrl.ends_with('/') ? backendUrl : backendUrl + '/';
    Http::Route(settings.URL, std::make_shared<CurlTransport>());
  }
  GameBackendClient& client = GameBackendClient::Instance();
  // Has to follow the branch above, which may still change the URL.
  client.baseUrl = settings.URL;
  client.titleId = settings.titleId;

  CloudSaveServices& cloudSave = Global<CloudSaveServices>();
  cloudSave.client = client;
  cloudSave.CheckAuthenticated = [](auto byPass, auto notByPass) {
    PlayFabAuthService::Instance().CheckAuthenticated(byPass, notByPass);
  };
  cloudSave.remindOfChoice = RemindOfCloudSave;

  PopupServices& popups = Global<PopupServices>();
  popups.checkTime = [](bool isAwaited) {
    ServerManager::Instance()->KeepCheckingTime();
    if (isAwaited) ServerManager::Instance()->CheckTime().Forget();  // The next attempt may be a minute away.
  };
  popups.startOnlineServices = [] { OnlineServices::Instance().Initialize().Forget(); };

  Global<ServerHooks>() = {
      .showToast = [](std::string message) { PopupUtility::ShowToastMessage(message).Forget(); },
      .showBanNotice = ShowBanNotice,
      .connectInternet = [] { return PopupUtility::ConnectInternet(false, true); },
  };
}
