/*
 * Moves the boss, aims him and spawns his fire and grenades within limits that SetupBounds narrows
 * first. The Calculate methods and MappingRandomPoint only return points, which a caller hands on
 * to Jump, Move, Rush or ThrowGrenade. Damage is worked out when a shot or grenade is spawned, and
 * a grenade keeps its share until the blast needs it. Whatever takes longer than a frame is a
 * coroutine with a CancelToken.
 */
#include "ai/bosses/boss_3015/boss_3015_skills.h"

#include "ai/abilities/curve_move.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/enemies/room_missiles.h"
#include "combat/actors/base_enemy.h"
#include "combat/projectiles/bezier_trajectory.h"
#include "combat/weapons/damage_on_touch.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/animation/bone_follower.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/effect.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Enemy3015Jump)
REGISTER_COMPONENT(Enemy3015Move)
REGISTER_COMPONENT(Enemy3015Rush)
REGISTER_COMPONENT(Enemy3015Shoot)
REGISTER_COMPONENT(Enemy3015Grenade)

void Enemy3015Skill::SetupBounds() {
  // Emptied first, so that a zero width after the base call means it found no room. The old bounds
  // then come back already narrowed and are not narrowed again.
  const Bounds before = std::exchange(_mapBound, {});
  EnemyActionBase::SetupBounds();
  if (_mapBound.size.x == 0) {
    _mapBound = before;
  } else if (deadZoneWidth < 0 || 2 * deadZoneWidth >= _mapBound.size.x) {
    Debug::LogWarning("Invalid deadZoneWidth: Cannot shrink beyond the bounds width.");
  } else {
    // Only the size shrinks, so the centre stays and each side loses one strip: a width of 100
    // with a deadZoneWidth of 16 becomes 68. A deadZoneWidth of 50 would leave nothing, so it is
    // refused above and the full width stays.
    _mapBound.size.x -= 2 * deadZoneWidth;
  }
}

Vec3 Enemy3015Jump::CalculateJumpPoint(float jumpHeight) const {
  return _characterActor->Position() + Vec3(0, jumpHeight, 0);
}

Vec3 Enemy3015Jump::CalculateJumpPoint(const Character& target, float distanceToTarget) const {
  // For a target at x 50 that faces left, a distance of 10 gives 40, and a negative distance lands
  // behind its back.
  return LimitedToMapBound(target.MidPosition().x + distanceToTarget * target.characterActor->FacingSign());
}

Task<> Enemy3015Jump::Jump(Vec3 jumpPosition, float jumpDuration, CancelToken cancellation) const {
  return MoveAlongCurve(_characterActor, {.end = jumpPosition, .duration = jumpDuration}, std::move(cancellation));
}

Task<> Enemy3015Jump::Jump(Vec3 jumpPosition, float jumpDuration, float jumpHeight, CancelToken cancellation) const {
  // Arc is given twice the rise wanted at the middle: 12 for a jumpHeight of 6.
  return MoveAlongCurve(_characterActor, {.end = jumpPosition, .duration = jumpDuration, .height = Arc(2 * jumpHeight)},
                        std::move(cancellation));
}

std::vector<Vec3> Enemy3015Move::MappingRandomPoint(const std::vector<float>& distancesToBounds) const {
  // Entries after the second are ignored. Between ends at 16 and 84, distances of 10 and 20 give
  // 26 and 64.
  if (distancesToBounds.size() < 2) return {};
  return {LimitedToMapBound(_mapBound.Min().x + distancesToBounds[0]),
          LimitedToMapBound(_mapBound.Max().x - distancesToBounds[1])};
}

void Enemy3015Move::Move(Vec3 targetPosition, float moveSpeed) const {
  const Vec3 here = _characterActor->Position();
  // With the target straight above or below there is no side to turn to, so he keeps his facing.
  if (here.x != targetPosition.x) _characterActor->FacingTarget(targetPosition);
  _characterActor->Teleport(here + Math::Normalized(targetPosition - here) * moveSpeed * Clock::DeltaTime());
}

void Enemy3015Rush::OnStart() {
  Enemy3015Skill::OnStart();
  Physics2D::TouchesOf(damageOnTouch->Owner()).OnTriggerEnter.Subscribe(this, &Enemy3015Rush::HandleOnTouch);
}

