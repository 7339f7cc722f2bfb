#pragma once

#include <functional>
#include <vector>

#include "ai/abilities/owned_effects.h"
#include "combat/actors/character.h"
#include "combat/vitals/immunity.h"
#include "config/enums/enemy_type.h"
#include "foundation/pools/pool_manager.h"

class BaseSkill;
class BlackBoard;
class Brain;
class EnemyDamageEventProcessor;

/// An enemy or a boss, driven by its brain. It is pooled, and keeps its parts from one life to the next.
class BaseEnemy : public Character {
 public:
  NESTED_ENUM(EaseType, None, OutCirc)

  BaseEnemy();

  /// Also builds its stats afresh and fills its health.
  void Initialize() override;
  /// At every spawn. Also gives back what a move that was cut short had switched off.
  void ReInitialize() override;
  void SetReference() override;
  bool HasShieldBlock() const override { return hasShieldBlock; }

  void FacingTarget(Vec3 target);
  /// Shows the hit-mark boon's mark over its head, until it dies.
  void SetHitMark();
  /// Under super armour it neither flinches nor is pushed.
  void SetSuperArmor(bool value);

  /// Carries the body along a straight line. Death or cancellation stops it where it is, without `onComplete`.
  void Move(Vec3 start, Vec3 end, float duration, std::function<void()> onComplete = {},
            CancelToken cancellationToken = {}, EaseType easeType = EaseType::None);
  /// Reports progress from 0 to 1, once a frame. Death or cancellation ends it without `onFinish`.
  void StartEffect(float duration, std::function<void(float)> onChangeValue, std::function<void()> onFinish = {},
                   CancelToken cancel = {}, EaseType easeType = EaseType::None);
  static float GetEase(EaseType easeType, float value);
  static float OutCirc(float t);

  /// Spawns something that goes with the enemy's death at the latest. Cancelled if it dies or leaves first.
  Task<Ref<SceneObject>> SpawnOwned(PoolKey key, SpawnOptions options = {});
  /// It is beyond the walls by design, where nobody can reach it: no burn ends it there unseen, unless it `canBeHit`.
  void LeaveField(bool canBeHit = false);
  void ReturnToField();
  bool IsOffField() const { return isOffField; }

  /// True for an enemy whose wave goes on after its death. It then calls `release` once.
  virtual bool HoldsWave(std::function<void()> release) { return false; }

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  Ref<Brain> brain;
  Ref<BlackBoard> blackBoard;
  Ref<EnemyDamageEventProcessor> damageEventProcessor;
  std::vector<Ref<BaseSkill>> skills;
  EnemyType enemyType = EnemyType::Normal;
  bool hasShieldBlock = false;
  bool IsBoonHitMark = false;
  /// How many enemies it splits into when it dies.
  int TotalEnemyChildren = 0;

  /// Raised at each flinch.
  Event<> OnGetHurt;

 protected:
  float spawnProtection = 0.2f;  // seconds

 private:
  void HandleOnKilled();
  /// Makes it immune for a moment, so that it is seen before it is hit.
  void ProtectSpawn();
  Task<> ShowHitMark();
  Task<> RunEffect(float duration, std::function<void(float)> onChangeValue, std::function<void()> onFinish,
                   CancelToken cancel, EaseType easeType);

  bool isOffField = false;
  Immunity::Hold immuneOffField;
  Rental _goMarkHitBoon;
  OwnedEffects belongings;

  FIELDS(BaseEnemy, brain, blackBoard, damageEventProcessor, enemyType, hasShieldBlock, spawnProtection)
};
