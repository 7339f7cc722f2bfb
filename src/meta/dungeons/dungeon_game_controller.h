#pragma once

#include "gameplay/modes/catalogue_game_controller.h"

class QuestManager;

/// A run through a weekly event's dungeon at one of four difficulties. The event's record keeps the furthest room and
/// the difficulties that were won.
class DungeonGameController : public CatalogueGameController {
 public:
  Task<> Initialize() override;
  Task<> OnBeforeEnd(BattleResultType result) override;

  void Inject(Scope& scope) override;

 private:
  Task<> LoadMap() override;
  const RoomConfigData* GetRandomRoomName(GameMode mode, int worldId, int roomIndex,
                                          const PlayedRooms& ignores) const override;
  const GachaWorldConfig* GetGachaWorldConfig(GameMode mode, int worldId,
                                              WorldDifficultyType difficulty) const override;
  std::unique_ptr<BoxDrops> MakeBoxDrops() const override;
  /// The first rewards are the campaign's.
  void OnRoomPassed() override {}
  /// By the event, and with the difficulty in place of the world.
  RoomReport Report() const override;
  void RecordRun(BattleResultType result) const;

  Ref<QuestManager> questManager;
};
