#pragma once

#include "gameplay/modes/catalogue_game_controller.h"

/// The developers' way to try maps: the campaign's rooms, without its record or its snapshot.
class MapEditorGameController : public CatalogueGameController {
 public:
  Task<> OnBeforeEnd(BattleResultType battleResult) override;
  void AnalyticsEndRoom(int result) override;

 private:
  Task<> LoadMap() override;
};
