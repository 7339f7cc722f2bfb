/*
 * Puts into the scene's scope what the battle resolves, and then sets the battle going. Configure
 * lets the installer register the scene's components, the configuration and the state machine,
 * then adds the camera and the manager. OnStart relies on that, since it resolves the manager and
 * everything the manager injects.
 */
#include "arena/battle/arena_composition_root.h"

#include "arena/battle/arena_battle_manager.h"
#include "arena/battle/arena_map_manager.h"
#include "arena/duel/arena_battle_configuration.h"
#include "arena/fighters/arena_agent_manager.h"
#include "combat/units/unit_manager.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "map/events/event_stage_service.h"
#include "movement/camera/camera_controller.h"

REGISTER_COMPONENT(ArenaInstaller)
REGISTER_COMPONENT(ArenaPvPCompositionRoot)

void ArenaInstaller::Install(Scope& builder) {
  builder.RegisterInstance(arenaAgentManager);
  builder.RegisterInstance(mapManager);
  builder.RegisterInstance(unitManager);
  builder.RegisterInstance(valkyrieService);
  builder.RegisterInstance(eventStageService);
  // The key is copied into the factory, which therefore does not depend on the installer when it
  // is called.
  builder.RegisterFactory<ArenaBattleConfiguration>([key = arenaMapKey](Scope&) {
    auto configuration = std::make_shared<ArenaBattleConfiguration>();
    configuration->ArenaMapKey = key;
    return configuration;
  });
  builder.Register<ArenaGameStateMachine>();
}

void ArenaPvPCompositionRoot::Configure(Scope& builder) {
  arenaPvPInstaller->Install(builder);
  builder.RegisterInstance(cameraController);
  builder.Register<ArenaBattleManager>();
}

void ArenaPvPCompositionRoot::OnStart() {
  // The token ends the battle together with this object; OnStart cannot wait, so the task is let
  // go.
  container->Resolve<ArenaBattleManager>()->StartAsync(DestroyToken()).Forget();
}
