// The small components of the start and menu scenes.

#include "foundation/pools/pool_manager.h"
#include "platform/core/scope.h"
#include "platform/data/fields.h"
#include "platform/data/type_registry.h"
#include "platform/scene/component.h"

/// Gives its scene object pools, which hang below its object. Clearing the pools disposes of their scope, so it must
/// lie below a scope of that scene and not below the app's.
class PoolInitializer : public Component {
 public:
  void Inject(Scope& scope) override { Resolver = scope; }
  void OnCreate() override { PoolManager::Initialize(Resolver, Owner()); }
  void OnDestroy() override { PoolManager::Cleanup(); }

 private:
  FIELDS(PoolInitializer)

  Ref<Scope> Resolver;
};

/// Marks where a platform that must ask before tracking would do so. The desktop does not.
class ATTController : public Component {
  FIELDS(ATTController)
};

/// Marks an object that is meant for developers.
class DisableInProduction : public Component {
  FIELDS(DisableInProduction)
};

/// Marks the navigator that the game boots with.
class GameNavigator : public Component {
  FIELDS(GameNavigator)
};

REGISTER_COMPONENT(PoolInitializer)
REGISTER_COMPONENT(ATTController)
REGISTER_COMPONENT(DisableInProduction)
REGISTER_COMPONENT(GameNavigator)
