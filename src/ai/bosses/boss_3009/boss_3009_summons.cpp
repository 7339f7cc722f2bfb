/*
 * Calls down the lightning that hatches Glutroot's young, and digs him to the middle of the room
 * to send out walls of earth. A leap notes which half of the room the target is in, and the
 * strikes later fall in that half, so the leap should come first. Each strike runs its own course
 * of charge, warning, bolt and hatching, beside the others. His death sweeps the young away, and
 * one that hatches too late for that sweep sets off another. The digging part shares no state with
 * the summoning.
 */
#include "ai/bosses/boss_3009/boss_3009_summons.h"

#include "ai/abilities/room_probe.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/engine/black_board.h"
#include "combat/actors/base_enemy.h"
#include "combat/units/unit_manager.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(Enemy3009Lightning)
REGISTER_COMPONENT(Enemy3009Summon)
REGISTER_COMPONENT(Enemy3009WallVFX)
REGISTER_COMPONENT(Enemy3009MovingWall)

void Enemy3009Lightning::Initialized(const Ref<Character>& source, float totalDamage) {
  TouchHazard::Initialized(source, totalDamage);
  // The strike ends itself after despawnTime, counted from this call and not from the moment it
  // was spawned.
  CallAfter(despawnTime, RentalToken(), [this] { Completed(); });
}

// The manager may be missing. Then the lightning still falls, but nothing hatches and nothing is
// swept away at his death.
void Enemy3009Summon::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

void Enemy3009Summon::OnStart() {
  Enemy3009SkillBase::OnStart();
  _character->vitals->OnKilled.Subscribe(this, &Enemy3009Summon::HandleEventKill);
}

// Twice, because those that have just hatched are still immune.
Task<> Enemy3009Summon::HandleEventKill() {
  constexpr float kHatchingTime = 0.3f;
  if (!unitManager) co_return;
  unitManager->KillAllEnemy(false);
  co_await Delay(kHatchingTime, RentalToken());
  unitManager->KillAllEnemy(false);
}

std::optional<Vec3> Enemy3009Summon::CalculateJumpPosition(Vec3 target) {
  // Kept for the lightning, and set even when no floor is found below. In a room from 0 to 100, a
  // hero at 30 counts as left and he leaps to 95; a hero at exactly 50 counts as right, and he
  // leaps to 5.
  _isOnTheLeft = target.x < _mapBound.center.x;
  const float x = _isOnTheLeft ? _mapBound.Max().x - distanceToWall : _mapBound.Min().x + distanceToWall;
  const auto floor = FloorBelow({x, _mapBound.center.y, 0});
  if (!floor) Debug::LogError("No ground detected!\r Something is missing!");
  return floor;
}

Task<> Enemy3009Summon::StartJump(Vec3 targetPosition, CancelToken cancellationToken) {
  if (const auto end = CalculateJumpPosition(targetPosition)) co_await JumpCurve(*end, jumpDuration, cancellationToken);
}

Task<> Enemy3009Summon::StartLightningAttack(CancelToken cancelToken) {
  std::vector<Task<>> strikes;
  // The strikes overlap, so the wait is as long as the slowest one and not the sum. Both lists of
  // per-strike values need at least totalLightning entries, since at() throws past their end.
  for (int i = 0; i < totalLightning; ++i) strikes.push_back(ExecuteLightningAttack(i, cancelToken));
  co_await WhenAll(strikes);
}

Task<> Enemy3009Summon::ExecuteLightningAttack(int lightningIndex, CancelToken cancelToken) {
  co_await Delay(chargeTime.at(lightningIndex), cancelToken);
  // Worked out once, after the charge, so that the warning, the bolt and the young one share a
  // spot even if he moves in the meantime.
  const Vec3 position = CalculateLightningPosition(lightningIndex);
  // Not awaited, so the time it takes to spawn does not lengthen the warning delay.
  _character.As<BaseEnemy>()->SpawnOwned(warningPrefab, {.position = position, .token = cancelToken}).Forget();
  co_await Delay(lightningWarnTime, cancelToken);
  const Ref<SceneObject> strike =
      co_await PoolManager::Spawn(lightningPrefab, {.position = position, .token = cancelToken});
  if (const auto lightning = strike->GetComponent<Enemy3009Lightning>()) {
    lightning->Initialized(_character, DamageWith(&Enemy3009Config::summonDamage));
  } else {
    Debug::LogError("We've tried to get lightning component but we're failed!\n Something was wrong");
  }
  // Hatching goes on by itself, and the strike counts as done without it. It also follows when the
  // bolt had no lightning component.
  SummonBabyBoss(position).Forget();
}

