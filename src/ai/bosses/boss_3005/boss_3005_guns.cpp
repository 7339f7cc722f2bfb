/*
 * Puts this boss's shots into the air and draws the warning line for the level one. The two aimed
 * `Shoot`s turn the bone by `LookAt`, choose a direction and pass it to the shared `Fire`; the fan
 * does the same without turning the bone. `Fire` spawns the bullet, sets its source, then launches
 * it with damage from the config field that the caller names.
 */
#include "ai/bosses/boss_3005/boss_3005_guns.h"

#include "ai/abilities/tuned_hits.h"
#include "combat/actors/base_enemy.h"
#include "movement/body/character_actor.h"
#include "platform/draw/line_renderer.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Enemy3005Projectile)
REGISTER_COMPONENT(Enemy3005RangedShoot)
REGISTER_COMPONENT(Enemy3005MachineGunShoot)
REGISTER_COMPONENT(Enemy3005Ultimate)

namespace {

Quat TowardsX(Vec3 direction) { return RotationZ(glm::degrees(std::atan2(direction.y, direction.x))); }

}  // namespace

// With an attack of 100 and a bonus of 0.5 the bullet carries 150. Nothing is spawned while the
// component is not tuned.
Task<> Enemy3005Shooter::Fire(Vec3 from, Vec3 direction, float Enemy3005Config::* bonus, CancelToken token) const {
  if (!IsTuned(*this, config.get())) co_return;
  const Ref<SceneObject> bullet =
      co_await PoolManager::Spawn(bulletPrefab, {.position = from, .rotation = TowardsX(direction), .token = token});
  const Ref<StraightMissile> missile = bullet->GetComponent<StraightMissile>();
  missile->SetSource(agent);
  missile->Initialize((1 + (*config).*bonus) * agent->attributes->GetAttack(), from, from + direction * distance,
                      shootSpeed);
}

void Enemy3005Shooter::LookAt(Vec3 target) const {
  if (targetBone) targetBone->SetRotation(TowardsX(target - targetBone->Position()));
}

// Only the side counts: a target 7 to the right and 3 up still gives (1, 0, 0).
Vec3 Enemy3005RangedShoot::Level(Vec3 target) const { return Math::Normalized(Vec3(target.x - Muzzle().x, 0, 0)); }

Task<> Enemy3005RangedShoot::StartAim(Vec3 target, CancelToken token) {
  if (IsAiming) co_return;
  co_await ArmAtTarget(target, token);
  IsAiming = false;
}

Task<> Enemy3005RangedShoot::ArmAtTarget(Vec3 target, CancelToken token) {
  const Ref<SceneObject> line = co_await agent.As<BaseEnemy>()->SpawnOwned(warningPrefab, {.token = token});
  warning.Add(line);
  const Vec2 muzzle(Muzzle());
  const Vec2 direction(Level(target));
  // The line stops at the first wall, or runs its full `distance` if the ray meets none.
  const RaycastHit2D wall = Physics2D::Raycast(muzzle, direction, distance, wallMask);
  line->GetComponent<LineRenderer>()->SetEnds(muzzle, wall ? wall.point : muzzle + direction * distance);
}

void Enemy3005RangedShoot::ClearWarning() { warning.DespawnAll(); }

Task<> Enemy3005RangedShoot::Shoot(Vec3 target, CancelToken token) {
  LookAt(target);
  return Fire(Muzzle(), Level(target), &Enemy3005Config::oneShotDamage, token);
}

Task<> Enemy3005MachineGunShoot::Shoot(Vec3 target, CancelToken token) {
  LookAt(target);
  return Fire(Muzzle(), AimAt(target), &Enemy3005Config::machineShotDamage, token);
}

Task<> Enemy3005Ultimate::Shoot(CancelToken token) {
  for (const float angle : {0.0f, firstAngle, 90.0f, secondAngle, 180.0f}) {
    const Vec3 direction(std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), 0);
    // Each shot is awaited, so one is launched before the next is spawned.
    co_await Fire(characterActor->Center(), direction, &Enemy3005Config::ultimateDamage, token);
  }
}
