#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "ai/abilities/enemy_action_base.h"
#include "ai/abilities/owned_effects.h"
#include "config/enemies/boss_configs.h"
#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"

class BaseEnemy;
class BoundHelper;
class UnitManager;

/// Where two spears of a volley hang, from the middle of the room's floor.
struct SpearPairPosition {
  Vec2 leftPosition{0};
  Vec2 rightPosition{0};
  FIELDS(SpearPairPosition, leftPosition, rightPosition)
};

struct SummonProjectilePhase {
  int totalProjectile = 0;  // that must have landed before the move ends
  std::vector<SpearPairPosition> spearPositions;
  float projectileSpeed = 0;
  FIELDS(SummonProjectilePhase, totalProjectile, spearPositions, projectileSpeed)
};

/// All that the Blank Queen brings into the room. It hurts by her attack and goes when she dies.
class Enemy3021Summon : public EnemyActionBase {
 public:
  void OnBind() override;
  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnDisable() override;

  /// Hangs up the pairs, one after another.
  Task<> StartSummonSpear(SummonProjectilePhase summonProjectile, float delaySummon, CancelToken tokenCancel);
  /// Sends the spears at the target, pair by pair.
  Task<> StartFireSchedule(Ref<Character> target, float delayFire, CancelToken token);
  /// Shock waves that have reached their wall count as spears.
  bool IsShotAllSpear() const { return _spearThrowCount >= _summonProjectileParam.totalProjectile; }
  void ResetSkill() { _spearThrowCount = 0; }
  // As each pair comes, and after it has flown.
  Event<> OnSummonSpear;
  Event<> OnSpearThrow;

  /// To both sides of her.
  void SummonShockWave(float shockWaveSpeed, const CancelToken& newToken);
  /// The floor breaks where she lands.
  void ShowLanding() const;
  /// Ahead of her.
  Task<> SummonEnergy(float energySpeed, CancelToken token);
  /// Harmless: the light of her dash, and the board that the floor turns into.
  void SummonDashLazer(const CancelToken& cancellationToken) const;
  /// The pieces rise out of the floor, so far behind her. None rises in a wall.
  Task<> SummonChestUnits(std::vector<float> xPosition, float delayWarning, float delaySummon,
                          CancelToken cancellationToken);
  /// With its brain off unless `isAction`.
  Task<Ref<BaseEnemy>> SummonEnemyUnit(std::string enemyId, Vec3 spawnPosition, bool isAction);
  /// Takes her soldiers off the field.
  void DespawnAll() { soldiers.DespawnAll(); }

 private:
  using Bonus = float Enemy3021Config::*;

  Task<Ref<SceneObject>> Spawn(AssetRef asset, Vec3 position, Bonus bonus, CancelToken token,
                               const char* what = "This shock wave");
  Task<> SummonPairSpear(SpearPairPosition position, CancelToken tokenCancel);
  Task<Rental> SummonProjectile(Vec2 position, CancelToken tokenCancel);
  Task<> FireSingleProjectile(Rental spear, Ref<Character> target, CancelToken tokenCancel);
  Task<> SummonWave(Vec2 direction, float speed, CancelToken newToken);
  Task<> SummonChestUnit(float xPosition, int index, float delayWarning, CancelToken cancellationToken);

  std::shared_ptr<const Enemy3021Config> enemy3021Config;
  AssetRef spearAsset;
  AssetRef impactAsset;  // of a spear
  float spearRotateDuration = 0.5f;
  AssetRef landingAsset;
  AssetRef shockWaveAsset;
  Ref<Transform> shockWaveSpawnPoint;
  AssetRef beamAsset;
  AssetRef boardAsset;
  AssetRef warningAsset;
  std::vector<AssetRef> chestUnits;  // in turn
  AssetRef energyAsset;
  Ref<Transform> energySpawnPoint;
  FIELDS(Enemy3021Summon, enemy3021Config, spearAsset, impactAsset, spearRotateDuration, landingAsset, shockWaveAsset,
         shockWaveSpawnPoint, beamAsset, boardAsset, warningAsset, chestUnits, energyAsset, energySpawnPoint)

  Ref<UnitManager> unitManager;
  Ref<BoundHelper> boundHelper;
  SummonProjectilePhase _summonProjectileParam;
  std::deque<std::pair<Rental, Rental>> _spears;
  int _spearThrowCount = 0;
  OwnedEffects soldiers;
};

// Declared for her kit, and without behaviour.

class Enemy3021ActionDirector : public Component {};

template <class TResult>
class IBaseAction {
 public:
  virtual ~IBaseAction() = default;
  virtual Task<> ExecuteAsync(TResult resultParam) = 0;
};

class IBaseActionWrapper {
 public:
  virtual ~IBaseActionWrapper() = default;
  virtual Task<> ExecuteAsync(Ref<Object> result) = 0;
};
