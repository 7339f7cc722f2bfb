/*
 * Builds a room's waves by joining table rows, which say what spawns and when, with the places
 * laid out in the map. `SetReference` gathers and numbers the layouts, and must run before
 * `InitMap`, which picks the room's profile and builds from it. Every usable row becomes a spawn
 * point with the position and patrol bounds of its place. A derived room supplies the table and
 * says whether its waves are reused, which changes how rows and places are matched.
 */
#include "map/rooms/layout_map_configuration.h"

#include "config/layouts/layout_table.h"
#include "config/setup/game_setup.h"
#include "map/rooms/room_search.h"
#include "map/waves/scene_spawn_points.h"
#include "map/waves/table_spawn_points.h"
#include "map/waves/wave.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"

namespace {

// The map gives the position and patrol bounds, while the row gives the id and decides whether the
// enemy may patrol at all. The id stays the row's own even where the search settled on another
// place.
void PutAt(const ISpawnPoint& place, const RemoteRoomEnemyLayoutConfig& row, ISpawnPoint& point) {
  point.PointId = row.spawnId;
  point.CanNotPatrol = !row.isPatrol;
  point.position = place.position;
  point.UseBoundPatrol = place.UseBoundPatrol;
  point.HorizontalBoundPatrol = place.HorizontalBoundPatrol;
  point.BoundPatrolStart = place.BoundPatrolStart;
  point.BoundPatrolEnd = place.BoundPatrolEnd;
}

}  // namespace

void LayoutMapConfiguration::InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) {
  BaseMapConfiguration::InitMap(roomConfig, WorldId, RoomId);
  const Ref<GameSetup> setup = GameSetup::Instance();
  if (!setup->IsMapTest && m_LayoutEnemies.empty()) return;
  Guarded(Owner().name, [&] {
    // A map test names its room directly, and skips the lookup by world and room.
    const int id = setup->IsMapTest ? setup->roomId : GetMapConfigLoad(WorldId, RoomId).room_id;
    BuildWaves(GetRemoteRoomConfigLoad(id).roomLayouts);
  });
}

Ref<BaseSpawnPoint> LayoutMapConfiguration::FindSpawnPointInMap(int layoutId, int waveId, int spawnId) const {
  const auto layout = std::ranges::find(m_LayoutEnemies, layoutId, [](const auto& each) { return each->LayoutId; });
  if (layout == m_LayoutEnemies.end() || waveId < 0 || waveId >= std::ssize((*layout)->Waves)) return nullptr;
  const std::vector<Ref<BaseSpawnPoint>>& points = (*layout)->Waves[waveId]->EnemyPoints;
  const int last = static_cast<int>(points.size()) - 1;
  // With four places, spawn id 7 takes the last, at index 3, in a room that reuses waves, and
  // finds nothing in another. Without places the index becomes -1, which the check below turns
  // into null.
  if (ReusesWaves()) spawnId = std::min(spawnId, last);
  return spawnId >= 0 && spawnId <= last ? points[spawnId] : nullptr;
}

void LayoutMapConfiguration::SetReference() {
  BaseMapConfiguration::SetReference();
  m_LayoutEnemies = SwitchedOnBelow<BaseMapLayoutEnemy>(Owner());
  for (int index = 0; const Ref<BaseMapLayoutEnemy>& layout : m_LayoutEnemies) layout->SetReferences(index++);
}

void LayoutMapConfiguration::OnDisable() {
  // The base cancels the wave timer first, so that it cannot start a wave whose points are being
  // torn down.
  BaseMapConfiguration::OnDisable();
  for (const auto& wave : m_WaveEnemies) {
    for (const Ref<ISpawnPoint>& point : wave->Points) point->OnDestroy();
    wave->Dispose();
  }
}

const RemoteRoomLayoutConfigIdentify& LayoutMapConfiguration::GetMapConfigLoad(int worldId, int roomId) const {
  return Table().GetRemoteRoomLayoutConfig(worldId, roomId);
}

const RemoteRoomConfig& LayoutMapConfiguration::GetRemoteRoomConfigLoad(int roomConfigId) const {
  return Table().GetRoomConfig(roomConfigId);
}

EnemyPoolConfig LayoutMapConfiguration::GetEnemyPool(const std::string& pool) const {
  return Table().GetEnemyPool(pool);
}

void LayoutMapConfiguration::BuildWaves(const RemoteRoomLayoutProfileConfig& profile) {
  m_SelectedLayoutId = profile.roomLayout;
  for (const RemoteRoomWaveEnemyLayoutConfig& waveRow : profile.waves) {
    const std::shared_ptr<RemoteWaveEnemy> wave = BuildWave(waveRow);
    // No death would end it, and so the waves behind it would never come.
    if (wave->Points.empty() && !ReusesWaves()) continue;
    m_WaveEnemies.push_back(wave);
    // Both lists hold the same wave at the same index. The base runs `waves`, while the room types
    // that need the spawn points use the other, so one must not grow without the other.
    waves.emplace_back(wave);
  }
}

std::shared_ptr<RemoteWaveEnemy> LayoutMapConfiguration::BuildWave(
    const RemoteRoomWaveEnemyLayoutConfig& waveRow) const {
  const auto wave = std::make_shared<RemoteWaveEnemy>();
  wave->Inject(*Resolver);
  std::vector<std::pair<Ref<DelayEnemyDeathSpawnPointCSharp>, std::vector<int>>> watchers;
  std::optional<int> loopPoint;

  for (const RemoteRoomEnemyLayoutConfig& row : waveRow.enemies) {
    const bool isTimed = row.spawnType == ESpawnType::Auto;
    // Rows that wait for deaths are left out where waves are reused, since there the points are
    // activated in turn.
    if (!isTimed && ReusesWaves()) continue;
    Guarded(fmt::format("{}, wave {}, enemy {}", Owner().name, waveRow.waveId, row.identity), [&] {
      const Ref<BaseSpawnPoint> place = FindSpawnPointInMap(m_SelectedLayoutId, waveRow.waveId, row.spawnId);
      // The throw comes before the point is added, so a row without a place leaves no half-filled
      // point in the wave.
      if (!place) throw std::out_of_range(fmt::format("Layout {} has no place {}", m_SelectedLayoutId, row.spawnId));
      const EnemyPoolConfig pool = GetEnemyPool(row.enemyPoolId);
      std::shared_ptr<ISpawnPoint> point;
      if (isTimed) {
        point = std::make_shared<DelayEnemySpawnPointCSharp>(row.identity, row.delay, pool);
      } else {
        const auto watcher = std::make_shared<DelayEnemyDeathSpawnPointCSharp>(row.identity, row.delay, pool);
        watchers.emplace_back(watcher, row.AwaitedIdentities());
        point = watcher;
      }
      PutAt(*place, row, *point);
      // The index is where this row's point is about to land, not the row's number. If the first
      // of three rows was left out and the third is marked, the loop point is 1. The first marked
      // row wins, and without one the loop starts at 0.
      if (row.loopPoint && !loopPoint) loopPoint = static_cast<int>(wave->Points.size());
      wave->Add(std::move(point));
    });
  }

  wave->loopPoint = loopPoint.value_or(0);
  // The links are made only after all rows are read, so that a watcher can wait for an enemy
  // listed after it. Identities that this wave lacks are passed over.
  for (const auto& [watcher, identities] : watchers) {
    for (const int identity : identities) {
      const auto awaited = std::ranges::find(wave->Points, identity, [](const auto& point) { return point->Identity; });
      if (awaited != wave->Points.end()) watcher->AddEnemiesKilled(*awaited);
    }
  }
  return wave;
}
