/*
 * Signs a player in against the back end, saves, relaunches the game and signs in again, to see
 * that the player's id and the cloud save both survive. ConnectBackend is called again after
 * Relaunch, before the second sign-in.
 */
#include "app/connect_backend.h"

#include "domain/cloud/cloud_save.h"
#include "domain/time/time_manager.h"
#include "platform/net/network.h"
#include "platform/services/game_backend_client.h"
#include "server/title/server_manager.h"
#include "support/player_test.h"

namespace {

using ConnectBackendTest = PlayerTest;

TEST_F(ConnectBackendTest, TheBackEndInsideTheGameKnowsThePlayerAndTheirSaveAfterARestart) {
  ConnectBackend("");
  Network::SetOffline(true);
  EXPECT_FALSE(Await(ServerManager::Instance()->Authenticate()));
  Network::SetOffline(false);
  ASSERT_TRUE(Await(ServerManager::Instance()->Authenticate()));
  EXPECT_TRUE(TimeManager::Instance().IsSyncedTimeWithServer);
  EXPECT_TRUE(ServerManager::Instance()->EventDice.ServerData);
  const std::string player = GameBackendClient::Instance().PlayerId();
  Utils::SaveAllPlayerData(true);
  Run(1);

  Relaunch();
  ConnectBackend("");
  ASSERT_TRUE(Await(ServerManager::Instance()->Authenticate()));
  EXPECT_EQ(GameBackendClient::Instance().PlayerId(), player);
  bool restored = false;
  // The failure callback is empty, so a load that fails shows only as restored staying false when
  // RunUntil gives up.
  CloudSave::LoadAllPlayerData([&](const auto&) { restored = true; }, {});
  EXPECT_TRUE(RunUntil([&] { return restored; }, 1));
}

}  // namespace
