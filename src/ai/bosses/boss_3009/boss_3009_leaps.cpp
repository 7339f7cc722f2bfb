/*
 * Moves Glutroot through his short leap, his lunge, his high leap and his slam, and works out the
 * damage of his strike and his roots. A leap first looks for a floor with rays and does not happen
 * if there is none; the motion itself is left to MoveAlongCurve. The high leap stores its landing
 * spot in _targetPosition and the slam drops to it, so StartJumping has to come before StartSlam.
 * Shoot comes last, because the roots start from wherever the spawn point is at that moment.
 */
#include "ai/bosses/boss_3009/boss_3009_leaps.h"

#include "ai/abilities/curve_move.h"
#include "ai/abilities/tuned_hits.h"
#include "combat/actors/base_enemy.h"
#include "combat/weapons/damage_on_touch.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Enemy3009NormalStrike)
REGISTER_COMPONENT(Enemy3009Projectile)
REGISTER_COMPONENT(Enemy3009SuperHeroLanding)

/// The way down from his high leap. It hurts all that he falls through, so that no ledge is safe.
class Enemy3009Fall : public TunedContact<Enemy3009Config, &Enemy3009Config::superHeroLandingDamage> {};
REGISTER_COMPONENT(Enemy3009Fall)

Task<> Enemy3009SkillBase::JumpCurve(Vec3 endPosition, float jumpHeight, float duration,
                                     CancelToken cancellation) const {
  return MoveAlongCurve(_characterActor, {.end = endPosition, .duration = duration, .height = Arc(jumpHeight)},
                        std::move(cancellation));
}

bool Enemy3009SkillBase::IsSafePosition(Vec3 position) const {
  constexpr float kClear = 2;
  const auto hits = [&](Vec2 direction, float reach) {
    return static_cast<bool>(Physics2D::Raycast(position, direction, reach, mapBoundHitFilter));
  };
  return hits({0, -1}, rayWallHitDistance) && !hits({-1, 0}, kClear) && !hits({1, 0}, kClear);
}

// None means that nothing on the wall layer lies within rayWallHitDistance below. The leaps take
// that as a reason to stay where they are.
std::optional<Vec3> Enemy3009SkillBase::FloorBelow(Vec3 position) const {
  const RaycastHit2D floor = Physics2D::Raycast(position, {0, -1}, rayWallHitDistance, Layers::WallMask);
  return floor ? std::optional(ToVec3(floor.point)) : std::nullopt;
}

float Enemy3009SkillBase::DamageWith(float Enemy3009Config::* bonus) const {
  // The bonus is a share on top of his attack: 0.5 with an attack of 100 gives 150. If IsTuned
  // says no, the config is not read and the damage is 0.
  return IsTuned(*this, config.get()) ? (1 + (*config).*bonus) * _character->attributes->GetAttack() : 0;
}

void Enemy3009NormalStrike::OnStart() {
  Enemy3009SkillBase::OnStart();
  Physics2D::TouchesOf(damageOnTouch->Owner()).OnTriggerEnter.Subscribe(this, &Enemy3009NormalStrike::HandleOnTouch);
}

void Enemy3009NormalStrike::HandleOnTouch(Collider2D& other) {
  const Ref<Character> hero = HeroOf(other);
  // Whatever is not the hero ends here, before any damage is worked out.
  if (!hero) return;
  const float damage =
      DamageWith(isEnemy3010 ? &Enemy3009Config::babyBossDamage : &Enemy3009Config::normalStrikeDamage);
  hero->vitals->TakeDamage(EnemyHitAtFeet(damage, _character, hero));
}

Task<> Enemy3009NormalStrike::StartJumping(Vec3 targetPosition, CancelToken cancellationToken) {
  constexpr float kNear = 15;
  // At 14 from the target he stays and the task ends at once; at 15 or more he leaps.
  if (glm::distance(_character->MidPosition(), targetPosition) < kNear) co_return;
  if (const auto end = CalculateJumpPosition(targetPosition)) co_await JumpCurve(*end, jumpDuration, cancellationToken);
}

