#pragma once

#include "gameplay/modes/planned_game_controller.h"

/// A mode that fills its world's slots from a catalogue of maps, none of them twice. The first time that a player
/// passes a room of the campaign, it pays a reward.
class CatalogueGameController : public PlannedGameController {
 protected:
  /// A map for that slot that is not among the ignored, or null. These are the campaign's.
  virtual const RoomConfigData* GetRandomRoomName(GameMode mode, int worldId, int roomIndex,
                                                  const PlayedRooms& ignores) const;
  const GachaWorldConfig* GetGachaWorldConfig(GameMode mode, int worldId, WorldDifficultyType) const override;
  /// The first room that may pay a first reward.
  virtual int FirstRewardedRoom() const { return 1; }
  void OnRoomPassed() override;

 private:
  const RoomDefinitionConfig* PlanRoom(int roomIndex) override;
};
