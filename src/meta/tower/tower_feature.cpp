#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/tower/tower_mode_controller.h"

/// Gives the tower its controller, and the player the day's tickets for it.
class TowerFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Provide(gameData->TowerMode, std::make_shared<TowerModeController>());
    gameData->TowerMode->Inject(scope);
  }
  void InitServices() override { gameData->TowerMode->Initialize(); }
};

REGISTER_TYPE(TowerFeature)
