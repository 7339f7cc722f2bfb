#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "meta/game_data/game_data.h"
#include "platform/scene/scenes.h"
#include "ui/framework/navigation/scene_loading.h"

/// Stands in for the boot and the menu: it prepares the least that a run needs, and starts one.
class QuickBattle : public Component {
 public:
  void OnStart() override { Launch().Forget(); }

 private:
  Task<> Launch() {
    Scenes::KeepAcrossLoads(Owner());
    co_await ConfigUtils::PreLoadFirst();
    GameData::Instance()->Initialize(false);
    if (!map.empty()) {
      GameSetup& setup = *GameSetup::Instance();
      setup.IsMapTest = true;
      setup.nameMapTest = map;
      setup.gameModeTest = mode;
    }
    Global<AppScope>().scope->Resolve<BattleData>()->Config(mode, world, room);
    co_await PopupUtility::LoadBattleScene();
  }

  GameMode mode = GameMode::Campaign;
  int world = 0;
  int room = 0;
  std::string map;  // played in place of the room's own
  FIELDS(QuickBattle, mode, world, room, map)
};

REGISTER_COMPONENT(QuickBattle)
