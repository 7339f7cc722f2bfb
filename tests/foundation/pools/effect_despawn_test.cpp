/*
 * Checks that a pooled effect is still rented after 0.1 s and has ended its own rental by 1.1 s.
 */
#include "foundation/pools/pool_manager.h"
#include "platform/core/scope.h"
#include "support/engine_test.h"

TEST_F(EngineTest, AFinishedEffectReturnsToItsPool) {
  Scope scope;
  PoolManager::Initialize(scope, *SceneObject::Create("Pools"));
  const Rental effect(Await(PoolManager::Spawn("fx_impact")));
  Run(0.1);
  EXPECT_TRUE(effect);
  Run(1);
  EXPECT_FALSE(effect);
}
