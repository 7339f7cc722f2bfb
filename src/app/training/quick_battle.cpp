#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "platform/assets/instantiate.h"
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
    const auto heroController = Instantiate<HeroController>("HeroController", GetTransform());
    scope->Register<BattleData>();
    scope->RegisterInstance(heroController);
    Global<AppScope>().scope = scope;
    heroController->Initialize(scope->Resolve<BattleData>());
    scope->Resolve<BattleData>()->Config(mode, world, room);
    co_await PopupUtility::LoadBattleScene();
  }

  GameMode mode = GameMode::Campaign;
  int world = 0;
  int room = 0;
  FIELDS(QuickBattle, mode, world, room)

  const std::shared_ptr<Scope> scope = std::make_shared<Scope>();
};

REGISTER_COMPONENT(QuickBattle)
