/*
 * Spawns spears, shock waves, energy, chests and soldiers, arms the hit boxes of those that hurt,
 * and launches those that fly. Spears take two stages that share a queue: `StartSummonSpear` hangs
 * them up in pairs with their hit boxes off, and `StartFireSchedule` takes the pairs out, aims and
 * launches them. Launched spears and waves add to one count through the callback given to
 * `LaunchToWall`. Most spawns are started without waiting, so the delays space out their starts,
 * not their ends.
 */
#include "ai/bosses/boss_3021/boss_3021_summon.h"

#include "ai/abilities/bound_helper.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/abilities/wall_shot.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "combat/actors/spine_damage_on_touch.h"
#include "combat/projectiles/motion_helper.h"
#include "combat/units/unit_manager.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(Enemy3021Summon)
REGISTER_COMPONENT(Enemy3021ActionDirector)

void Enemy3021Summon::OnBind() {
  EnemyActionBase::OnBind();
  boundHelper = ComponentUtilities::GetComponentInBranch<BoundHelper>(*this);
}

void Enemy3021Summon::Inject(Scope& scope) { unitManager = scope.TryResolve<UnitManager>(); }

void Enemy3021Summon::OnStart() {
  EnemyActionBase::OnStart();
  _character->vitals->OnKilled.Subscribe(this, &Enemy3021Summon::DespawnAll);
}

void Enemy3021Summon::OnDisable() {
  // Forgetting the waiting pairs also ends a fire schedule at its next look at the queue.
  _spears.clear();
  DespawnAll();
}

Task<Ref<SceneObject>> Enemy3021Summon::Spawn(AssetRef asset, Vec3 position, Bonus bonus, CancelToken token,
                                              const char* what) {
  const Ref<SceneObject> object =
      co_await _character.As<BaseEnemy>()->SpawnOwned(asset, {.position = position, .token = token});
  // The object is returned even if the tuning is missing; it is just not armed here. A bonus of
  // 0.2 gives a factor of 1.2.
  if (IsTuned(*this, enemy3021Config.get())) ArmHitBox(*object, _character, 1 + (*enemy3021Config).*bonus, what);
  co_return object;
}

Task<> Enemy3021Summon::StartSummonSpear(SummonProjectilePhase summonProjectile, float delaySummon,
                                         CancelToken tokenCancel) {
  // The total only decides whether anything is summoned. The number of spears follows from the
  // list: three entries make six spears.
  if (summonProjectile.totalProjectile < 1) co_return;
  for (const SpearPairPosition& pair : summonProjectile.spearPositions) {
    SummonPairSpear(pair, tokenCancel).Forget();
    OnSummonSpear();
    co_await Delay(delaySummon, tokenCancel);
  }
  // Stored only after the last pair's delay. `FireSingleProjectile` takes its speed from here, so
  // firing any earlier would use the speed of the phase before.
  _summonProjectileParam = summonProjectile;
  ResetSkill();
}

Task<> Enemy3021Summon::SummonPairSpear(SpearPairPosition position, CancelToken tokenCancel) {
  const Rental left = co_await SummonProjectile(position.leftPosition, tokenCancel);
  const Rental right = co_await SummonProjectile(position.rightPosition, tokenCancel);
  // A pair is queued once both spears exist, so the queue follows the order in which pairs are
  // finished, and firing never meets half a pair.
  _spears.emplace_back(left, right);
}

Task<Rental> Enemy3021Summon::SummonProjectile(Vec2 position, CancelToken tokenCancel) {
  const Bounds& room = boundHelper->GetBounds();
  // The offset counts from the middle of the floor: with the centre at 0 and the floor at -5, (-8,
  // 6) becomes (-8, 1).
  const Vec3 place(room.center.x + position.x, room.Min().y + position.y, 0);
  const Ref<SceneObject> spear =
      co_await Spawn(spearAsset, place, &Enemy3021Config::damageRoyalSpear, std::move(tokenCancel));
  // A hanging spear must not hurt; `FireSingleProjectile` turns the hit box on again.
  if (const auto hitBox = spear->GetComponent<SpineDamageOnTouch>()) hitBox->ActivateHitBox(false);
  // The point where her middle would be if she stood on the floor, so spears look there even while
  // she is in the air.
  const Vec2 facing(_character->MidPosition().x, room.Min().y + _characterActor->DefaultBodySize().y / 2);
  spear->GetTransform().SetRotation(RotationZ(Math::AngleOf(facing - Vec2(place))));
  co_return Rental(spear);
}

Task<> Enemy3021Summon::StartFireSchedule(Ref<Character> target, float delayFire, CancelToken token) {
  while (!_spears.empty()) {
    const auto [left, right] = _spears.front();
    // Taken out before the waits, so a schedule that is cancelled and started again does not fire
    // this pair twice.
    _spears.pop_front();
    co_await WhenAll({FireSingleProjectile(left, target, token), FireSingleProjectile(right, target, token)});
    OnSpearThrow();
    co_await Delay(delayFire, token);
  }
}

