/*
 * Places, scales and times the pillars, and moves the bone follower for the leap. A caster uses
 * `At` for both warning and pillar, so the same target and standing place give the same fit.
 * `Shoot` spawns the pillar, then calls `SetSource`, which lets it hurt, and `Initialize`, which
 * starts its timers.
 */
#include "ai/bosses/boss_3006/boss_3006_skills.h"

#include "ai/abilities/room_probe.h"
#include "ai/abilities/straight_missile.h"
#include "combat/actors/base_enemy.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(Enemy3006GroundPound)
REGISTER_COMPONENT(Enemy3006Melee)
REGISTER_COMPONENT(Enemy3006Pillar)
REGISTER_COMPONENT(Enemy3006VerticalPillar)
REGISTER_COMPONENT(Enemy3006HorizontalPillar)

void Enemy3006GroundPound::SetFollowerTarget(const Transform& target) const {
  if (jumpBoneFollower) jumpBoneFollower->SetPosition(target.Position());
}

void Enemy3006Pillar::SetSource(const Ref<IAgent>& source) {
  _source = source.As<Character>();
  _isInit = true;
}

void Enemy3006Pillar::Initialize(float damageAmount, Vec3 position) {
  _totalDamage = damageAmount;
  GetTransform().SetPosition(position);
  // By default it hurts for 0.45 seconds and stands for 0.65, so the last 0.2 are harmless.
  CallAfter(hurtingTime, RentalToken(), [this] { _isInit = false; });
  DelayDespawn(standingTime).Forget();
}

void Enemy3006Pillar::HandleOnTouch(Collider2D& other) {
  if (!_isInit) return;
  if (const Ref<Character> hero = TouchedHero(other)) {
    hero->vitals->TakeDamage(EnemyHitAtFeet(_totalDamage, _source, hero));
  }
}

Task<> Enemy3006Pillar::DelayDespawn(float delay) {
  co_await Delay(delay, RentalToken());
  OnComplete();
}

SpawnOptions Enemy3006PillarCaster::At(Vec3 target, CancelToken token) const {
  constexpr float kAboveTarget = 2;
  Vec3 scale(1);
  if (widthToFit > 0) {
    const RoomProbe room = RoomProbe::From(characterActor->Center());
    // Walls 12 and 8 away with a template 10 wide give a scale of 2.
    if (room.HasWalls()) scale.x = (room.left.distance + room.right.distance) / widthToFit;
  }
  const float floor = characterActor->Position().y;
  // A target at 7 over a floor at 1, with a template 4 high, gives (7 + 2 - 1) / 4 = 2. Low
  // targets never shrink it below 1.
  if (heightToFit > 0) scale.y = std::max(1.0f, (target.y + kAboveTarget - floor) / heightToFit);
  return {.position = {target.x, floor, 0}, .scale = scale, .token = std::move(token)};
}

Task<> Enemy3006PillarCaster::ArmAtTarget(Vec3 target, CancelToken token) {
  warning.Add(co_await agent.As<BaseEnemy>()->SpawnOwned(warningPrefab, At(target, token)));
}

Task<> Enemy3006HorizontalPillar::StartAim(Vec3 target, CancelToken token) {
  if (IsAiming) co_return;
  co_await ArmAtTarget(target, token);
  IsAiming = false;
}

Task<> Enemy3006PillarCaster::Shoot(Vec3 target, CancelToken token) {
  if (!IsTuned(*this, config.get())) co_return;
  // Worked out once before the wait, so pillar, effect and damage setup share one place even if he
  // moves meanwhile.
  const SpawnOptions place = At(target, token);
  const Ref<SceneObject> object = co_await PoolManager::Spawn(bulletPrefab, place);
  PoolManager::Spawn(bulletFX, place).Forget();
  const Ref<Enemy3006Pillar> pillar = object->GetComponent<Enemy3006Pillar>();
  pillar->SetSource(agent);
  pillar->Initialize((1 + config->skill1Hit1Damage) * agent->attributes->GetAttack(), place.position);
}
