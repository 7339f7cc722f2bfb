#pragma once

#include <optional>
#include <vector>

#include "config/campaign/room_records.h"
#include "config/enums/game_mode.h"
#include "map/objects/map_object.h"
#include "platform/core/task.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class BattleData;
class BoxCollider2D;
class IWaveEnemy;
class TeleportNextMap;
class UnitManager;

/// A room, at the root of its template: its entrance, bounds and exit, and the waves that stand between them. The
/// battle calls `SetData`, `InitMap` and `Init`, in this order. See docs/rooms.md.
class BaseMapConfiguration : public Component {
 public:
  static constexpr std::string_view strMapBound = "MapBound";
  static constexpr std::string_view hero_spawn_point = "hero_spawn_point";
  static constexpr std::string_view player_spawn_point = "player_spawn_point";

  /// The next room, which may be null, gives the gate its look.
  virtual void SetData(const RoomDefinitionConfig* nextRoomConfig, bool isLastRoom);
  virtual void InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId);
  /// `withoutEnemy` is for the room in which a run resumes.
  virtual void Init(bool withoutEnemy);
  virtual void OnUpdate(float battleTime) {}

  virtual int GetNumberEnemyDeath() const;
  virtual bool IsLastWave() const;
  /// Lets a stage event happen, announces the clear and opens the exit. `isFirstRoom` is for a room that never had
  /// enemies, whose clear is not announced.
  Task<> KillAllEnemy(bool isFirstRoom);
  virtual void SetActiveTeleportNextMap(bool isActive);

  std::optional<Vec3> GetBottomLeftCorner() const { return Corner(0); }
  std::optional<Vec3> GetBottomRightCorner() const { return Corner(1); }
  std::optional<Vec3> GetTopLeftCorner() const { return Corner(2); }
  std::optional<Vec3> GetTopRightCorner() const { return Corner(3); }
  std::vector<Ref<MapObjectBase>> GetMapObjects(MapObjectType type) const;

  // For the cheat panel.
  virtual void CheatLogEnemy() {}
  virtual void CheatVictory() {}
  virtual void CheatNextMap() {}

  /// Finds the parts that the template does not name.
  virtual void SetReference();
  virtual void ChangeLayerDefaultToWall() {}

  void Inject(Scope& scope) override;
  void OnBind() override { SetReference(); }
  void OnEnable() override;
  void OnDisable() override { _cancellationTokenCoolDownWave.Cancel(); }

  Ref<Transform> playerSpawnPoint;
  Ref<BoxCollider2D> MapBound;  // for the camera; it blocks nothing
  Ref<::TeleportNextMap> TeleportNextMap;
  Ref<SceneObject> goEndMap;           // what the gold mine shows after the fight
  float timeCooldownSpawnWave = 9999;  // seconds after which the next wave comes even if this one still stands
  std::vector<Vec3> cornerMap;         // bottom left, bottom right, top left, top right
  FIELDS(BaseMapConfiguration, playerSpawnPoint, MapBound, TeleportNextMap, goEndMap, timeCooldownSpawnWave, cornerMap)

  /// The kills that clear the room.
  int EnemyPoints = 0;

 protected:
  /// Numbers the waves and counts their points.
  void InitWaves(const std::function<void(int)>& onKillAllEnemy);
  /// Runs them one after another, and clears the room after the last.
  void StartWaves();
  virtual void ActiveWave(int indexWave);

  std::vector<Ref<IWaveEnemy>> waves;
  Ref<UnitManager> unitManager;
  Ref<BattleData> battleData;
  Ref<Scope> Resolver;
  RoomDefinitionConfig config;
  GameMode _gameMode = GameMode::Campaign;
  int _indexWave = 0;
  bool _isLastRoom = false;
  bool _isRunFromSaved = false;

 private:
  std::optional<Vec3> Corner(size_t index) const;
  Task<> DoCooldownWave();
  void OnKillAllEnemyWave(int waveIndex);

  std::vector<Ref<MapObjectBase>> mapObjects;
  CancelSource _cancellationTokenCoolDownWave;
  bool isCleared = false;
};
