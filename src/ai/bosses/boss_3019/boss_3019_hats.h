#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "combat/damage/character_vitals.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"

class BaseEnemy;
class BoundHelper;

/// Two places in the row of hats, which change their hats.
struct ScenarioSwap {
  int firstPick = 0;
  int secondPick = 0;
  bool operator==(const ScenarioSwap&) const = default;
};

/// A hat's health, of which every blow of a weapon or an active skill takes the same.
class Enemy3019HatVitals : public EnemyVitals {
 public:
  CalculatedDamage TakeDamage(::Damage damageData) override;
  CalculatedDamage Damage(::Damage damage) override { return TakeDamage(std::move(damage)); }
  void ActiveHpBar(bool active) const;

 private:
  bool ValidDamage(const ::Damage& damageData) const;

  Ref<Transform> hpBar;
  float invulnerableTime = 0.005f;  // after each blow that counts
  int damageHitPerTime = 0;
  FIELDS(Enemy3019HatVitals, hpBar, invulnerableTime, damageHitPerTime)

  double _lastHitTime = -1;
};

/// The hats of Abracadaver's game, which his action plays with. They are no enemies of the battle: nothing counts them.
/// A list of hats holds the middle one, the right one and the left one, and keeps that order however they are swapped.
class Enemy3019SummonAction : public EnemyActionBase {
 public:
  using Hats = std::vector<Ref<BaseEnemy>>;

  void OnBind() override;

  /// From the middle of the room's floor. Empty if one of them fails to come.
  Task<Hats> Summon(Vec2 hatOffset, float hatSpacing, CancelToken cancellationToken);
  /// Shows which is his.
  Ref<BaseEnemy> ChooseHat(const Hats& listHat, const CancelToken& cancellationToken) const;
  /// No two in a row are the same.
  static std::vector<ScenarioSwap> GenerateSwapScenario(int totalScenario);
  /// From the swap after `beginIncrease` on, each is faster by `speedIncrease`.
  Task<> ExecuteSwap(std::shared_ptr<Hats> listHat, std::vector<ScenarioSwap> scenarios, float swapDelay, float speed,
                     float speedIncrease, int beginIncrease, CancelToken cancellationToken) const;
  Event<> OnSwap;  // as each begins
  /// Around the target, where they can be hit.
  Task<> HatFlyToPosition(Hats listHat, Vec3 targetPosition, std::vector<Vec2> hatDistanceToTarget, float flyDuration,
                          CancelToken cancellationToken) const;
  /// Until one of them is dead or out of time; gives its place.
  Task<int> HatSmoothFollow(Hats listHat, Ref<Character> target, std::vector<Vec2> hatDistance, float duration,
                            float speed, float inertiaTime, float stunDuration, CancelToken token) const;
  void ExecuteHatExplosion(const Hats& listHat, const CancelToken& cancellationToken) const;
  static void DespawnHats(const Hats& hats);

 private:
  Vec3 InRoom(const BaseEnemy& hat, Vec3 place) const;
  Task<Ref<BaseEnemy>> SpawnHat(Vec2 position, CancelToken tokenCancel);
  Task<> FlySingleHat(Ref<BaseEnemy> hat, Vec3 end, float flyDuration, CancelToken cancellationToken) const;
  Task<> SmoothFollowTarget(Ref<BaseEnemy> hat, Ref<Character> target, Vec2 distanceToTarget, float duration,
                            float speed, float inertiaTime, float stunDuration, CancelToken token) const;
  Task<> SpawnExplodeFx(Vec3 position, CancelToken tokenCancel) const;

  std::shared_ptr<const Enemy3019Config> config;
  AssetRef hatAssetGo;
  AssetRef chooseHatFx;
  AssetRef swapFx;  // where a hat starts to slide
  AssetRef explodeFx;
  float distanceToActiveHitBox = 1;
  float extraInertiaTime = 0.3f;  // of the highest hat
  FIELDS(Enemy3019SummonAction, config, hatAssetGo, chooseHatFx, swapFx, explodeFx, distanceToActiveHitBox,
         extraInertiaTime)

  Ref<BoundHelper> boundHelper;
};
