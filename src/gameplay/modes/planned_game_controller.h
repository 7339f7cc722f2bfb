#pragma once

#include "gameplay/battle/base_battle_game_controller.h"

/// A mode that always knows its next room, so that the exit can show what is coming while its map loads.
class PlannedGameController : public BaseBattleGameController {
 public:
  /// Null until the first room loads.
  const RoomDefinitionConfig* CurentConfigData() const { return _curentConfigData; }
  std::string WorldName() const override { return _curentConfigData ? _curentConfigData->worldName : ""; }
  /// Passes the room and loads the next.
  Task<> NextLevel() override;
  void AnalyticsStartRoom(int) override { ReportRoomStart(Report()); }
  void AnalyticsEndRoom(int result) override { ReportRoomEnd(Report(), result); }

 protected:
  /// Null when there is none. It is asked once for each room.
  virtual const RoomDefinitionConfig* PlanRoom(int roomIndex) = 0;
  /// The map that a developer wants to see in place of the planned one.
  virtual std::string MapUnderTest() const;
  virtual void OnRoomPassed() {}
  virtual RoomReport Report() const;
  /// For a mode that counts its rooms on from one world, or event, to the next: room 3 of world 2 is 2003.
  RoomReport ReportWithin(int world) const;

  /// Takes the room's tuning, and plans one room ahead. Throws when there is no room.
  RoomToLoad ChooseRoom();
  /// Lets the rest of the game see the room's map, for which a map test then puts its own.
  void PublishRoom(RoomToLoad& room) const;
  void PreloadNextRoom() const;

 private:
  const RoomDefinitionConfig* _curentConfigData = nullptr;
  const RoomDefinitionConfig* _nextConfigData = nullptr;
};
