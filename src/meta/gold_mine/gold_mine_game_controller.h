#pragma once

#include "combat/vitals/immunity.h"
#include "domain/run/battle_data.h"
#include "gameplay/modes/layout_game_controller.h"
#include "ui/framework/popups/lucky_wheel_items.h"

class EventGoldMineX2Controller;
class GoldMineController;

/// A run through the gold mine. After each fight a wheel pays, and only then does the exit open; the last wheel wins
/// the run. Its fights bring neither experience nor boxes.
class GoldMineGameController : public LayoutGameController {
 public:
  void Inject(Scope& scope) override;
  Task<> Initialize() override;
  Task<> OnBeforeEnd(BattleResultType type) override;
  /// The wheel, once the hero has touched it.
  void OnGoldMineLuckyTrigger();

  void OnEnable() override;

 private:
  const RoomLayoutTable& Table() const override;
  void OnMapLoaded(BaseMapConfiguration& map) override;
  Task<> AddExperienceStartGame() override { return {}; }
  ItemList KillOrbs() const override { return {MakeItem(ItemType::Coin, kCoinOrbs)}; }
  void OnKillAllEnemy() override;
  /// After the last wheel, and without slow motion.
  Task<> OnShowVictoryPopup() override;
  RoomReport Report() const override { return ReportWithin(battleData->WorldId); }

  void DelayActiveTeleportNextMap(bool isActive) const;
  void OnClosePopupLuckyWheel();
  Task<> DelayClosePopupLuckyWheel();

  Ref<GoldMineController> mine;
  Ref<EventGoldMineX2Controller> rush;
  Immunity::Hold immuneAtWheel;
  PopupLuckyWheelData lastWheel;
};