Vec3 Enemy3009Summon::CalculateLightningPosition(int lightningIndex) const {
  // A negative distance would put the strike outside the room, so it counts as 0. In a room from 0
  // to 100, a distance of 2 gives x = 2 on the left and 98 on the right; the height is his own,
  // not the hero's.
  const float fromWall = std::max(lightningDistanceToWall.at(lightningIndex), 0.0f);
  return {_isOnTheLeft ? _mapBound.Min().x + fromWall : _mapBound.Max().x - fromWall, _characterActor->Position().y, 0};
}

Task<> Enemy3009Summon::SummonBabyBoss(Vec3 targetPosition) {
  if (!unitManager) co_return;
  const Ref<Character> young = co_await unitManager->SpawnEnemy(babyBossPrefab, targetPosition);
  // Checked after the wait, as either of them may be gone by then.
  if (!young || !_character) co_return;
  // He may have died while it was hatching.
  if (_character->vitals->IsDead) co_return co_await HandleEventKill();
  const Ref<BlackBoard> board = young->GetComponentInChildren<BlackBoard>();
  if (!board) co_return;
  // The young one starts with its cooldown already running, so it does not attack in the moment it
  // hatches.
  board->SetFloat(GameWorldIds::CooldownTimer, babyBossDelayAttack);
  board->SetBool(GameWorldIds::CooldownActive, true);
  board->SetInt(GameWorldIds::CurrentActionSequence, 0);
}

void Enemy3009WallVFX::Initialize(float damageAmount, Vec3 start, Vec3 end, float speed) {
  Enemy3009Projectile::Initialize(damageAmount, start, end, speed);
  // At 0 or less there is no timer, and the wall ends only as any other root does.
  if (despawnTime > 0) CallAfter(despawnTime, RentalToken(), [this] { OnComplete(); });
}

std::optional<Vec3> Enemy3009MovingWall::CalculateCenterPoint() const {
  constexpr float kReach = 160;  // the survival event's arena is wider than 100
  const RoomProbe room = RoomProbe::From(_character->MidPosition(), {.reach = kReach});
  // Without walls there is no middle to find, so he gets no point at all.
  if (!room.HasWalls()) {
    Debug::LogError("No wall found!\nSomething was missing!");
    return std::nullopt;
  }
  const RaycastHit2D floor = Physics2D::Raycast(room.BetweenWalls(), {0, -1}, kReach, Layers::WallMask);
  if (floor) return ToVec3(floor.point);
  Debug::LogError("No ground found!\nSomething was missing!");
  return std::nullopt;
}

void Enemy3009MovingWall::Move() const {
  // The action calls this between the clip that digs him in and the one that brings him up.
  // Without a centre he comes up where he went down.
  if (const auto center = CalculateCenterPoint()) _characterActor->Teleport(*center);
}

Task<> Enemy3009MovingWall::SpawnWall() {
  constexpr float kWallWithin = 500;
  if (!IsTuned(*this, config.get())) co_return;
  const float damage = (1 + config->movingWallDamage) * _character->attributes->GetAttack();
  // Read once before the loop, which waits at each spawn: if he turns in between, the walls of
  // this beat still keep to their first directions.
  const Vec3 ahead = _characterActor->Forward();
  for (const Ref<Transform>& place : wallSpawnPoints) {
    const Vec3 start = place->Position();
    const Vec3 direction = place == wallSpawnPoints.front() ? -ahead : ahead;
    const RaycastHit2D end = Physics2D::Raycast(start, direction, kWallWithin, Layers::WallMask);
    if (!end) {
      Debug::LogError("No Wall");
      // Only this point is passed over; the ones after it still get their walls.
      continue;
    }
    const Ref<SceneObject> wall = co_await PoolManager::Spawn(wallPrefab, {.position = start, .token = RentalToken()});
    const Ref<StraightMissile> missile = wall->GetComponent<StraightMissile>();
    missile->SetSource(_character);
    // For an Enemy3009WallVFX this reaches its own Initialize, which may add the timer.
    missile->Initialize(damage, start, ToVec3(end.point), wallSpeed);
  }
}
