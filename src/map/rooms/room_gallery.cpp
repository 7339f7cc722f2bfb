#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/units/unit_manager.h"
#include "domain/run/battle_data.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/core/scope.h"
#include "platform/draw/camera.h"
#include "platform/physics/collider_2d.h"
#include "platform/playtest/gallery.h"
#include "platform/scene/scenes.h"

namespace {

/// The whole of a room, with the hero at its entrance and its exit open.
void ShowRoom(const std::string& key) {
  for (const char* scenery : {"Backdrop", "Ground"}) Scenes::FindObject(scenery)->DestroyNow();
  Scope scope;
  const auto units = SceneObject::Create("Units")->AddComponent<UnitManager>();
  scope.RegisterInstance(units);
  scope.RegisterInstance<BattleData>(Global<BattleData>());
  const auto room = Instantiate<BaseMapConfiguration>(key, {.scope = &scope});
  const RoomDefinitionConfig next;
  room->SetData(&next, false);
  room->SetActiveTeleportNextMap(true);
  units->hero = Instantiate<Hero>("Hero_Sword", {.position = room->playerSpawnPoint->Position()});
  units->hero->Initialize();
  units->hero->attributes->Initialize();

  Camera& camera = *Camera::Main();
  camera.viewHeight = std::max(Camera::kDefaultHeight, room->MapBound->size.x * 9 / 16);
  camera.GetTransform().SetPosition({0, room->MapBound->GetBounds().Min().y + camera.viewHeight / 2, 0});
}

}  // namespace

GALLERY(Rooms) {
  for (const std::string& key : Assets::KeysIn("templates/rooms")) {
    if (Assets::LoadJson(key).Has("room")) gallery.Add("rooms/" + key, [key](Playtest&) { ShowRoom(key); });
  }
}
