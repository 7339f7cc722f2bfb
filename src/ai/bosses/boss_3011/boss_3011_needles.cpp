/*
 * A row of needles waits in `needleQueue`, which SpawnNeedle fills and ReleaseNeedle empties from
 * the front. Aiming and showing the ways touch just what is still queued, so a needle that has
 * been let go keeps its course. Each needle gets its damage and speed when it is spawned, but its
 * collider stays off until StartRelease.
 */
#include "ai/bosses/boss_3011/boss_3011_needles.h"

#include "ai/abilities/tuned_hits.h"
#include "combat/actors/base_enemy.h"
#include "foundation/logging/debug.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(Enemy3011Projectiles)
REGISTER_COMPONENT(Enemy3011HomingSwords)

void Enemy3011Projectiles::Initialized(const Bounds& mapBound, const Ref<Character>& source, float totalDamage,
                                       float needleSpeed) {
  Aim(source, mapBound, {}, needleSpeed, totalDamage);
  boxCollider2D->SetEnabled(false);
  way->SetActive(false);
}

void Enemy3011Projectiles::StartRelease(float lifetime) {
  // The tip is opposite to the needle's up, so it flies that way, as it points at the moment of
  // release.
  _direction = -Vec2(GetTransform().Up());
  _isLaunch = true;
  boxCollider2D->SetEnabled(true);
  way->SetActive(false);
  // Tied to this rental, so the timer doesn't reach a later use of the same pooled needle.
  CallAfter(lifetime, RentalToken(), [this] { DespawnProjectile(); });
}

bool Enemy3011Projectiles::HasArrived() const {
  const Vec2 here = Position();
  // Above, the limit is raised: with a ceiling at 12 and a threshold of 10, a needle has arrived
  // only beyond 22. The floor and the walls count at once.
  return here.y <= _mapBounds.Min().y || here.y > _mapBounds.Max().y + thresholdMapBoundYAxis ||
         here.x <= _mapBounds.Min().x || here.x >= _mapBounds.Max().x;
}

void Enemy3011Projectiles::OnComplete() {
  _isLaunch = false;
  rb2D->velocity = {};
  boxCollider2D->SetEnabled(false);
  const Transform& transform = GetTransform();
  PoolManager::Spawn(needleImpactVFX,
                     {.position = transform.Position(), .rotation = transform.Rotation(), .token = DestroyToken()})
      .Forget();
}

Vec3 Enemy3011HomingSwords::CalculateNeedlePosition(int needleID, Vec3 centerPosition, float distancePerNeedle) {
  constexpr int kMiddle = 2;
  // Counted from the third whatever the total is: at a distance of 3, ids 0 to 4 stand at -6, -3,
  // 0, 3 and 6 from the centre.
  return centerPosition + Vec3(distancePerNeedle * static_cast<float>(needleID - kMiddle), 0, 0);
}

Task<> Enemy3011HomingSwords::SpawnNeedle(int totalNeedle, Vec3 needleCenterPosition, float distancePerNeedle,
                                          float needleSpeed, float delaySpawnTime, CancelToken cancelToken) {
  // Before the check of the config, so an untuned boss is left with no old needles either.
  DespawnQueue();
  if (!IsTuned(*this, config.get())) co_return;
  for (int id = 0; id < totalNeedle; ++id) {
    const Vec3 position = CalculateNeedlePosition(id, needleCenterPosition, distancePerNeedle);
    const float damage = (1 + config->homingSwordsDamage) * _character->attributes->GetAttack();
    try {
      const Ref<SceneObject> needle =
          co_await _character.As<BaseEnemy>()->SpawnOwned(needlePrefab, {.position = position, .token = cancelToken});
      needle->GetComponent<Enemy3011Projectiles>()->Initialized(_mapBound, _character, damage, needleSpeed);
      needleQueue.emplace_back(needle);
    } catch (const Cancelled&) {
      // Cancellation ends the whole row, while the handler below gives up one needle and goes on.
      throw;
    } catch (const std::exception& error) {
      Debug::Log(fmt::format("## Error spawning needle {0} with {1}", id, error.what()));
      // The failed needle leaves a gap, as places follow from the id, and its delay is skipped.
      continue;
    }
    co_await Delay(delaySpawnTime, cancelToken);
  }
}

void Enemy3011HomingSwords::AimNeedlesAtPlayer(const Character& target) const {
  constexpr float kTipIsDown = 90;
  for (const Rental& needle : needleQueue) {
    // A needle may have gone back to the pool while its entry is still queued.
    if (!needle) continue;
    const Vec3 way = target.MidPosition() - needle->GetTransform().Position();
    // A hero straight below is at -90, which gives 0, the needle's rest. One straight to the right
    // is at 0, which gives 90 and swings the tip to him.
    needle->GetTransform().SetRotation(RotationZ(Math::AngleOf(Vec2(way)) + kTipIsDown));
  }
}

void Enemy3011HomingSwords::ShowWays() const {
  for (const Rental& needle : needleQueue) {
    if (needle) needle->GetComponent<Enemy3011Projectiles>()->ShowWay();
  }
}

Task<> Enemy3011HomingSwords::ReleaseNeedle(float delayDespawn, float needleDelayReleaseTime, CancelToken cancelToken) {
  while (!needleQueue.empty()) {
    // Counted before the pop, so that all lifetimes end together. With five needles, 0.34 between
    // them and 0.5 after, the first gets 2.2 seconds. The second flies 0.34 later and gets 1.86.
    const float untilAllFly = static_cast<float>(needleQueue.size()) * needleDelayReleaseTime;
    const Rental needle = needleQueue.front();
    // Out of the queue before it flies, so AimNeedlesAtPlayer no longer turns it and DespawnQueue
    // leaves it to its own timer.
    needleQueue.pop_front();
    if (needle) needle->GetComponent<Enemy3011Projectiles>()->StartRelease(untilAllFly + delayDespawn);
    co_await Delay(needleDelayReleaseTime, cancelToken);
  }
}

void Enemy3011HomingSwords::DespawnQueue() {
  for (const Rental& needle : std::exchange(needleQueue, {})) PoolManager::Despawn(needle);
}
