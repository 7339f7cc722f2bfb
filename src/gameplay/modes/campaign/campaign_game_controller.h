#pragma once

#include "gameplay/modes/catalogue_game_controller.h"

class IEventStageService;
class IValkyrieService;
enum class EEventInGame;
struct GameProgress;

/// A run through one world of the campaign. It keeps the player's record, and is the only kind that can be resumed.
class CampaignGameController : public CatalogueGameController {
 public:
  Task<> Initialize() override;
  Task<> NextLevel() override;
  Task<> OnVictory() override;
  Task<> OnDefeat() override;
  Task<> OnRevive() override;
  Task<> OnBeforeEnd(BattleResultType battleResult) override;
  void AnalyticsEndRoom(int result) override;
  /// Puts a room's event beside the hero, for developers.
  void SpawnEvent(EEventInGame eventType);

  void Inject(Scope& scope) override;

 private:
  void InitializeSharedEngine() override;
  void OnExecute() override;
  Task<> LoadMap() override;
  const RoomConfigData* GetRandomRoomName(GameMode mode, int worldId, int roomIndex,
                                          const PlayedRooms& ignores) const override;

  void RecordRun() const;
  /// Only when the run ends and pays them: one that is abandoned must be able to win them again.
  void RecordFirstRewards() const;
  /// Until now the scouts have gathered in this world, and from here on they do in the next. One that was won before
  /// changes nothing for them.
  void HandleIdleChest() const;

  Task<> ContinueGame();
  void ReActiveRewards(const GameProgress& progress);
  void ReActiveBoons(const GameProgress& progress);
  Task<> ReActiveValkyrieBoon(std::shared_ptr<const GameProgress> progress);
  void ReActiveModifiers(const GameProgress& progress) const;

  Ref<IEventStageService> _eventStageService;
  Ref<IValkyrieService> _valkyrie;
  Ref<BaseMapConfiguration> baseMapConfiguration;
  int LoadMapCount = 0;
};