void Enemy3015Rush::HandleOnTouch(Collider2D& other) {
  const Ref<Character> hero = HeroOf(other);
  // The bonus comes on top of 1, so an airTackleDamage of 0.5 strikes with a factor of 1.5.
  if (hero && IsTuned(*this, config.get())) StrikeWith(1 + config->airTackleDamage, _character, hero);
}

Task<> Enemy3015Rush::Rush(Vec3 endPoint, float rushDuration, CancelToken cancellationToken) const {
  return MoveAlongCurve(_characterActor, {.end = endPoint, .duration = rushDuration}, std::move(cancellationToken));
}

Task<> Enemy3015Rush::ShowWarningVFX(Vec3 endPoint, CancelToken cancellation) const {
  constexpr float kSnout = 5;
  // Read once before the wait, so that angle and length describe the same line even if he moves
  // meanwhile. From (0, 0) to (30, -40) the band is 50 + 5 long.
  const Vec3 begin = _characterActor->Position();
  const Ref<SceneObject> band = co_await _character.As<BaseEnemy>()->SpawnOwned(
      warningRushVFX,
      {.position = begin, .rotation = RotationZ(Math::AngleOf(Vec2(endPoint - begin))), .token = cancellation});
  band->GetComponent<Effect>()->length = glm::distance(begin, endPoint) + kSnout;
}

float Enemy3015Shoot::DamageWith(float Enemy3015Config::* bonus) const {
  // With an attack of 100, a bonus of 0.2 gives 120; an untuned skill gives 0.
  return IsTuned(*this, config.get()) ? (1 + (*config).*bonus) * _character->attributes->GetAttack() : 0;
}

Task<> Enemy3015Shoot::ShootFire(float fireSpeed, CancelToken cancelToken) const {
  return SpawnFire(fireShotAsset, fireShotSpawnPoint, &Enemy3015Config::fireShotDamage, fireSpeed,
                   std::move(cancelToken));
}

Task<> Enemy3015Shoot::ShootFire(CancelToken cancelToken) const {
  return SpawnFire(fireBreathAsset, fireBreathSpawnPoint, &Enemy3015Config::fireBreathDamage, 0,
                   std::move(cancelToken));
}

Task<> Enemy3015Shoot::SpawnFire(AssetRef fire, Ref<Transform> holder, float Enemy3015Config::* bonus, float speed,
                                 CancelToken token) const {
  const Vec2 direction(_characterActor->FacingSign(), 0);
  // Has to come before the holder's position is read for the spawn.
  if (const auto bone = holder->GetComponent<BoneFollower>()) bone->Follow();
  const Ref<SceneObject> object = co_await _character.As<BaseEnemy>()->SpawnOwned(
      fire, {.position = holder->Position(), .scale = Vec3(direction.x, 1, 1), .token = token});
  const Ref<EnemyBullet> bullet = object->GetComponent<EnemyBullet>();
  if (!bullet) co_return Debug::LogWarning("Cannot get enemy bullet");
  bullet->Initialized(_character, _mapBound, direction, DamageWith(bonus), speed);
  // The breath passes a speed of 0, so it gets its damage but is not launched.
  if (speed > 0) bullet->StartLaunch();
}

std::vector<Vec3> Enemy3015Shoot::CalculateGrenadesEndPoint(Vec3 targetPosition, int totalGrenade,
                                                            const std::vector<float>& grenadesSpacing) const {
  constexpr int kAtTarget = 1;
  if (std::ssize(grenadesSpacing) != totalGrenade) {
    Debug::LogError("GrenadesSpacing array length must match totalGrenade.");
    return {};
  }
  const float left = _mapBound.Min().x, right = _mapBound.Max().x;
  std::vector<Vec3> points;
  for (int i = 0; i < totalGrenade; ++i) {
    float x = targetPosition.x;
    if (i != kAtTarget) {
      // Facing right towards 50 with spacings 8, 0 and 12, the first lands at 58 and the third at
      // 38. The second spacing is not read but still counts towards the length.
      x -= grenadesSpacing[i] * static_cast<float>(i - kAtTarget) * _characterActor->FacingSign();
      // Gives back the strips that SetupBounds took: ends at 16 and 84 allow 0 to 100 here. A
      // point at 90 is then past the right end and lies deadZoneHeight lower.
      x = Math::Clamp(x, left - deadZoneWidth, right + deadZoneWidth);
    }
    points.emplace_back(x, _mapBound.Min().y - (x < left || x > right ? deadZoneHeight : 0), 0);
  }
  return points;
}

