/*
 * Swaps the arena's map: the old one goes at once, then the new asset is fetched, built with this
 * scope and announced.
 */
#include "arena/battle/arena_map_manager.h"

#include "arena/duel/arena_map_configuration.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"

REGISTER_COMPONENT(ArenaMapManager)

Task<Ref<ArenaMapConfiguration>> ArenaMapManager::LoadEnvironment(std::string key) {
  if (loaded) loaded->DestroyNow();
  // The wait ends if this manager is destroyed, so no map is built for a scene that is gone.
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  loaded = Instantiate(key, {.scope = &*Resolver});
  Map = loaded->GetComponent<ArenaMapConfiguration>();
  OnMapLoaded(Map);
  co_return Map;
}
