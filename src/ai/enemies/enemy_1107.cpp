// The thorn pod fires a seed that bursts at the end of its line.

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/straight_missile.h"
#include "ai/actions/shoot_on_event_action.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"

class Enemy1107Projectile : public StraightMissile {
 public:
  static constexpr float THESHOLD_DISTANCES = 1;

  // These two values are the whole difference from the base, and the flight itself is left to
  // StraightMissile.
  Enemy1107Projectile() {
    endsAtWall = true;
    arrivalDistance = THESHOLD_DISTANCES;
  }
};
REGISTER_COMPONENT(Enemy1107Projectile)

class Enemy1107RangedShot : public MissileShooter {
 public:
  Task<> Shoot(Vec3 target, CancelToken token) override {
    // The aim, muzzle and scale are worked out before the spawn is awaited, so a hero who moves in
    // the meantime does not bend the shot.
    const Vec3 aim = AimAt(target);
    const auto bullet = co_await PoolManager::CreateSpawnRequest(bulletPrefab)
                            .SetPosition(Muzzle())
                            .SetScale(ScaleFacing(target))
                            .SetCancellationToken(token)
                            .CallRequest();
    if (!bullet.IsSuccess()) co_return;
    // No damage is passed here, so the amount is left to Launch.
    if (const auto seed = bullet.Result->GetComponent<Enemy1107Projectile>()) co_return Launch(*seed, aim);
    Debug::LogError("We've tried to get Enemy1107Projectile component but failed !!");
  }
};
REGISTER_COMPONENT(Enemy1107RangedShot)

class AI1107RangedShot : public ShootOnEventAction {};
// The action adds nothing to ShootOnEventAction and gives that behaviour a registered type of its
// own.
REGISTER_TYPE(AI1107RangedShot)
