/*
 * Runs a room whose waves sit in its template. `SetReference` gathers the waves and must come
 * first, since the cheats and a resumed `Init` walk the list it fills. `Init` then either starts
 * the fight or leaves the room empty with its exit open.
 */
#include "map/rooms/map_configuration.h"

#include "foundation/layers.h"
#include "map/objects/boon_npcs.h"
#include "map/rooms/room_search.h"
#include "map/waves/scene_spawn_points.h"
#include "map/waves/wave.h"
#include "platform/math/random.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(MapConfiguration)

void MapConfiguration::Init(bool withoutEnemy) {
  BaseMapConfiguration::Init(withoutEnemy);
  if (!withoutEnemy) return StartWaves();

  SetActiveTeleportNextMap(true);
  for (const Ref<WaveEnemy>& wave : Waves) wave->DeactivateWave(true);
  for (const Ref<IBoonNPC>& npc : GetComponentsInChildren<IBoonNPC>()) npc->BoonNPC().SetActive(false);
}

void MapConfiguration::CheatLogEnemy() {
  for (const Ref<WaveEnemy>& wave : Waves) wave->CheatLogEnemy();
}

void MapConfiguration::CheatVictory() {
  for (const Ref<WaveEnemy>& wave : Waves) wave->CheatVictory();
}

void MapConfiguration::CheatNextMap() {
  for (const Ref<WaveEnemy>& wave : Waves) wave->CheatNextMap();
}

void MapConfiguration::SetReference() {
  BaseMapConfiguration::SetReference();
  // Waves that are switched off count too, or they would get no references and miss the cheats.
  Waves = GetComponentsInChildren<WaveEnemy>(Inactive::Include);
  for (const Ref<WaveEnemy>& wave : Waves) wave->SetReference();
  waves.assign(Waves.begin(), Waves.end());
}

void MapConfiguration::ChangeLayerDefaultToWall() {
  for (const Ref<BoxCollider2D>& box : SwitchedOnBelow<BoxCollider2D>(Owner())) {
    // A box that shares its object with a spawn point keeps its layer.
    if (box->Layer() == Layers::Default && !box->GetComponent<BaseSpawnPoint>()) box->Owner().SetLayer(Layers::Wall);
  }
}

void MapConfiguration::RandomZPosition() {
  for (const Ref<Transform>& parent : randomZParents) {
    if (parent->Owner().name != "All") continue;
    for (const Ref<Transform>& part : SwitchedOnBelow<Transform>(parent->Owner())) {
      // Keeps x and y: a part at (3, 2, 7) ends at (3, 2, z), with z drawn from 0 to 0.5.
      part->SetPosition(ToVec3(ToVec2(part->Position()), Random::Range(0.0f, 0.5f)));
    }
  }
}
