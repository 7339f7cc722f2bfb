#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/unit_manager.h"
#include "domain/run/battle_data.h"
#include "foundation/pools/pool_manager.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"
#include "platform/core/scope.h"
#include "platform/draw/camera.h"
#include "platform/physics/collider_2d.h"
#include "platform/scene/scenes.h"
#include "ui/framework/gallery_support.h"

namespace {

/// Holds what a room's figures need for as long as the picture stands.
struct RoomScope : Scope {};

/// The whole of a room, with the hero at its entrance and its exit open.
void ShowRoom(const std::string& key) {
  for (const char* scenery : {"Backdrop", "Ground"}) Scenes::FindObject(scenery)->DestroyNow();
  Scope& scope = Global<RoomScope>();
  PoolManager::Initialize(&scope, *SceneObject::Create("Pools"));
  const auto units = SceneObject::Create("Units")->AddComponent<UnitManager>();
  scope.RegisterInstance(units);
  scope.RegisterInstance<BattleData>(Global<BattleData>());
  // As a plain room, since the other kinds need their mode around them.
  const Json& file = Assets::LoadJson(key);
  Json plain = Json::Object({{"room", file["room"]}});
  plain["room"].Remove("kind");
  if (file.Has("children")) plain["children"] = file["children"];
  const auto room =
      Instantiate(TemplateNode::Parse(plain, key), {.scope = &scope})->GetComponent<BaseMapConfiguration>();
  const RoomDefinitionConfig next;
  room->SetData(&next, false);
  room->SetActiveTeleportNextMap(true);
  units->hero = Instantiate<Hero>("Hero_Sword", {.position = room->playerSpawnPoint->Position()});
  units->heroes = {units->hero};
  units->hero->Initialize();
  units->hero->attributes->Initialize();

  Camera& camera = *Camera::Main();
  camera.viewHeight = std::max(Camera::kDefaultHeight, room->MapBound->size.x * 9 / 16);
  camera.GetTransform().SetPosition({0, room->MapBound->GetBounds().Min().y + camera.viewHeight / 2, 0});
}

}  // namespace

GALLERY(Rooms) {
  for (const std::string& key : Assets::KeysIn("templates/rooms")) {
    if (Assets::LoadJson(key).Has("room")) GalleryWithTables::Add(gallery, "rooms/" + key, [key] { ShowRoom(key); });
  }
}
