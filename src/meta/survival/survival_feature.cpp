#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/survival/survival_mode_controller.h"

/// Gives the survival event its controller, and turns its day.
class SurvivalFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Provide(gameData->SurvivalMode, std::make_shared<SurvivalModeController>());
    gameData->SurvivalMode->Inject(scope);
  }
  void InitServices() override { gameData->SurvivalMode->Init(); }
};

REGISTER_TYPE(SurvivalFeature)
