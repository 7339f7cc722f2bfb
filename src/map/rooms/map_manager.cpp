/*
 * Swaps rooms: `LoadEnvironment` drops the current one, has `ObtainRoom` build the next and
 * publishes it in `CurrentMap`. `ObtainRoom` takes the room from the scene in a forced test, from
 * the template that `PreloadInBackground` kept if its key matches, or else from freshly fetched
 * assets.
 */
#include "map/rooms/map_manager.h"

#include "config/setup/game_setup.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/scope.h"

REGISTER_COMPONENT(MapManager)

Task<Ref<BaseMapConfiguration>> MapManager::LoadEnvironment(std::string key, RoomCallback callbackFinishLoaded) {
  // At once, because a preloaded room is there before the next physics step.
  if (CurrentMap) CurrentMap->Owner().DestroyNow();
  CurrentMap.Reset();
  CurrenMapKey = key;
  IsMapLoaded = false;

  const Ref<SceneObject> object = co_await ObtainRoom(key);
  CurrentMap = object->GetComponent<BaseMapConfiguration>();
  if (!CurrentMap) {
    object->DestroyNow();
    throw AssetError(fmt::format("{} is no room", key));
  }
  if (callbackFinishLoaded) callbackFinishLoaded(CurrentMap);
  // Set after the callback, which therefore still sees false. If a step above throws, it stays
  // false.
  IsMapLoaded = true;
  co_return CurrentMap;
}

Task<Ref<SceneObject>> MapManager::ObtainRoom(std::string key) {
  const Ref<GameSetup> setup = GameSetup::Instance();
  if (setup->IsForceMapTest) {
    SceneObject& placed = GetComponentInChildren<BaseMapConfiguration>()->Owner();
    placed.Inject(*Resolver);
    co_return placed;
  }
  if (!setup->IsMapTest && _nextMapPrefab && _nextMapPrefab->id == key) {
    // The exchange spends the template, so one preload serves one load; a load of another key
    // leaves it waiting.
    co_return Instantiate(*std::exchange(_nextMapPrefab, nullptr), {.scope = &*Resolver});
  }
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  co_return Instantiate(key, {.scope = &*Resolver});
}

Task<> MapManager::PreloadInBackground(std::string key) {
  try {
    co_await Assets::Fetch(key).WithCancellation(DestroyToken());
    _nextMapPrefab = TemplateNode::Load(key);
  } catch (const std::exception&) {
    // Also forgets a template from an earlier preload.
    _nextMapPrefab = nullptr;
  }
}

void MapManager::Inject(Scope& scope) { Resolver = scope; }
