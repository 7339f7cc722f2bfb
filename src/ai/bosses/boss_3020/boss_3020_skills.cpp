/*
 * Moves a boss along timed curves, steers him after a target, sends shock waves to both sides and
 * teleports him. The base looks up the room helper in `OnBind`, so `Room` needs that to have run;
 * following and the waves' height depend on it. A dash by speed is turned into one by duration.
 * Following and teleporting write the same gravity flag on the `Fall` in his branch, so the last
 * write counts.
 */
#include "ai/bosses/boss_3020/boss_3020_skills.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/curve_move.h"
#include "ai/abilities/fall.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/abilities/wall_shot.h"
#include "combat/actors/base_enemy.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"

REGISTER_COMPONENT(Enemy3020Dash)
REGISTER_COMPONENT(Enemy3020Summon)
REGISTER_COMPONENT(Enemy3020Strike)
REGISTER_COMPONENT(Enemy3020Teleport)

void Enemy3020SkillBase::OnBind() {
  EnemyActionBase::OnBind();
  _boundHelper = ComponentUtilities::GetComponentInBranch<BoundHelper>(*this);
}

// Lowering the centre by half of what the height loses keeps the floor in place. With a ceiling of
// 100, a room 120 high loses 20 and its centre drops by 10, so only the top comes down.
Bounds Enemy3020SkillBase::Room() const {
  Bounds room = _boundHelper->GetBounds();
  const float excess = std::max(room.size.y - ceiling, 0.0f);
  room.center.y -= excess / 2;
  room.size.y -= excess;
  return room;
}

Task<> Enemy3020Dash::ProcessDash(float duration, Vec3 dashPosition, CancelToken token,
                                  std::function<bool(float)> isInterrupted, std::function<void()> onInterrupted) const {
  // Captures by value, because this method returns the task at once and its locals are gone while
  // the curve runs. `std::exchange` yields true on the first call only, so later calls never end
  // the dash.
  const auto endsEarly = [=, isFirst = true](float progress) mutable {
    const bool ends = std::exchange(isFirst, false) && isInterrupted && isInterrupted(progress);
    if (ends && onInterrupted) onInterrupted();
    return ends;
  };
  return MoveAlongCurve(_characterActor, {.end = dashPosition, .duration = duration, .endsEarly = endsEarly},
                        std::move(token));
}

Task<> Enemy3020Dash::ProcessDashWithSpeed(float speed, Vec3 dashPosition, CancelToken token) const {
  if (speed <= 0) {
    Log::Error("{} dashes at no speed", Owner().name);
    return {};
  }
  const float way = glm::distance(_characterActor->Position(), dashPosition);
  // With a speed of 1.5, a way of 30 takes 30 / (1.5 * 10) = 2 seconds.
  return ProcessDash(way / (speed * SPEED_FACTOR), dashPosition, std::move(token));
}

Task<> Enemy3020Dash::SmoothFollowTarget(Ref<Character> target, float duration, float speed, float inertiaTime,
                                         float verticalSpeed, CancelToken token) const {
  constexpr float kRiseSeconds = 2;
  constexpr float kNearCeiling = 0.5f;
  const Bounds room = Room();
  const float maxHeight = room.Max().y - _characterActor->BodySize.y;
  Vec2 direction(_characterActor->FacingSign(), 0), velocity(0);
  Ref<SceneObject> smoke;
  for (float elapsed = 0; elapsed < duration;) {
    const float step = Clock::DeltaTime();
    elapsed += step;
    Vec3 place = _characterActor->Position();
    // Within 0.5 of his highest place he stops moving, and the loop only lets the remaining time
    // run out.
    if (std::abs(place.y - maxHeight) > kNearCeiling) {
      Vec2 way = direction;
      if (duration - elapsed <= kRiseSeconds) {
        // The smoke also marks that the rise has begun, so that gravity is not switched off anew
        // in each frame. This method leaves it off when it ends.
        if (!smoke) {
          ActiveGravity(false);
          _characterActor->ForceNotGrounded();
          smoke = co_await _character.As<BaseEnemy>()->SpawnOwned(
              _smokeVfx, {.parent = _character->MyTransform(), .token = token});
        }
        // The direction is no longer steered during the rise. From (1, 0) it becomes about (0.71,
        // 0.71), so he drifts sideways at 71% of his speed, while the climb has a speed of its
        // own.
        way = Math::Normalized(way + Vec2(0, 1));
        place.y += verticalSpeed * step;
      } else {
        // A target 3 to the right and 4 above gives (0.6, 0.8). As only x moves him here, he tends
        // towards 60% of his speed.
        const Vec2 towards = Math::Normalized(Vec2(target->MidPosition() - place));
        direction =
            Math::Normalized(Math::SmoothDamp(direction, towards, velocity, inertiaTime, Math::kInfinity, step));
      }
      place.x = Math::Clamp(place.x + way.x * speed * step, room.Min().x, room.Max().x);
      _characterActor->Teleport(Vec3(place.x, place.y, 0));
    }
    co_await NextFrame(token);
  }
}

void Enemy3020Dash::ActiveGravity(bool isActive) const {
  ComponentUtilities::GetComponentInBranch<Fall>(*this)->EnableGravity = isActive;
}

void Enemy3020Summon::SummonShockWaves(float shockWaveSpeed, const CancelToken& cancellationToken) const {
  if (!IsTuned(*this, enemy3020Config.get())) return;
  for (const float side : {-1.0f, 1.0f}) {
    SummonSingleShockWave({side, 0}, enemy3020Config->damageCandySlam, shockWaveSpeed, cancellationToken).Forget();
  }
}

Task<> Enemy3020Summon::SummonSingleShockWave(Vec2 direction, float multiplyDamage, float speed,
                                              CancelToken tokenCancel) const {
  constexpr float kAboveFloor = 3;
  const Vec3 start(shockWaveSpawnPoint->Position().x, Room().Min().y + kAboveFloor, 0);
  const Ref<SceneObject> wave = co_await PoolManager::Spawn(shockWaveFx, {.position = start, .token = tokenCancel});
  ArmHitBox(*wave, _character, 1 + multiplyDamage);
  LaunchToWall(Rental(wave), direction, speed);
}

void Enemy3020Summon::ShowLanding() const {
  PoolManager::Spawn(landingFx, {.position = _characterActor->Position(), .token = RentalToken()}).Forget();
}

void Enemy3020Teleport::ProcessTeleport(Vec3 position) const {
  ComponentUtilities::GetComponentInBranch<Fall>(*this)->EnableGravity = position.y <= 0;
  _characterActor->Teleport(position);
}
