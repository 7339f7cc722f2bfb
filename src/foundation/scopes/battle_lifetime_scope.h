#pragma once

#include "foundation/scopes/lifetime_scope.h"

/// A battle scene's scope, which `Global<BattleScope>()` names while it lasts. It injects the whole scene, the pools,
/// which hang under `pools`, and the windows.
class BattleLifetimeScope : public LifetimeScope {
 public:
  static constexpr int kExecutionOrder = -1000;

 protected:
  void InjectObjects() override;

 private:
  Ref<SceneObject> pools;
  FIELDS(BattleLifetimeScope, pools)
};
