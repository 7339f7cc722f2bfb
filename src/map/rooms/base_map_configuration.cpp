/*
 * Runs a room from its first wave to its open exit. `SetReference` finds the parts in the template
 * and `Inject` supplies the services, both of which the later steps use. `StartWaves` numbers the
 * waves and starts the first. The next comes when a wave reports its enemies dead or when the
 * cooldown runs out. Once the deaths of all waves reach `EnemyPoints`, `KillAllEnemy` announces
 * the clear and opens the exit.
 */
#include "map/rooms/base_map_configuration.h"

#include "combat/units/unit_manager.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "map/objects/gate.h"
#include "map/rooms/room_search.h"
#include "map/waves/wave.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_2d.h"

namespace {
constexpr float kPauseBeforeExit = 0.2f;
}

void BaseMapConfiguration::SetData(const RoomDefinitionConfig* nextRoomConfig, bool isLastRoom) {
  if (TeleportNextMap) TeleportNextMap->SetData(nextRoomConfig);
  _isLastRoom = isLastRoom;
}

void BaseMapConfiguration::InitMap(const RoomDefinitionConfig* roomConfig, int, int) {
  if (roomConfig) config = *roomConfig;
}

void BaseMapConfiguration::Init(bool withoutEnemy) {
  _isRunFromSaved = withoutEnemy;
  _gameMode = battleData->gameMode;
}

int BaseMapConfiguration::GetNumberEnemyDeath() const {
  int deaths = 0;
  for (const Ref<IWaveEnemy>& wave : waves) deaths += wave->numberEnemyDeath;
  return deaths;
}

// The signed size matters for a room without waves: 0 >= -1 holds, where an unsigned size would
// wrap around.
bool BaseMapConfiguration::IsLastWave() const { return _indexWave >= std::ssize(waves) - 1; }

Task<> BaseMapConfiguration::KillAllEnemy(bool isFirstRoom) {
  const CancelToken token = DestroyToken();
  if (!_isRunFromSaved) {
    co_await Bus::PublishAsync(CreateEventStage{_gameMode, config.roomType, config.roomDifficulty, _isLastRoom}, token);
    // The room may be destroyed while the stage event runs, and nothing below may then touch it.
    token.ThrowIfCancelled();
  }
  if (isFirstRoom) co_return SetActiveTeleportNextMap(true);

  co_await EndOfFrame(token);
  // The global qualifier picks the message, since the method of the same name hides it here.
  Bus::Publish(::KillAllEnemy{});
  co_await Delay(kPauseBeforeExit, token);
  // The tutorial's last exit leads on into the campaign.
  SetActiveTeleportNextMap(!_isLastRoom || _gameMode == GameMode::Tutorial);
}

void BaseMapConfiguration::SetActiveTeleportNextMap(bool isActive) {
  if (!TeleportNextMap) return;
  // A room with a wheel keeps its exit shut until the wheel has been spun, and the gold mine then opens it.
  const bool isHeldBack = _gameMode == GameMode::GoldMine && goEndMap;
  // In a gold mine with `goEndMap` set, even a call with true switches the exit off.
  TeleportNextMap->Owner().SetActive(isActive && !isHeldBack);
}

std::vector<Ref<MapObjectBase>> BaseMapConfiguration::GetMapObjects(MapObjectType type) const {
  std::vector<Ref<MapObjectBase>> found = mapObjects;
  std::erase_if(found, [&](const Ref<MapObjectBase>& object) { return object->Type() != type; });
  return found;
}

void BaseMapConfiguration::SetReference() {
  for (const Ref<Transform>& place : GetComponentsInChildren<Transform>(Inactive::Include)) {
    const std::string& name = place->Owner().name;
    // A point set in the template is kept. Otherwise the first match under either name wins, and
    // switched-off children count too.
    if (!playerSpawnPoint && (name == hero_spawn_point || name == player_spawn_point)) playerSpawnPoint = place;
  }
  for (const Ref<BoxCollider2D>& box : SwitchedOnBelow<BoxCollider2D>(Owner())) {
    if (box->Owner().name == strMapBound) MapBound = box;
  }
  if (const auto exits = SwitchedOnBelow<::TeleportNextMap>(Owner()); !TeleportNextMap && !exits.empty()) {
    TeleportNextMap = exits.front();
  }
  mapObjects = SwitchedOnBelow<MapObjectBase>(Owner());
}

void BaseMapConfiguration::Inject(Scope& scope) {
  Resolver = scope;
  unitManager = scope.Resolve<UnitManager>();
  battleData = scope.Resolve<BattleData>();
}

void BaseMapConfiguration::OnEnable() {
  if (MapBound) MapBound->SetEnabled(false);
  SetActiveTeleportNextMap(false);
}

void BaseMapConfiguration::InitWaves(const std::function<void(int)>& onKillAllEnemy) {
  for (int index = 0; const Ref<IWaveEnemy>& wave : waves) {
    wave->Init(index++, onKillAllEnemy);
    // The points are added to the total, so a second call would count the same waves twice and the
    // room could not be cleared.
    EnemyPoints += static_cast<int>(wave->Points.size());
  }
}

void BaseMapConfiguration::StartWaves() {
  InitWaves([this](int waveIndex) { OnKillAllEnemyWave(waveIndex); });
  // Without enemies no death would ever report, so the exit has to be opened from here.
  if (EnemyPoints == 0 && TeleportNextMap) return KillAllEnemy(true).Forget();
  if (!waves.empty()) ActiveWave(0);
}

void BaseMapConfiguration::ActiveWave(int indexWave) {
  // The index is set before the spawn and the timer, both of which may lead to code that reads it.
  _indexWave = indexWave;
  waves.at(indexWave)->SpawnEnemies();
  DoCooldownWave().Forget();
}

std::optional<Vec3> BaseMapConfiguration::Corner(size_t index) const {
  return index < cornerMap.size() ? std::optional(cornerMap[index]) : std::nullopt;
}

Task<> BaseMapConfiguration::DoCooldownWave() {
  // The room has a single wave timer. Renewing its source when a wave starts drops the countdown
  // of the wave before, which would otherwise skip ahead.
  co_await Delay(timeCooldownSpawnWave, _cancellationTokenCoolDownWave.Renew());
  if (!IsLastWave()) ActiveWave(_indexWave + 1);
}

void BaseMapConfiguration::OnKillAllEnemyWave(int waveIndex) {
  // The total over all waves decides, as waves can overlap when the timer brings one early. With
  // waves of 3 and 5 points, the room is cleared at the eighth death, whichever wave it falls in.
  if (GetNumberEnemyDeath() >= EnemyPoints) {
    // The clear runs once, even if another wave reports after the total is reached.
    if (!std::exchange(isCleared, true)) KillAllEnemy(false).Forget();
  } else if (waveIndex < std::ssize(waves) - 1) {
    ActiveWave(waveIndex + 1);
  }
}
