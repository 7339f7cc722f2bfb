/*
 * Makes the boss's lines and arrows on the orders of his actions. The aimed skill works out a
 * direction from the target's side and an elevation, and uses it alike for the warning line and
 * for the missile. The rain marks the floor, drops a leading arrow at once and scatters a row
 * around it after short random delays. Falling arrows are pooled: SetData arms one after it is
 * spawned, OnFrame moves it to the floor, and a touch hurts the hero.
 */
#include "ai/bosses/boss_3004/boss_3004_skills.h"

#include "combat/actors/base_enemy.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "movement/body/character_actor.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/line_renderer.h"
#include "platform/math/random.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Enemy3004Skill3Projectile)
REGISTER_COMPONENT(Enemy3004Skill3)
REGISTER_COMPONENT(Enemy3004Skill1)
REGISTER_COMPONENT(Enemy3004Skill2Projectile)
REGISTER_COMPONENT(Enemy3004Skill2)

Vec3 Enemy3004Skill3::Direction(Vec3 target, float angle) const {
  const float side = target.x > characterActor->Position().x ? 1 : -1;
  // An angle of 30 gives about (0.87, 0.5) towards the right and (-0.87, 0.5) towards the left, so
  // a positive angle rises on both sides.
  return {side * std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), 0};
}

Task<> Enemy3004Skill3::StartAim(Vec3 target, float angle, CancelToken token) {
  if (IsAiming) co_return;
  co_await ArmAtTarget(target, angle, token);
  // The flag is down when the wait ends, so a caller that wants it up has to set it afterwards.
  IsAiming = false;
}

Task<> Enemy3004Skill3::ArmAtTarget(Vec3 target, float angle, CancelToken token) {
  const Ref<SceneObject> laser = co_await agent.As<BaseEnemy>()->SpawnOwned("aim_laser", {.token = token});
  // Handed over before it is drawn, so that ClearWarning can remove it from here on.
  lasers.Add(laser);
  const Vec2 muzzle(Muzzle());
  const Vec2 direction(Direction(target, angle));
  const RaycastHit2D wall = Physics2D::Raycast(muzzle, direction, distance, wallMask);
  laser->GetComponent<LineRenderer>()->SetEnds(muzzle, wall ? wall.point : muzzle + direction * distance);
}

Task<> Enemy3004Skill3::Shoot(Vec3 target, float angle, CancelToken token) {
  const Vec3 direction = Direction(target, angle);
  // The sign of the rotation follows the side: an elevation of 30 turns the arrow by 30 on the
  // right and by -30 on the left, where the scale faces it the other way.
  const Ref<SceneObject> arrow =
      co_await PoolManager::Spawn(bulletPrefab, {.position = Muzzle(),
                                                 .rotation = RotationZ(direction.x < 0 ? -angle : angle),
                                                 .scale = ScaleFacing(target),
                                                 .token = token});
  Launch(*arrow->GetComponent<StraightMissile>(), direction);
}

void Enemy3004Skill3::ClearWarning() {
  IsAiming = false;
  lasers.DespawnAll();
}

void Enemy3004Skill2Projectile::SetData(const Ref<BaseEnemy>& source, Vec3 startPosition, float damage, float speed,
                                        float groundY) {
  _source = source;
  _totalDamage = damage;
  _speed = speed;
  _groundY = groundY;
  // The object may have landed in an earlier use, so this is cleared again; left set, the arrow
  // would hang where it starts. OnDisable lowers _isInit, which keeps a reused arrow from falling
  // or hurting until it gets its new data.
  _completed = false;
  _isInit = true;
  GetTransform().SetPosition(startPosition);
}

void Enemy3004Skill2Projectile::OnFrame() {
  if (!_isInit || _completed) return;
  const Vec3 here = GetTransform().Position() - Vec3(0, _speed * Clock::DeltaTime(), 0);
  GetTransform().SetPosition(here);
  if (here.y <= _groundY) Land();
}

void Enemy3004Skill2Projectile::Land() {
  _completed = true;
  if (hasImpactVFX) {
    // Tied to the arrow's destruction and not to its rental, which may end just below, before the
    // effect has appeared.
    PoolManager::Spawn(ImpactVFX, {.position = GetTransform().Position(), .token = DestroyToken()}).Forget();
  }
  if (!hasDelayOnAchieved) return DespawnProjectile();
  // The rental token drops this timer if a touch sends the arrow back first, so it cannot despawn
  // the object in its next use.
  CallAfter(bulletTime, RentalToken(), [this] { DespawnProjectile(); });
}

void Enemy3004Skill2Projectile::HandleOnTouch(Collider2D& other) {
  if (!_isInit) return;
  if (const Ref<Character> hero = TouchedHero(other)) {
    Damage hit = EnemyHit(_totalDamage, _source, hero);
    hit.ImpactPosition = _source->MyTransform()->Position();
    hero->vitals->TakeDamage(hit);
  }
  // Any touch at floor level ends the arrow, the hero's or not. Above the floor it falls on, even
  // after a hit.
  if (GetTransform().Position().y <= _groundY) DespawnProjectile();
}

int Enemy3004Skill2::RainCount() const {
  // The defaults give 10 / 0.8 = 12.5, which rounds to 12. An offset of zero or less gives no row,
  // and avoids the division.
  return offset > 0 ? static_cast<int>(std::nearbyint(fallAreaRange / offset)) : 0;
}

void Enemy3004Skill2::Launch(Vec3 from, Vec3 targetPosition, float groundY) {
  // Kept in a field because the arrows read it only once they have spawned, after their delays; a
  // later Launch replaces it for those still to come.
  _groundY = groundY;
  SpawnWarning({targetPosition.x, groundY, targetPosition.z}).Forget();
  const int count = RainCount();
  for (int i = 0; i < count; ++i) {
    // For 12 arrows the steps run from -6 to 5, which is -4.8 to 4 at the default offset. The row
    // therefore reaches one step further left, and its step 0 shares the leading arrow's column.
    SpawnProjectileVFX(from + Vec3(offset * static_cast<float>(i - count / 2), 0, 0)).Forget();
  }
  SpawnProjectile(from).Forget();
}

Task<> Enemy3004Skill2::SpawnWarning(Vec3 position) {
  const Rental warning(co_await PoolManager::Spawn(warningPrefab, {.position = position, .token = RentalToken()}));
  co_await Delay(warningTime, DestroyToken());
  PoolManager::Despawn(warning);
}

Task<> Enemy3004Skill2::SpawnProjectileVFX(Vec3 startPoint) {
  co_await Delay(Random::Range(startOffsetDelayMin, startOffsetDelayMax), RentalToken());
  // Less than the arrow that leads them, which has his buffs; but a raid's boss deals a small part of either.
  const AgentAttributes& stats = *agent->attributes;
  const float damage = stats.Get(AttributeType::Attack) * stats.GetAttackBoonBonus();
  co_await Drop(projectileVFX, startPoint, damage, projectileVFXSpeed);
}

Task<> Enemy3004Skill2::SpawnProjectile(Vec3 startPoint) {
  return Drop(projectilePrefab, startPoint, agent->attributes->GetAttack(), projectileSpeed);
}

Task<> Enemy3004Skill2::Drop(AssetRef arrow, Vec3 startPoint, float damage, float speed) {
  const Ref<BaseEnemy> source = agent.As<BaseEnemy>();
  const Ref<SceneObject> object = co_await PoolManager::Spawn(arrow, {.position = startPoint, .token = RentalToken()});
  object->GetComponent<Enemy3004Skill2Projectile>()->SetData(source, startPoint, damage, speed, _groundY);
}