Task<> Enemy3021Summon::FireSingleProjectile(Rental spear, Ref<Character> target, CancelToken tokenCancel) {
  const Ref<MotionHelper> motion = spear ? spear->GetComponent<MotionHelper>() : nullptr;
  if (motion) {
    if (const auto hitBox = spear->GetComponent<SpineDamageOnTouch>()) hitBox->ActivateHitBox(true);
    const Ref<Transform> aim = spear->GetTransform().Find("Warning");
    if (aim) aim->Owner().SetActive(true);
    motion->LookAtTarget(target, tokenCancel).Forget();
    co_await Delay(spearRotateDuration, tokenCancel);
    motion->StopRotate();
    if (aim) aim->Owner().SetActive(false);
  }
  // Read after the turning has stopped, so the spear flies where it last pointed and the hero can
  // still step aside. The spear is tested again because it may have gone during the wait.
  const Vec2 ahead = spear ? Vec2(spear->GetTransform().Right()) : Vec2(0);
  // The count goes up in the callback, not at the throw, and even if the spear is gone by then.
  // The impact needs its position, so it is shown only while the spear exists.
  LaunchToWall(spear, ahead, _summonProjectileParam.projectileSpeed, [this, spear] {
    ++_spearThrowCount;
    if (!spear) return;
    PoolManager::Spawn(impactAsset, {.position = spear->GetTransform().Position(), .token = RentalToken()}).Forget();
  });
}

void Enemy3021Summon::ShowLanding() const {
  PoolManager::Spawn(landingAsset, {.position = _characterActor->Position(), .token = RentalToken()}).Forget();
}

void Enemy3021Summon::SummonShockWave(float shockWaveSpeed, const CancelToken& newToken) {
  ShowLanding();
  for (const float side : {-1.0f, 1.0f}) SummonWave({side, 0}, shockWaveSpeed, newToken).Forget();
}

Task<> Enemy3021Summon::SummonWave(Vec2 direction, float speed, CancelToken newToken) {
  const Vec3 start = shockWaveSpawnPoint->Position();
  const Rental wave(co_await Spawn(shockWaveAsset, start, &Enemy3021Config::damageRoyalSlam, std::move(newToken)));
  LaunchToWall(wave, direction, speed, [this] { ++_spearThrowCount; });
}

Task<> Enemy3021Summon::SummonEnergy(float energySpeed, CancelToken token) {
  const Vec3 start = energySpawnPoint->Position();
  const Rental light(
      co_await Spawn(energyAsset, start, &Enemy3021Config::damageRoyalSlash, std::move(token), "## Energy"));
  // Her facing is read after the spawn, so a turn in the meantime still sets the direction, while
  // the starting point stays as it was.
  LaunchToWall(light, {_characterActor->FacingSign(), 0}, energySpeed);
}

void Enemy3021Summon::SummonDashLazer(const CancelToken& cancellationToken) const {
  // Centred on the room rather than on her; she only gives the height.
  const Vec3 place(_mapBound.center.x, _character->MidPosition().y, 0);
  for (const AssetRef& effect : {beamAsset, boardAsset}) {
    PoolManager::Spawn(effect, {.position = place, .token = cancellationToken}).Forget();
  }
}

Task<> Enemy3021Summon::SummonChestUnits(std::vector<float> xPosition, float delayWarning, float delaySummon,
                                         CancelToken cancellationToken) {
  for (int index = 0; index < std::ssize(xPosition); ++index) {
    // Not awaited, so the chests overlap. With 0.2 between them and a warning of 1 second,
    // warnings start at 0, 0.2 and 0.4, and chests are spawned from 1, 1.2 and 1.4.
    SummonChestUnit(xPosition[index], index, delayWarning, cancellationToken).Forget();
    Debug::Log(
        fmt::format("Delay time: {}Cancel: {}", delaySummon, cancellationToken.IsCancelled() ? "True" : "False"));
    co_await Delay(delaySummon, cancellationToken);
  }
}

Task<> Enemy3021Summon::SummonChestUnit(float xPosition, int index, float delayWarning, CancelToken cancellationToken) {
  // The distance counts behind her back: at 10, facing right, a distance of 4 gives 6.
  const Vec3 place(_characterActor->Position().x - _characterActor->FacingSign() * xPosition, _mapBound.Min().y, 0);
  // An empty list must stop here, as the remainder below would divide by zero. A place outside the
  // room is skipped, but it still uses up its index and its delay.
  if (chestUnits.empty() || place.x < _mapBound.Min().x || place.x > _mapBound.Max().x) co_return;
  _character.As<BaseEnemy>()->SpawnOwned(warningAsset, {.position = place, .token = cancellationToken}).Forget();
  co_await Delay(delayWarning, cancellationToken);
  // The units take turns: with two of them, the indices 0 to 3 give the first, second, first and
  // second.
  co_await Spawn(chestUnits[index % chestUnits.size()], place, &Enemy3021Config::damageRoyalDash, cancellationToken);
}

Task<Ref<BaseEnemy>> Enemy3021Summon::SummonEnemyUnit(std::string enemyId, Vec3 spawnPosition, bool isAction) {
  // Taken before the wait, so that a cancellation during the spawn is still noticed afterwards.
  const CancelToken life = AgentCancelToken();
  const Ref<Character> unit = unitManager ? co_await unitManager->SpawnEnemy(enemyId, spawnPosition) : nullptr;
  const Ref<BaseEnemy> enemy = unit.As<BaseEnemy>();
  if (!enemy) {
    Debug::LogWarning(fmt::format("Failed to spawn enemy with ID {0} at position ({1:.2f}, {2:.2f}, 0.00)", enemyId,
                                  spawnPosition.x, spawnPosition.y));
    co_return nullptr;
  }
  enemy->brain->SetEnabled(isAction);
  // Added before the check below, so that `DespawnAll` can also reach a soldier who arrives too
  // late.
  soldiers.Add(Ref(&enemy->Owner()));
  if (life.IsCancelled()) DespawnAll();
  co_return enemy;
}
