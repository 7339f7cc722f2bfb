// The hollow idol gathers a great orb between its hands, under super armour, and sends it through every wall.

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/straight_missile.h"
#include "ai/actions/shoot_on_event_action.h"
#include "combat/actors/base_enemy.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_2d.h"

/// Only the hero stops it. One that misses flies on until the room is cleared away.
class Enemy1108Projectile : public StraightMissile {
 public:
  /// Harmless, while it is held.
  void Charging() {
    _isInit = _isLaunch = false;
    GetComponent<Collider2D>()->SetEnabled(false);
  }

  void Initialize(float damageAmount, Vec3 start, Vec3 end, float speed) override {
    StraightMissile::Initialize(damageAmount, start, end, speed);
    GetComponent<Collider2D>()->SetEnabled(true);
  }
};
REGISTER_COMPONENT(Enemy1108Projectile)

/// Holds the orb at its muzzle from `StartSetProjectile` until `Shoot`.
class Enemy1108Shot : public MissileShooter {
 public:
  void OnEnable() override {
    DropHeld();  // its last life may have been cleared away in the middle of a charge
    agent->vitals->OnKilled.Subscribe(this, &Enemy1108Shot::DropHeld).Until(DisableToken());
  }

  Task<> StartSetProjectile(CancelToken token) {
    const auto bullet = co_await PoolManager::CreateSpawnRequest(bulletPrefab)
                            .SetParent(startPosition)
                            .SetCancellationToken(token)
                            .CallRequest();
    if (!bullet.IsSuccess()) co_return;
    DropHeld();
    _bullet = Rental(bullet.Result);
    if (const auto orb = _bullet->GetComponent<Enemy1108Projectile>()) orb->Charging();
  }

  Task<> Shoot(Vec3 target, CancelToken token) override {
    co_await NextFrame(token);
    if (!_bullet) co_return Debug::Log("No bullet found");
    _bullet->GetTransform().SetParent(nullptr);
    const Ref<Enemy1108Projectile> orb = _bullet->GetComponent<Enemy1108Projectile>();
    if (!orb) co_return Debug::Log("No projectile component found !!!");
    _bullet = {};
    Launch(*orb, AimAt(target));
  }

 private:
  void DropHeld() { PoolManager::Despawn(std::exchange(_bullet, {})); }

  Rental _bullet;
};
REGISTER_COMPONENT(Enemy1108Shot)

/// It does not turn as it lets go.
class AI1108Shot : public ShootOnEventAction {
 public:
  void OnAnimationShootEvent() override {
    _baseEnemy->SetSuperArmor(false);
    Fire();
  }

  // A charge that death cut short would otherwise armour its next life.
  void OnFinish() override {
    ShootOnEventAction::OnFinish();
    if (_baseEnemy) _baseEnemy->SetSuperArmor(false);
  }

 private:
  void BeginCharge(CancelToken token) override {
    enemyShot.As<Enemy1108Shot>()->StartSetProjectile(token).Forget();
    _baseEnemy->SetSuperArmor(true);
  }
};
REGISTER_TYPE(AI1108Shot)