Task<> Enemy3015Shoot::ThrowGrenade(std::vector<Vec3> grenadesEndPoint, std::vector<float> grenadesHeight,
                                    float grenadeSpeed, CancelToken cancellation) const {
  if (const auto bone = grenadeSpawnPoint->GetComponent<BoneFollower>()) bone->Follow();
  const float damage = DamageWith(&Enemy3015Config::grenadeLaunchDamage);
  // The shorter list sets the number, and each grenade is spawned before the next is begun.
  for (size_t i = 0; i < std::min(grenadesEndPoint.size(), grenadesHeight.size()); ++i) {
    const Ref<SceneObject> grenade = co_await _character.As<BaseEnemy>()->SpawnOwned(
        grenadeAsset, {.position = grenadeSpawnPoint->Position(), .token = cancellation});
    if (const Ref<Enemy3015Grenade> lantern = grenade->GetComponent<Enemy3015Grenade>()) {
      lantern->Initialized(_character, damage, grenadesEndPoint[i], grenadesHeight[i], grenadeSpeed);
    } else {
      Debug::LogWarning("Cannot get enemy bullet");
    }
  }
}

void Enemy3015Grenade::Initialized(const Ref<Character>& source, float totalDamage, Vec3 endPoint, float height,
                                   float speed) {
  // Must precede the throw, since Explore reads the stored source and damage.
  Initialized(source, totalDamage);
  StartThrow(endPoint, height, speed).Forget();
  if (!circleCollider2D) return Debug::LogWarning("This " + Owner().name + " doesn't have collider!");
  circleCollider2D->SetEnabled(false);
  CallAfter(delayActiveHitbox, RentalToken(), [this] { circleCollider2D->SetEnabled(true); });
}

Task<> Enemy3015Grenade::StartThrow(Vec3 endPoint, float height, float speed) {
  const CancelToken use = RentalToken();
  const Vec3 onTheFloor(0, GetTransform().LocalScale().y / 2, 0);
  // Raised by half its height to rest on the floor; warning and blast use the bare endPoint.
  co_await Throw(endPoint + onTheFloor, speed, height, use);
  co_await Explore(endPoint, use);
}

// The time depends on the height alone, not on the way.
Task<> Enemy3015Grenade::Throw(Vec3 endPosition, float baseSpeed, float maxHeight, CancelToken cancellationToken) {
  const Vec3 begin = GetTransform().Position();
  // The control point is not reached: between ends at height 0, a maxHeight of 10 puts the top of
  // the curve at 5.
  const Vec3 control((begin.x + endPosition.x) / 2, maxHeight + std::max(begin.y, endPosition.y), 0);
  // A height of 10 at speed 20 takes 0.5. Without speed the loop is skipped and the grenade is set
  // straight at its end, so nothing divides by zero.
  const float duration = baseSpeed > 0 ? maxHeight / baseSpeed : 0;
  const auto lerp = BezierTrajectory::InterpolateFunc<Vec3>(LinearInterpolatesType::Vector3);
  for (float time = 0; time < duration; time += Clock::DeltaTime()) {
    const float share = time / duration;
    GetTransform().SetPosition(BezierTrajectory::Quadratic(
        begin, control, endPosition, isUseAcceleration ? Math::Clamp01(_speedCurve.Evaluate(share)) : share, lerp));
    co_await NextFrame(cancellationToken);
  }
  // The loop stops before a share of 1 is drawn, so the exact end is set here.
  GetTransform().SetPosition(endPosition);
}

Task<> Enemy3015Grenade::Explore(Vec3 endPoint, CancelToken cancellation) {
  const SpawnOptions place{.position = endPoint, .token = cancellation};
  _source.As<BaseEnemy>()->SpawnOwned(warningVFX, place).Forget();
  co_await Delay(chargedTime, cancellation);
  const Ref<SceneObject> blast = co_await PoolManager::Spawn(exploreVFX, place);
  blast->GetComponent<TouchHazard>()->Initialized(_source, _totalDamage);
  // Comes last, because the blast is spawned under the token of this grenade's own use.
  DespawnProjectile();
}
