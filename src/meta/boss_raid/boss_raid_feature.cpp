#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"

/// Gives the boss raid its controller, and turns its day. Its seasons are loaded once the player wants to enter.
class BossRaidFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Provide(gameData->BossRaidMode, std::make_shared<BossRaidModeController>());
    gameData->BossRaidMode->Inject(scope);
  }
  void NewDay() override { gameData->BossRaidMode->CheckNewDay(); }
};

REGISTER_TYPE(BossRaidFeature)
