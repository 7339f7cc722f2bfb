/*
 * Registers the run's scene objects with its scope, from which components resolve them by type, as
 * `EnemySpawnListener` does with `BattleManager` in its `Inject`.
 */
#include "gameplay/battle/composition_root.h"

#include "combat/units/unit_manager.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/battle_progression_controller.h"
#include "map/events/event_stage_service.h"
#include "map/rooms/map_manager.h"
#include "movement/camera/camera_controller.h"

REGISTER_COMPONENT(CompositionRoot)

void CompositionRoot::Configure(Scope& builder) {
  builder.RegisterInstance(cameraController);
  builder.RegisterInstance(battleManager);
  // Whoever asks for the host of event stages gets the battle manager itself, not a second object.
  builder.RegisterAlias<IEventStageHost, BattleManager>();
  builder.RegisterInstance(unitManager);
  builder.RegisterInstance(mapManager);
  builder.RegisterInstance(battleProgressionController);
  builder.RegisterInstance(_valkyrie);
  builder.RegisterInstance(_eventStage);
}
