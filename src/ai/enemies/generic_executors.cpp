/*
 * Carries out a boss's dash, shots and teleport, while the actions that call them decide when. The
 * damaging executors share a base that loads the config in the background on enabling and works
 * damage out from it. Spawning takes time, so the shots fix their direction before they wait and
 * set a missile up once its object exists. Rolling projectiles are also kept in a list until their
 * series is complete, and are then told to leave as a group.
 */
#include "ai/enemies/generic_executors.h"

#include "ai/abilities/curve_move.h"
#include "ai/enemies/room_missiles.h"
#include "combat/actors/base_enemy.h"
#include "combat/effects/material_property_modifier.h"
#include "config/enemies/boss_configs.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/assets/assets.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(EnemyDash)
REGISTER_COMPONENT(EnemyShoot)
REGISTER_COMPONENT(EnemyTeleport)

namespace {

void SetScaleX(SceneObject& object, float x) {
  const Vec3 scale = object.GetTransform().LocalScale();
  object.GetTransform().SetLocalScale({x, scale.y, scale.z});
}

}  // namespace

Task<> TunedExecutor::LoadConfig() {
  // A clone that was handed a record skips the load; one without a record loads it like the rest.
  if (isClone && config) co_return;
  config = co_await Assets::LoadAsync<Enemy3014Config>("Data-Enemy3014Config-EnemyConfiguration-enemy_3014.asset");
}

float TunedExecutor::DamageWith(float Enemy3014Config::* bonus) const {
  // The caller picks the bonus by its field. With an attack of 200, a bonus of 0.5 gives 300, and
  // 0 comes back until the config is there.
  return config ? (1 + (*config).*bonus) * _character->attributes->GetAttack() : 0;
}

Vec2 TunedExecutor::Facing() const { return {_characterActor->FacingSign(), 0}; }

Vec3 EnemyDash::CalculateEndPoint(Vec3 dashDistance) const {
  // Only x is mirrored by the facing. From (10, 0) facing left, a distance of (4, 2) leads to (6,
  // 2), which is then held inside the room.
  return LimitedToMapBound(_characterActor->Position() + dashDistance * Vec3(Facing().x, 1, 0));
}

Task<> EnemyDash::Dash(Vec3 endPoint, float dashDuration, Curve dashAccelerationCurve, CancelToken token) {
  // Not awaited, so the body sets off at once even if the effect is still loading.
  ShowDash(token).Forget();
  return MoveAlongCurve(
      _characterActor,
      {.end = endPoint, .duration = dashDuration, .progress = std::move(dashAccelerationCurve), .inPhysicsSteps = true},
      token);
}

Task<> EnemyDash::ShowDash(CancelToken token) {
  const Ref<SceneObject> effect = co_await _character.As<BaseEnemy>()->SpawnOwned(
      dashAssetVFX, {.parent = _character->GetTransform(), .token = token});
  // Tied to the effect's rental and not to this component: once the pooled object has gone back,
  // touches in its next use no longer reach this dash.
  Physics2D::TouchesOf(*effect).OnTriggerEnter.Subscribe(this, &EnemyDash::HandleOnTouch).Until(effect->RentalToken());
}

void EnemyDash::HandleOnTouch(Collider2D& other) {
  if (const Ref<Character> hero = TouchedHero(other)) {
    // The damage is worked out at the touch, so a config that arrives during the dash still
    // counts.
    hero->vitals->TakeDamage(EnemyHit(DamageWith(&Enemy3014Config::forwardDashDamage), _character, hero));
  }
}

void EnemyDash::ActivateHologramEffect() const {
  _character->materialPropertyModifier->ActiveHologram(fadeInCurve, fadeInDuration);
}

void EnemyShoot::ActivateHologramEffect() const {
  _character->materialPropertyModifier->ActiveHologram(holoFadeInCurve, hologramDuration);
}

Task<> EnemyShoot::ShootBeams(float beamSpeed, CancelToken token) {
  // Direction and floor point are read before the spawn is awaited, so turning round meanwhile
  // does not change the shot.
  const Vec2 direction = Facing();
  const Vec3 floor(_characterActor->Position().x, _mapBound.Min().y, 0);
  const Ref<SceneObject> object = co_await PoolManager::Spawn(beamAssetObj, {.position = floor, .token = token});
  SetScaleX(*object, direction.x);
  const Ref<EnemyBeam> beam = object->GetComponent<EnemyBeam>();
  if (!beam) co_return;
  beam->Initialized(_character, _mapBound, direction, beamSpeed, DamageWith(&Enemy3014Config::forwardBeamsDamage));
  // Launched last, since until then the beam waits and `Initialized` has to give it its direction
  // and bounds first.
  beam->Launching(true);
}

