#pragma once

#include "domain/run/battle_data.h"
#include "gameplay/modes/layout_game_controller.h"

class TowerModeController;

/// A climb through one world of the tower, whose floors lay modifiers on either side. Only a climb to the top pays, and
/// then what the world's row says and nothing else.
class TowerGameController : public LayoutGameController {
 public:
  Task<> Initialize() override;
  Task<> OnVictory() override;
  Task<> OnDefeat() override;
  Task<> OnQuit() override;
  Task<> OnBeforeEnd(BattleResultType battleResult) override;

  void Inject(Scope& scope) override;

 private:
  const RoomLayoutTable& Table() const override;
  Task<> SetupTeamForRoom(int roomIndex) override;
  void OnRoomPassed() override;
  /// A climb pays nothing on the way.
  ItemList GetTotalRewards() override { return {}; }
  ItemList GetTotalRewardsEndGame(BattleResultType battleResult) override;
  RoomReport Report() const override { return ReportWithin(battleData->WorldId); }

  Ref<TowerModeController> Controller;
};
