#pragma once

#include "domain/records/battle_record_item.h"
#include "gameplay/modes/layout_game_controller.h"
#include "gameplay/modes/survival_treasure_runtime.h"

/// A fight against the clock in a single room: treasures fall as time passes, and the fight itself is put on record.
class TimedGameController : public LayoutGameController {
 public:
  /// The seconds after which its time bar is full.
  virtual int GameTimeDuration() const = 0;

  Task<> Initialize() override;
  /// In slow motion.
  Task<> OnDefeat() override;
  ItemList GetTotalRewards() override;

  std::vector<SurvivalTreasureRuntime> SurvivalTreasure;

 protected:
  /// By the battle's own clock.
  RoomReport Report() const override;
  void SetupSurvivalTreasure(const std::vector<SurvivalTreasureConfig>& rows);
  void UpdateTreasures();
  /// Lays a template with an `IGameView` over the battle screen.
  Task<> PreloadGameView(std::string key);
  int64_t DamageDealt() const;

  BattleRecordItem RecordData;
};
