#pragma once

#include "combat/map_mods/base_map_mod.h"
#include "gameplay/modes/catalogue_game_controller.h"

/// The map modifiers that a developer wants to try: a list for each room, and round again after the last.
class MapModifierTrial : public Component {
 public:
  std::vector<std::vector<TeamBuffConfig>> rooms;
  FIELDS(MapModifierTrial, rooms)
};

/// The developers' way to try maps: the campaign's rooms, without its record or its snapshot, and under the modifiers
/// of a `MapModifierTrial` if there is one.
class MapEditorGameController : public CatalogueGameController, public IEnemyDamageGrowth {
 public:
  Task<> OnBeforeEnd(BattleResultType battleResult) override;
  void AnalyticsEndRoom(int result) override;
  ModifierPtr DmgEnemyModifierMap() const override { return nullptr; }

 private:
  Task<> SetupTeamForRoom(int roomId) override;
  Task<> LoadMap() override;
  const GachaWorldConfig* GetGachaWorldConfig(GameMode, int, WorldDifficultyType) const override { return nullptr; }
};
