#pragma once

#include "gameplay/modes/planned_game_controller.h"

class RoomLayoutTable;
struct RemoteRoomLayoutConfigIdentify;

/// A mode whose worlds are fixed lists of rooms, which its table fills with enemies. No box drops in it, and nobody is
/// revived.
class LayoutGameController : public PlannedGameController {
 public:
  bool AllowRevive() const override { return false; }

 protected:
  virtual const RoomLayoutTable& Table() const = 0;
  /// Null on a miss.
  const RemoteRoomLayoutConfigIdentify* GetRoom(int worldId, int roomIndex) const;
  const RoomDefinitionConfig* PlanRoom(int roomIndex) override;
  std::string MapUnderTest() const override;
  Task<> LoadMap() override;
  const GachaWorldConfig* GetGachaWorldConfig(GameMode, int, WorldDifficultyType) const override { return nullptr; }
};
