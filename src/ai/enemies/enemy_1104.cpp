// The two spitters, 1104 and 1105, fire one aimed glob that flies until it meets the hero or a wall.

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/straight_missile.h"
#include "ai/actions/shoot_on_event_action.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/assets/assets.h"
#include "platform/core/wait.h"

class Enemy1104Projectile : public StraightMissile {
 public:
  Enemy1104Projectile() { endsAtWall = true; }
};
REGISTER_COMPONENT(Enemy1104Projectile)

/// Its shot hurts by the attack and the bonus of its tuning record.
class Enemy1104RangedShot : public MissileShooter {
 public:
  void OnEnable() override { LoadConfig().Forget(); }

  Task<> Shoot(Vec3 target, CancelToken token) override {
    const Vec3 aim = AimAt(target);
    const auto bullet = co_await PoolManager::CreateSpawnRequest(bulletPrefab)
                            .SetPosition(Muzzle())
                            .SetRotation(TiltOfShot(*characterActor, aim))
                            .SetScale(ScaleFacing(target))
                            .SetCancellationToken(token)
                            .CallRequest();
    if (!bullet.IsSuccess()) co_return;
    if (const auto glob = bullet.Result->GetComponent<Enemy1104Projectile>())
      co_return Launch(*glob, aim, damageAmount);
    Debug::LogWarning("Cannot find Enemy1104Projectile component on the bullet prefab.");
    PoolManager::Despawn(bullet.Result);
  }

 private:
  Task<> LoadConfig() {
    constexpr const char* kConfig1104 = "Data-Enemy1104Config-EnemyConfiguration-enemy_1104.asset";
    constexpr const char* kConfig1105 = "Data-Enemy1105Config-EnemyConfiguration-enemy_1105.asset";
    if (IsEnemy1105) {
      damageAmount = (co_await Assets::LoadAsync<Enemy1104Config>(kConfig1104))->damage + 1;
    } else {
      damageAmount = (co_await Assets::LoadAsync<Enemy1105Config>(kConfig1105))->damage + 1;
    }
  }

  bool IsEnemy1105 = false;  // despite its name, set it for the record of 1104
  FIELDS(Enemy1104RangedShot, IsEnemy1105)

  float damageAmount = 0;
};
REGISTER_COMPONENT(Enemy1104RangedShot)

/// It turns to the hero only as it spits.
class AI1104RangedShot : public ShootOnEventAction {
 public:
  Task<> DoSkill(CancelToken token) override { return Delay(_shootDuration, token); }

 private:
  void HandleGetHurt() override {}
};
REGISTER_TYPE(AI1104RangedShot)
