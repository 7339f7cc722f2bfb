/*
 * Publishes the battle's scope first, then hands it to the pools, the scene's root objects and the
 * current window layers, in that order.
 */
#include "foundation/scopes/battle_lifetime_scope.h"

#include "foundation/helpers/generic_utils.h"
#include "foundation/pools/pool_manager.h"
#include "platform/navigation/window_layers.h"
#include "platform/scene/scenes.h"

void BattleLifetimeScope::InjectObjects() {
  Global<BattleScope>().scope = container;
  PoolManager::Initialize(container, *pools);
  for (const Ref<SceneObject>& root : Owner().GetScene().Roots()) root->Inject(*container);
  WindowLayers::Current()->Inject(*container);
}
