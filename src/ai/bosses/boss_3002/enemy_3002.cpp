/*
 * Carries the boss's death on into the enemies that rise from it, and lets the wave go on when
 * they are gone. The kill measures the room and starts Split, which waits out the death clip and
 * places two children beside the body through SpawnHeir. childKilled counts their losses, and the
 * second brings the healing box if that is switched on, or else calls the stored release. The wave
 * has to hand that callback to HoldsWave before then, or there is nothing to call.
 */
#include "ai/bosses/boss_3002/enemy_3002.h"

#include "ai/abilities/fall.h"
#include "ai/abilities/room_probe.h"
#include "combat/units/unit_manager.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(Enemy3002)

namespace {

constexpr char kChildKey[] = "3003";
constexpr char kHealingBoxKey[] = "1000";
/// Not the walls' own layer: the boss's room marks its sides with colliders on one of these.
constexpr LayerMask kRoomSides = Layers::DefaultMask | Layers::Ignore_RaycastMask | Layers::OpponentMask;

}  // namespace

void Enemy3002::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

bool Enemy3002::HoldsWave(std::function<void()> release) {
  // The callback is kept only by a boss that splits; for others the returned false tells the
  // caller that it was dropped.
  if (canSpawnEnemy3003) killAllEnemy = std::move(release);
  return canSpawnEnemy3003;
}

void Enemy3002::OnEnable() {
  BaseEnemy::OnEnable();
  childKilled = 0;
}

void Enemy3002::OnStart() {
  FindPart(fall);
  vitals->OnKilled.Subscribe(this, &Enemy3002::HandleOnSplit);
  TotalEnemyChildren = TotalChild;
}

void Enemy3002::HandleOnSplit() {
  if (!canSpawnEnemy3003) return;
  // Has to come before Split, which clamps the children's positions to these bounds.
  MeasureRoom();
  Split().Forget();
}

void Enemy3002::MeasureRoom() {
  const RoomProbe room = RoomProbe::From(ToVec2(MidPosition()), {.walls = kRoomSides});
  if (!room.HasWalls()) return Debug::LogError("Hit count is less than 0");
  const float width = glm::distance(room.left.point, room.right.point);
  _mapBounds = {ToVec3(room.BetweenWalls()), {width, 2 * width, 0}};
}

Vec3 Enemy3002::ClaimToBounds(Vec3 position) const {
  position.x = Math::Clamp(position.x, _mapBounds.Min().x, _mapBounds.Max().x);
  return position;
}

Task<> Enemy3002::Split() {
  try {
    co_await PoolManager::PrePool(kChildKey, TotalChild);
  } catch (const std::exception&) {
    // The spawns below fail in the same way, report it, and let the wave go on.
  }
  co_await NextFrame(DestroyToken());
  if (fall) fall->EnableGravity = true;
  co_await Delay(GetAnimationDuration(AnimationType::die) + TimeDelay, DestroyToken());
  SpawnHeir(kChildKey, ClaimToBounds(positionLeft->Position()), Vec3(-1, 0, 0), &Enemy3002::HandleOnChildGone).Forget();
  SpawnHeir(kChildKey, ClaimToBounds(positionRight->Position()), Vec3(1, 0, 0), &Enemy3002::HandleOnChildGone).Forget();
}

Task<> Enemy3002::SpawnHeir(std::string key, Vec3 position, std::optional<Vec3> facing, void (Enemy3002::*onGone)()) {
  const bool showFx = key == kHealingBoxKey;
  const Ref<Character> heir = co_await unitManager->SpawnEnemy(key, position, showFx);
  if (facing) co_await NextFrame();
  if (!IsAlive()) co_return;
  // A child that failed to appear, or is dead already, is counted here. Otherwise the count would
  // stop short of two and the wave would stay held.
  if (!heir || heir->vitals->IsDead) {
    (this->*onGone)();
    co_return;
  }
  if (facing) heir->characterActor->SetYaw(*facing);
  // For this death only: the pool will hand the same object to other waves.
  heir->vitals->OnKilled.Unsubscribe(this, onGone);
  heir->vitals->OnKilled.Subscribe(this, onGone).Until(heir->RentalToken());
}

void Enemy3002::HandleOnChildGone() {
  // The first loss makes 1 and returns; the second makes 2 and goes on.
  if (++childKilled != TotalChild) return;
  if (!canSpawnEnemy1000) return FinishFamily();
  SpawnHeir(kHealingBoxKey, GetTransform().Position(), std::nullopt, &Enemy3002::FinishFamily).Forget();
}

void Enemy3002::FinishFamily() {
  // Emptied before the call, so that one release cannot run twice.
  if (const auto callback = std::exchange(killAllEnemy, nullptr)) callback();
}
