/*
 * Looks rooms up by index in the world's fixed list, where an index outside the list gives null,
 * and loads them in a set order: choose, publish, load, preload.
 */
#include "gameplay/modes/layout_game_controller.h"

#include "config/layouts/layout_table.h"
#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"

const RemoteRoomLayoutConfigIdentify* LayoutGameController::GetRoom(int worldId, int roomIndex) const {
  const auto& rooms = Table().GetCampaignData(worldId).rooms;
  return roomIndex >= 0 && roomIndex < std::ssize(rooms) ? &rooms[roomIndex] : nullptr;
}

const RoomDefinitionConfig* LayoutGameController::PlanRoom(int roomIndex) {
  return GetRoom(battleData->WorldId, roomIndex);
}

std::string LayoutGameController::MapUnderTest() const {
  return Table().GetRoomConfig(GameSetup::Instance()->roomId).roomName;
}

Task<> LayoutGameController::LoadMap() {
  RoomToLoad room = ChooseRoom();
  PublishRoom(room);
  // Changed on the local copy only, so IsLastRoom() still answers by the plan.
  if (GameSetup::Instance()->IsMapTest) room.isLast = false;
  co_await LoadRoom(room);
  PreloadNextRoom();
}
