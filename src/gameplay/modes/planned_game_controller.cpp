/*
 * Holds two rooms, the current one and the next, and shifts them along each time a room is chosen.
 * NextLevel marks the room as passed, lets the mode react, moves RoomId on and only then prepares
 * the level, which has to see the new number. PublishRoom writes the room into the shared
 * GameSetup, from which the reports take the world's name.
 */
#include "gameplay/modes/planned_game_controller.h"

#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"
#include "map/rooms/map_manager.h"
#include "platform/text/format.h"

std::string PlannedGameController::MapUnderTest() const { return GameSetup::Instance()->nameMapTest; }

BaseBattleGameController::RoomToLoad PlannedGameController::ChooseRoom() {
  const int roomId = battleData->RoomId;
  SetCampaignData(battleData->GetCampaignData());
  // A run that starts at room 0 plans rooms 0 and 1 here. The call for room 1 then takes the one
  // it holds and plans only room 2.
  _curentConfigData = _nextConfigData ? _nextConfigData : PlanRoom(roomId);
  if (!_curentConfigData) {
    throw std::runtime_error(
        Format("CurentConfigData == null: {0}, WorldId {1}, RoomId {2}", Mode(), battleData->WorldId, roomId));
  }
  // The last room keeps its own map as the next, which gives the tutorial's last exit a look.
  if (!IsLastRoom()) _nextConfigData = PlanRoom(roomId + 1);
  return {.mapName = _curentConfigData->worldName,
          .config = _curentConfigData,
          .next = _nextConfigData,
          .isLast = IsLastRoom()};
}

void PlannedGameController::PublishRoom(RoomToLoad& room) const {
  GameSetup& setup = *GameSetup::Instance();
  setup.roomDifficulty = static_cast<int>(room.config->roomDifficulty);
  setup.roomType = static_cast<int>(room.config->roomType);
  setup.worldName = room.config->worldName;
  // Only the map to load is swapped. The config, difficulty and type stay those of the planned
  // room.
  if (setup.IsMapTest) room.mapName = MapUnderTest();
}

void PlannedGameController::PreloadNextRoom() const {
  // In the last room the next may still point at the current one, so the second test avoids
  // loading that map again.
  if (_nextConfigData && !IsLastRoom()) mapManager->PreloadInBackground(_nextConfigData->worldName).Forget();
}

Task<> PlannedGameController::NextLevel() {
  battleData->PassRoom(battleData->RoomId);
  OnRoomPassed();
  battleData->SetRoomData(battleData->RoomId + 1, _campaignData->roomDifficulty, _campaignData->roomType);
  co_await PrepareLevel();
}

RoomReport PlannedGameController::Report() const { return ReportOf(GameSetup::Instance()->worldName); }

RoomReport PlannedGameController::ReportWithin(int world) const {
  constexpr int kRoomsPerWorld = 1000;
  // The qualified name bypasses the virtual call, so an override of Report() can use this method
  // without endless recursion.
  RoomReport report = PlannedGameController::Report();
  report.roomId += world * kRoomsPerWorld;
  return report;
}
