/*
 * Covers a melee swing that neither seeks a target nor turns to one, and a volley fired in fixed
 * directions. The volley spawns its shards one after another, and launches each before it waits
 * for the next. Damage joins the tuning config with the agent's current attack.
 */
#include <array>

#include "ai/abilities/straight_missile.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/enemies/scripted_melee_action.h"
#include "combat/attributes/agent_attributes.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/log.h"
#include "platform/scene/transform.h"

// The star gaoler whirls his mace to both sides, and looses six shards in a star.

class Enemy2101Melee : public TunedMelee<Enemy2101Config> {};
REGISTER_COMPONENT(Enemy2101Melee)

/// It swings wherever it happens to face.
class AI2101MeleeAction : public ScriptedMeleeAction {
 public:
  static constexpr float ANIMATION_REMAIN_TO_END = 2;

  void DetectTarget() override {}
  void FacingTarget() override {}

 private:
  float Duration() const override { return ANIMATION_REMAIN_TO_END; }
};
REGISTER_TYPE(AI2101MeleeAction)

class Enemy2101Projectile : public StraightMissile {
 public:
  static constexpr float tolerance = 1;

  Enemy2101Projectile() { arrivalDistance = tolerance; }
};
REGISTER_COMPONENT(Enemy2101Projectile)

/// The volley: one shard up, one down, and a pair to either side.
class Enemy2101Ranged : public EnemyRangedShotBase {
 public:
  Task<> Shoot(CancelToken token) override {
    // Ends the volley before anything is spawned, since the damage below dereferences config.
    if (!IsTuned(*this, config.get())) co_return;

    // Each spread is split evenly about the horizontal: 30 puts the left pair at 165 and 195
    // degrees, and the right pair at 375, which is 15, and 345.
    const float left = angleBetweenBullet3And4 / 2, right = angleBetweenBullet5And0 / 2;
    for (const float angle : std::array{360 + right, 90.0f, 180 - left, 180 + left, 270.0f, 360 - right}) {
      const Vec3 direction(std::cos(glm::radians(angle)), std::sin(glm::radians(angle)), 0);
      const Ref<SceneObject> bullet = co_await PoolManager::Spawn(
          bulletPrefab, {.position = startPosition->Position(), .rotation = RotationZ(angle), .token = token});
      // Written for both signs, so that a reused shard does not keep the mirroring of its last
      // flight.
      bullet->GetTransform().SetLocalScale({direction.x > 0 ? 1 : -1, 1, 1});

      const Ref<Enemy2101Projectile> missile = bullet->GetComponent<Enemy2101Projectile>();
      if (!missile) {
        // Gives back the shard that cannot fly and drops the rest of the volley. Those already
        // launched fly on.
        PoolManager::Despawn(bullet);
        co_return Log::Error("{} has no Enemy2101Projectile", bulletPrefab.key);
      }
      // Read again after the wait, because the muzzle may have moved while the shard was spawning.
      const Vec3 muzzle = startPosition->Position();
      missile->SetSource(agent);
      // rangedDamage is a bonus on top of the attack: 0.5 with an attack of 100 deals 150.
      missile->Initialize((1 + config->rangedDamage) * agent->attributes->GetAttack(), muzzle,
                          muzzle + direction * distance, shootSpeed);
    }
  }

 private:
  std::shared_ptr<const Enemy2101Config> config;
  float shootSpeed = 5;
  AssetRef bulletPrefab;
  Ref<Transform> startPosition;
  float distance = 200;
  float angleBetweenBullet3And4 = 30;  // the pair on the left
  float angleBetweenBullet5And0 = 30;  // and on the right
  FIELDS(Enemy2101Ranged, config, shootSpeed, bulletPrefab, startPosition, distance, angleBetweenBullet3And4,
         angleBetweenBullet5And0)
};
REGISTER_COMPONENT(Enemy2101Ranged)
