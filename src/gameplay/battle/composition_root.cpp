#include "gameplay/battle/composition_root.h"

#include "combat/units/unit_manager.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "foundation/helpers/app_scope.h"
#include "foundation/helpers/generic_utils.h"
#include "foundation/pools/pool_manager.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/battle_progression_controller.h"
#include "map/events/event_stage_service.h"
#include "map/rooms/map_manager.h"
#include "movement/camera/camera_controller.h"
#include "platform/navigation/window_layers.h"
#include "platform/scene/scenes.h"

REGISTER_COMPONENT(CompositionRoot)

void CompositionRoot::Configure(Scope& builder) const {
  builder.RegisterInstance(cameraController);
  builder.RegisterInstance(battleManager);
  builder.RegisterAlias<IEventStageHost, BattleManager>();
  builder.RegisterInstance(unitManager);
  builder.RegisterInstance(mapManager);
  builder.RegisterInstance(battleProgressionController);
  builder.RegisterInstance(_valkyrie);
  builder.RegisterInstance(_eventStage);
}

void CompositionRoot::OnCreate() {
  resolver = std::make_shared<Scope>(Global<AppScope>().scope);
  Configure(*resolver);
  Global<BattleScope>().scope = resolver;
  PoolManager::Initialize(resolver, *pools);
  for (const Ref<SceneObject>& root : Owner().GetScene().Roots()) root->Inject(*resolver);
  WindowLayers::Current()->Inject(*resolver);
}

void CompositionRoot::OnDestroy() { resolver.reset(); }
