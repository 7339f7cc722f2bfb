/*
 * Holds rentals of pooled effects; each Add first drops the ended ones, so they do not pile up.
 */
#include "ai/abilities/owned_effects.h"

#include "foundation/pools/pool_manager.h"

void OwnedEffects::Add(const Ref<SceneObject>& effect) {
  std::erase_if(effects, [](const Rental& use) { return !use; });
  effects.emplace_back(effect);
}

void OwnedEffects::DespawnAll() {
  for (const Rental& use : std::exchange(effects, {})) PoolManager::Despawn(use);
}
