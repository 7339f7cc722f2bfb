#include "arena/season/arena_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"

/// Gives the arena its controller. Everything that needs the back end waits until the player enters.
class ArenaFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Provide(gameData->ArenaMode, std::make_shared<ArenaModeController>());
    gameData->ArenaMode->Inject(scope);
  }
  void Initialize(bool force) override { gameData->ArenaMode->Inject(); }
  void NewDay() override { gameData->ArenaMode->FetchTime().Forget(); }
};

REGISTER_TYPE(ArenaFeature)
