#pragma once

#include "gameplay/battle/base_battle_game_controller.h"

/// A mode that fills its world's slots from a catalogue of maps. It chooses each map one room ahead, so that the exit
/// can show what is coming.
class CatalogueGameController : public BaseBattleGameController {
 public:
  /// Null until the first room loads.
  const RoomConfigData* CurentConfigData() const { return _curentConfigData; }
  std::string WorldName() const override { return _curentConfigData ? _curentConfigData->worldName : ""; }
  /// Passes the room, takes its first reward and loads the next.
  Task<> NextLevel() override;
  void AnalyticsStartRoom(int) override;

 protected:
  /// A map for that slot that is not among the ignored, or null. These are the campaign's.
  virtual const RoomConfigData* GetRandomRoomName(GameMode mode, int worldId, int roomIndex,
                                                  const PlayedRooms& ignores) const;
  const GachaWorldConfig* GetGachaWorldConfig(GameMode mode, int worldId, WorldDifficultyType) const override;
  /// The first room that may pay a first reward.
  virtual int FirstRewardedRoom() const { return 1; }

  /// Takes the room's tuning and chooses its map and the next one's. Throws when there is none for it.
  RoomToLoad ChooseRoom();
  /// Lets the rest of the game see the room's map, for which a map test then puts its own.
  void PublishRoom(RoomToLoad& room) const;
  void PreloadNextRoom() const;

 private:
  const RoomConfigData* DrawRoom(int roomIndex);
  void TakeFirstReward();

  const RoomConfigData* _curentConfigData = nullptr;
  const RoomConfigData* _nextConfigData = nullptr;
};
