/*
 * Runs three skills: the dash's warning lines, the feathers and the rolling ball. Feathers and
 * ball are made in two stages: `Initialize` spawns them ahead of time and keeps them as rentals,
 * and `Shoot` or `StartRoll` later sets them going. Calling the second stage with nothing spawned
 * does nothing. The ball is then moved by hand in `OnPhysicsStep` until it nears the wall.
 */
#include "ai/bosses/boss_3007/boss_3007_skills.h"

#include "combat/actors/base_enemy.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/line_renderer.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

REGISTER_COMPONENT(Enemy3007CrossfireDash)
REGISTER_COMPONENT(Enemy3007PhantomStrikeProjectile)
REGISTER_COMPONENT(Enemy3007PhantomStrike)
REGISTER_COMPONENT(Enemy3007RollingQuakeProjectile)
REGISTER_COMPONENT(Enemy3007RollingQuake)

Task<> Enemy3007CrossfireDash::ArmAtTarget(Vec3 target, CancelToken token) {
  // A line that is already showing is kept, and no second one is added. `NextAim` has no such
  // check.
  return warnings.IsEmpty() ? NextAim(GetTransform().Position(), target, token) : Task<>();
}

Task<> Enemy3007CrossfireDash::NextAim(Vec3 startPosition, Vec3 target, CancelToken token) {
  const Ref<SceneObject> line = co_await agent.As<BaseEnemy>()->SpawnOwned(warningPrefab, {.token = token});
  warnings.Add(line);
  line->GetComponent<LineRenderer>()->SetEnds(Vec2(startPosition), Vec2(target));
}

void Enemy3007CrossfireDash::HandleOnTouchPlayer(Ref<IAgent> player) {
  TunedContact::HandleOnTouchPlayer(player);
  if (player) PoolManager::Spawn(fxImpact, {.position = player->MidPosition(), .token = DestroyToken()}).Forget();
}

void Enemy3007PhantomStrikeProjectile::OnComplete() {
  // Clearing `_isLaunch` below makes a second call return here, so one flight gives one impact and
  // one despawn.
  if (!IsAlive() || !Owner().IsActive() || !_isLaunch) return;
  _isLaunch = _isInit = false;
  rb2D->velocity = Vec2(0);
  PoolManager::Spawn(ImpactVFX, {.position = ImpactPosition(), .token = DestroyToken()}).Forget();
  CallAfter(delayComplete, RentalToken(), [this] { DespawnProjectile(); });
}

Task<> Enemy3007PhantomStrike::Initialize(CancelToken token) {
  // Feathers left from the last volley go first, which also puts `_nextPosition` back to 0.
  ClearProjectiles();
  co_await Delay(delayspawnFXbullet, token);
  for (const Ref<Transform>& place : startPositions) {
    try {
      projectiles.emplace_back(co_await agent.As<BaseEnemy>()->SpawnOwned(
          projectilePrefab, {.position = place->Position(), .token = token}));
      // It hangs harmless until `Shoot` turns the hit box on.
      projectiles.back()->GetComponent<StraightMissile>()->ActiveHitbox(false);
    } catch (const std::runtime_error& error) {
      Debug::LogError(std::string("Failed to spawn projectile: ") + error.what());
      // Gives up on the rest of the volley; feathers already spawned stay in the list and can
      // still be shot.
      co_return;
    }
    co_await Delay(delaybetweenFX, token);
  }
}

Task<> Enemy3007PhantomStrike::Shoot(Vec3 target, CancelToken) {
  // The index may point past the feathers spawned so far. Such a call is dropped without moving
  // on, so the next one tries the same place again.
  if (_nextPosition >= projectiles.size() || !projectiles[_nextPosition] || !IsTuned(*this, config.get())) co_return;
  const Ref<SceneObject> feather = projectiles[_nextPosition].Get();
  const Vec3 start = startPositions[_nextPosition]->Position();
  const Vec3 direction = Math::Normalized(target - start);
  // With three places the order is 0, 1, 2, and then 0 again.
  _nextPosition = (_nextPosition + 1) % startPositions.size();
  feather->GetTransform().SetRotation(RotationZ(glm::degrees(std::atan2(direction.y, direction.x))));
  const Ref<StraightMissile> missile = feather->GetComponent<StraightMissile>();
  missile->SetSource(agent);
  missile->Initialize((1 + config->phantomStrikeDamage) * agent->attributes->GetAttack(), start,
                      start + direction * distance, speed);
  missile->ActiveHitbox(true);
}