Task<> EnemyShoot::ShootProjectiles(int shootTurn, float projectileSpeed, float activeTime, CancelToken token) {
  const Vec2 direction = Facing();
  const Task<Ref<SceneObject>> spawn = PoolManager::Spawn(
      projectileAssetObj, {.position = projectileSpawner->GetTransform().Position(), .token = token});
  // The task's result may be read only after this test; a cancelled spawn has none.
  if (co_await spawn.WasCancelled()) co_return;
  const Ref<SceneObject> object = spawn.Result();
  SetScaleX(*object, -projectileScale * direction.x);
  const Ref<EnemyProjectile> wheel = object->GetComponent<EnemyProjectile>();
  if (!wheel) co_return Debug::LogWarning("We cannot get EnemyProjectile");
  // The wheel's middle follows the box, so the box is smaller than the room. In a room of 40 by 20
  // a scale of 10 leaves 30 by 10, which is 5 units in from every wall.
  wheel->Initialized(_character, {_mapBound.center, _mapBound.size - projectileScale}, direction, projectileSpeed,
                     DamageWith(&Enemy3014Config::reverseRollingQuakeDamage));
  wheel->Launch();
  lstProjectile.emplace_back(object);
  // The list's length is the count of the series. With `shootTurn` at 3 the third wheel sets the
  // departure going, and the emptied list lets the next series count from zero.
  if (std::ssize(lstProjectile) >= shootTurn) DespawnProjectiles(activeTime);
}

void EnemyShoot::DespawnProjectiles(float activeTime) {
  // Taking the list out first leaves the member empty during the loop. The waits are not awaited,
  // so the wheels' delays run side by side and not one after another.
  for (const Rental& wheel : std::exchange(lstProjectile, {})) {
    if (wheel) wheel->GetComponent<EnemyProjectile>()->DespawnAfter(activeTime).Forget();
  }
}

Task<> EnemyShoot::ShootBullets(float bulletSpeed, CancelToken token) {
  // Each spawn is awaited before the next barrel is read, so a later bullet takes its barrel's
  // position and direction at that moment.
  for (const Ref<SceneObject>& holder : gunHolders) {
    const Transform& barrel = holder->GetTransform();
    // Facing left is a half turn of the body, which has mirrored the barrel already.
    const Vec2 direction = Math::Normalized(Vec2(barrel.Right()));
    const Ref<SceneObject> object = co_await PoolManager::Spawn(
        bulletAssetObj,
        {.position = barrel.Position(), .rotation = RotationZ(Math::AngleOf(direction)), .token = token});
    const Ref<EnemyBullet> bullet = object->GetComponent<EnemyBullet>();
    if (!bullet) continue;
    // Here damage comes before speed, the reverse of the beam and the wheel. Both are floats, so
    // the compiler would not notice a swap.
    bullet->Initialized(_character, _mapBound, direction, DamageWith(&Enemy3014Config::machineGunDamage), bulletSpeed);
    bullet->StartLaunch();
  }
}

void EnemyTeleport::OnStart() {
  EnemyActionBase::OnStart();
  _character->vitals->OnKilled.Subscribe(this, &EnemyTeleport::HandleOnKilled);
}

// The effect is not parented to the enemy, so it has to be given back explicitly when he dies.
void EnemyTeleport::HandleOnKilled() { PoolManager::Despawn(_tpVFX); }

Vec3 EnemyTeleport::CalculateEndPoint(bool isLeftSide, Vec3 distanceToWall) const {
  // In a room from x 0 to 40 with a distance of 3, a hero on the left sends him to 37 and one on
  // the right to 3.
  float x = isLeftSide ? _mapBound.Max().x - distanceToWall.x : _mapBound.Min().x + distanceToWall.x;
  if (distanceToWall.x == 0) x += _characterActor->BodySize.x / 2;
  return LimitedToMapBound(x, _mapBound.Min().y + distanceToWall.y);
}

Vec3 EnemyTeleport::CenterPoint() const {
  return LimitedToMapBound(_mapBound.center.x, _mapBound.Max().y - _characterActor->BodySize.y);
}

void EnemyTeleport::Teleport(Vec3 endPoint) {
  // Comes before the move because the effect takes its place from the body's current position; the
  // other way round it would appear at the destination.
  ShowTeleport().Forget();
  _characterActor->Teleport(endPoint);
}

Task<> EnemyTeleport::ShowTeleport() {
  _tpVFX = Rental(
      co_await PoolManager::Spawn(teleportVFX, {.position = _character->MidPosition(), .token = AgentCancelToken()}));
}
