#pragma once

#include <functional>
#include <memory>

#include "ai/abilities/enemy_action_base.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"

class BoundHelper;

// What Jolly Toll's moves are made of. His actions find these on him, and call them.

/// What his skills share.
class Enemy3020SkillBase : public EnemyActionBase {
 public:
  void OnBind() override;
  /// The room, as his `BoundHelper` has measured it, up to his ceiling.
  Bounds Room() const;

 protected:
  std::shared_ptr<const Enemy3020Config> enemy3020Config;
  float ceiling = 100;  // above the floor; not every room has one
  FIELDS(Enemy3020SkillBase, enemy3020Config, ceiling)

 private:
  Ref<BoundHelper> _boundHelper;
};

/// His drops and flights, and how he spins after the hero.
class Enemy3020Dash : public Enemy3020SkillBase {
 public:
  static constexpr int SPEED_FACTOR = 10;  // of the speeds that he is given

  /// Straight there. `isInterrupted` is asked in the first frame only, with the share of the time.
  Task<> ProcessDash(float duration, Vec3 dashPosition, CancelToken token,
                     std::function<bool(float)> isInterrupted = {}, std::function<void()> onInterrupted = {}) const;
  Task<> ProcessDashWithSpeed(float speed, Vec3 dashPosition, CancelToken token) const;
  /// Sideways, and back whenever he has passed the target. In the last 2 s he rises to the ceiling, without weight.
  Task<> SmoothFollowTarget(Ref<Character> target, float duration, float speed, float inertiaTime, float verticalSpeed,
                            CancelToken token) const;
  void ActiveGravity(bool isActive) const;

 private:
  AssetRef _smokeVfx;  // as he rises
  FIELDS(Enemy3020Dash, Named("smokeVfx", _smokeVfx))
};

/// The waves of his peal.
class Enemy3020Summon : public Enemy3020SkillBase {
 public:
  /// To both sides.
  void SummonShockWaves(float shockWaveSpeed, const CancelToken& cancellationToken) const;
  /// It hurts by his attack with that bonus on top.
  Task<> SummonSingleShockWave(Vec2 direction, float multiplyDamage, float speed, CancelToken tokenCancel) const;
  /// Where he lands.
  void ShowLanding() const;

 private:
  Ref<Transform> shockWaveSpawnPoint;
  AssetRef shockWaveFx;
  AssetRef landingFx;
  FIELDS(Enemy3020Summon, shockWaveSpawnPoint, shockWaveFx, landingFx)
};

/// The bonuses of his melee skills.
class Enemy3020Strike : public Enemy3020SkillBase {
 public:
  float GetZoomDamageMultiply() const { return Bonus(&Enemy3020Config::damageZoomAttack); }
  float GetCandyStrikeDamageMultiply() const { return Bonus(&Enemy3020Config::damageCandyStrike); }
  float GetCandySpinDamageMultiply() const { return Bonus(&Enemy3020Config::damageCandySpin); }
  float GetCandySlamDamageMultiply() const { return Bonus(&Enemy3020Config::damageCandySlam); }

 private:
  float Bonus(float Enemy3020Config::* bonus) const { return enemy3020Config ? (*enemy3020Config).*bonus : 0; }
};

class Enemy3020Teleport : public Enemy3020SkillBase {
 public:
  /// Above the world's zero he stays in the air.
  void ProcessTeleport(Vec3 position) const;
};