void Enemy3007PhantomStrike::ClearProjectiles() {
  // The list is emptied before the first despawn, so nothing that runs during it can find an old
  // feather there.
  for (const Rental& feather : std::exchange(projectiles, {})) PoolManager::Despawn(feather);
  _nextPosition = 0;
}

void Enemy3007RollingQuakeProjectile::Initialize(const Ref<Character>& owner, float damageAmount) {
  _source = owner;
  _totalDamage = damageAmount;
}

void Enemy3007RollingQuakeProjectile::HandleOnTouch(Collider2D& other) {
  if (const Ref<Character> hero = HeroOf(other)) hero->vitals->TakeDamage(ConfigDamageData(hero));
}

Task<> Enemy3007RollingQuake::Initialize(CancelToken token) {
  // A ball still held is kept, so a repeated call neither replaces it nor changes its damage.
  if (Projectile || !IsTuned(*this, Tuning())) co_return;
  _startRoll = false;
  Projectile = Rental(
      co_await agent.As<BaseEnemy>()->SpawnOwned(rollingQuakePrefab, {.parent = projectileParent, .token = token}));
  Projectile->GetComponent<Enemy3007RollingQuakeProjectile>()->Initialize(
      agent, (1 + Tuning()->rollingQuakeDamage) * agent->attributes->GetAttack());
}

void Enemy3007RollingQuake::HandleOnTouchPlayer(Ref<IAgent> player) {
  TunedContact::HandleOnTouchPlayer(player);
  if (!player || !Tuning()) return;
  // Worked out again just for the log; the contact itself was handled by the base above.
  const float damage = (1 + Tuning()->rollingQuakeDamage) * agent->attributes->GetAttack();
  Debug::Log(fmt::format("RollingQuake hit {0} for {1} damage", player->MyTransform()->Owner().name, damage));
}

void Enemy3007RollingQuake::StartRoll(Vec3 direction) {
  constexpr float kWallWithin = 100;
  if (!Projectile) return;
  // Raised by the ball's radius, so the wall point it rolls to lies at that height and not on the
  // floor.
  const Vec3 origin = GetTransform().Position() + Vec3(0, projectileRadius, 0);
  const RaycastHit2D wall = Physics2D::Raycast(origin, direction, kWallWithin, Layers::WallMask);
  // With no wall in reach the ball stays attached and does not roll.
  if (!wall) return;
  _startRoll = true;
  _targetPosition = ToVec3(wall.point);
  _distance = glm::distance(Vec2(origin), wall.point);
  // From here on his own movement no longer carries the ball along.
  Projectile->GetTransform().SetParent(nullptr, true);
}

void Enemy3007RollingQuake::OnPhysicsStep() {
  constexpr float kArrival = 1;
  constexpr float kAtWall = 0.1f;  // seconds
  if (!_startRoll || !Projectile) return;
  const Vec3 here = Projectile->GetTransform().Position();
  const float left = glm::distance(here, _targetPosition);
  // The curve is read by the share of the way covered: 5 left of 20 reads it at 0.75. A start
  // right at the wall reads it at 1, which avoids dividing by zero.
  const float pace = rollingSpeedCurve.Evaluate(_distance > 0 ? 1 - left / _distance : 1);
  Projectile->GetTransform().SetPosition(
      Math::MoveTowards(here, _targetPosition, rollingSpeed * pace * Clock::PhysicsStep()));
  // `left` was measured before this step's move, so arrival is noticed from where the ball stood
  // when the step began.
  if (left >= kArrival) return;

  _startRoll = false;
  PoolManager::Spawn(wallImpactFX, {.position = here, .token = DestroyToken()}).Forget();
  // Taking the ball out of `Projectile` lets `Initialize` make a new one while this one lingers at
  // the wall. The callback holds its own copy of the rental for the despawn.
  const Rental ball = std::exchange(Projectile, {});
  CallAfter(kAtWall, ball->RentalToken(), [ball] { PoolManager::Despawn(ball); });
}