std::optional<Vec3> Enemy3009NormalStrike::CalculateJumpPosition(Vec3 targetPosition) {
  const Vec3 right = targetPosition + Vec3(thresholdDistance, 0, 0);
  const Vec3 left = targetPosition - Vec3(thresholdDistance, 0, 0);
  const Vec3 here = _characterActor->Position();
  const bool isRightNearer = glm::distance(right, here) <= glm::distance(left, here);
  // The right side needs to be safe, and also nearer to him or the only safe one. From x = 0 with
  // the target at 20, the places are 35 and 5: he takes 5 if it is safe, and 35 only if 5 is not.
  // If neither is safe it falls to the left, and the floor check below has the last word.
  const Vec3 place = IsSafePosition(right) && (isRightNearer || !IsSafePosition(left)) ? right : left;
  const auto floor = FloorBelow(place);
  if (!floor) Debug::LogError(fmt::format("No ground\n({:.2f}, {:.2f})", place.x, place.y));
  return floor;
}

Task<> Enemy3009NormalStrike::Move(CancelToken cancellationToken) {
  Vec3 end = _characterActor->Position() + _characterActor->Forward() * moveStep;
  // A width of 0 means there are no bounds to keep to, and clamping to them would pull him to the
  // wrong place. Otherwise half his body stays clear of the edge: with the edge at 50 and a body 4
  // wide, he stops at 48.
  if (_mapBound.size.x > 0) {
    const float margin = _characterActor->BodySize.x / 2;
    end.x = Math::Clamp(end.x, _mapBound.Min().x + margin, _mapBound.Max().x - margin);
  }
  return MoveAlongCurve(_characterActor, {.end = end, .duration = durationMove}, std::move(cancellationToken));
}

std::optional<Vec3> Enemy3009SuperHeroLanding::CalculateJumpPosition(Vec3 targetPosition) {
  // The floor is looked for under him, not under the hero, and only x comes from the target. With
  // the floor at y = 2 and a distance of 20, the top is at 22 and the slam ends at 2.
  const auto floor = FloorBelow(_character->MidPosition());
  // Clearing the old spot matters: without it, the next slam would drop to where an earlier leap
  // had aimed.
  if (!floor) return _targetPosition = std::nullopt;
  _targetPosition = {targetPosition.x, floor->y, 0};
  return *_targetPosition + Vec3(0, distance, 0);
}

Task<> Enemy3009SuperHeroLanding::StartJumping(Vec3 targetPosition, CancelToken cancellation) {
  const auto top = CalculateJumpPosition(targetPosition);
  if (top) co_await JumpCurve(*top, top->y, durationJump, cancellation);
}

Task<> Enemy3009SuperHeroLanding::StartSlam(CancelToken cancellation) {
  // No spot from the last leap, no slam.
  if (!_targetPosition) co_return;
  // Either token stops the drop, the caller's or the agent's own.
  co_await MoveAlongCurve(_characterActor,
                          {.end = *_targetPosition, .duration = durationSlam, .progress = slamSpeedCurve},
                          cancellation | AgentCancelToken());
}

Task<> Enemy3009SuperHeroLanding::Shoot(CancelToken cancellationToken) {
  constexpr float kWallWithin = 500;
  const float damage = DamageWith(&Enemy3009Config::superHeroLandingDamage);
  for (int shot = 0; shot < projectileQuantity; ++shot) {
    const Vec3 start = projectileSpawnPoint->Position();
    const Vec3 direction(shot == 0 ? -1 : 1, 0, 0);
    // With no wall in reach the root still runs, and ends 500 away from its start.
    const RaycastHit2D wall = Physics2D::Raycast(start, direction, kWallWithin, Layers::WallMask);
    Ref<SceneObject> root;
    try {
      root = co_await PoolManager::Spawn(
          projectilePrefab, {.position = start, .scale = Vec3(direction.x, 1, 1), .token = cancellationToken});
    } catch (const std::exception& error) {
      // A root that fails to spawn ends the whole volley, while a failure in setting one up,
      // below, is logged and the next root still follows.
      co_return Debug::LogError(std::string("Exception spawn projectile: ") + error.what());
    }
    try {
      const Ref<StraightMissile> missile = root->GetComponent<StraightMissile>();
      missile->SetSource(_character);
      missile->Initialize(damage, start, wall ? ToVec3(wall.point) : start + direction * kWallWithin, projectileSpeed);
    } catch (const std::exception& error) {
      Debug::LogError(std::string("Exception error: ") + error.what());
    }
  }
}

Task<> Enemy3009SuperHeroLanding::ShowSlamWarningVFX(CancelToken cancellation) {
  // The place is his own position at the time of the call, so the action calls this only after the
  // leap has been awaited.
  co_await _character.As<BaseEnemy>()->SpawnOwned(slamWarningAsset,
                                                  {.position = _characterActor->Position(), .token = cancellation});
}
