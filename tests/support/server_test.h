/*
 * Connects the game's clients to a LocalBackend in the same process by serving the client's base
 * address from a handler. A request is first recorded in sent, then answered from canned if a part
 * of its address matches, and otherwise by the back end. The constructor sets the addresses and
 * the handler before it initializes the online services, and SignIn then authenticates and
 * prepares the user models.
 */
#pragma once

#include "backend/local_backend.h"
#include "config/setup/game_setup.h"
#include "domain/cloud/cloud_save.h"
#include "platform/core/scope.h"
#include "platform/net/http.h"
#include "platform/services/game_backend_client.h"
#include "platform/services/online_services.h"
#include "server/auth/auth_service.h"
#include "server/cloud/server_hooks.h"
#include "server/cloud/server_services.h"
#include "server/sync/user_models_services.h"
#include "server/title/server_manager.h"
#include "support/player_test.h"

/// A test in which the real clients talk to the real back end, inside the process. Nobody is signed in yet.
class ServerTest : public PlayerTest {
 protected:
  struct Owner : Object, IUserModelsOwner {
    ActionPermission GetUserPermission() const override { return ActionPermission::NormalPlayer; }
    UserPowerModels GetProfilePower() override { return {120, 1500}; }
  };

  ServerTest() {
    GameSetup::Instance()->UserServerEnable = GameSetup::Instance()->BossRaidServerEnable = true;
    Client().baseUrl = AzureFunctionSettings::Instance().URL;
    Client().titleId = AzureFunctionSettings::Instance().titleId;
    Http::Serve(Client().baseUrl, [this](const HttpRequest& request) {
      sent.push_back(request);
      for (const auto& [part, reply] : canned) {
        // A canned reply keeps the request from the back end. The map is ordered by key, so if
        // several parts match, the first in that order answers.
        if (Strings::Contains(request.url, part)) return reply;
      }
      return backend.Handle(request);
    });
    Global<CloudSaveServices>() = {
        Client(), [](auto yes, auto no) { PlayFabAuthService::Instance().CheckAuthenticated(yes, no); }};
    Global<ServerHooks>().showBanNotice = [this](std::string) { ++banNotices; };
    Await(OnlineServices::Instance().Initialize());
    RegisterServerServices(scope);
    scope.Register<IUserModelsOwner, Owner>();
    Users().Inject();
  }

  void TearDown() override {
    // Disposes the services while the engine still runs; the base class then quits it.
    scope.Dispose();
    PlayerTest::TearDown();
  }

  static GameBackendClient& Client() { return GameBackendClient::Instance(); }
  UserModelsServices& Users() { return *scope.Resolve<UserModelsServices>(); }

  void SignIn() {
    // If this fails, the function returns here and the models are not requested.
    ASSERT_TRUE(Await(ServerManager::Instance()->Authenticate()));
    ASSERT_TRUE(Await(Users().CheckAndInitUserModels()));
  }

  int CountSent(std::string_view part) const {
    return std::ranges::count_if(sent,
                                 [&](const HttpRequest& request) { return Strings::Contains(request.url, part); });
  }

  // The back end's date is kStartTicks plus these two offsets, apart from the engine's clock, so
  // it stands still until a test changes one. With daysLater at 1 it reads 6 January 2026, 12:00
  // UTC.
  std::atomic<int> daysLater = 0;
  std::atomic<int> secondsLater = 0;
  LocalBackend backend{dataFolder, [this] {
                         const DateTime start = DateTime::FromTicks(kStartTicks, DateTimeKind::Utc);
                         return start.AddDays(daysLater).AddSeconds(secondsLater);
                       }};
  Scope scope;
  std::vector<HttpRequest> sent;
  std::map<std::string, HttpResponse> canned;  // answers in the back end's place, by a part of the address
  int banNotices = 0;
};
