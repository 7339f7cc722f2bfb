#pragma once

#include <limits>
#include <memory>

#include "combat/vitals/damage.h"
#include "platform/animation/animator_graph.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class BaseEnemy;
class DamageFloatingText;
class IEnemyBrain;
class MaterialPropertyModifier;
struct EnemyConfigBase;

/// An enemy's reaction to a hit: the flash, effects, sounds and number, and for a weapon hit the flinch and the push.
class EnemyDamageEventProcessor : public Component {
 public:
  static constexpr const char* hurtAnimationState = "hurt";
  /// The least time between two pushes, in seconds.
  static constexpr float MINIMUM_KNOCKBACK_THRESHOLD = 0.004f;

  void OnBind() override;
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override { _getHurtCts.Cancel(); }

  // A weapon hit brings these about by itself; a skill asks for them.
  virtual Task<> DoGetHurt(Damage message);
  virtual Task<> KnockBack(Damage message);

  /// Null until `configAsset` has loaded.
  const std::shared_ptr<EnemyConfigBase>& Config() const { return _config; }

  /// The push's strength comes from `configAsset` instead of `KnockBackForce`.
  bool IsUsingConfigAsset = false;
  AssetRef configAsset;
  float KnockBackForce = 0;
  float KnockBackDuration = 0;
  bool IsKnockHorizontal = false;  // without the lift
  float hurtTime = 0.3f;
  bool IgnoreGetHurt = false;
  AnimatorController hurtAnimatorController;
  bool ShowFXDie = true;
  bool ShowDamageTxt = true;

 protected:
  /// Hears every hit on its enemy.
  virtual void OnDamageRecieved(const Damage& message);
  virtual void ShowTextDamage(const Damage& message);
  virtual void SpawnTextDodge();
  void SpawnTextBlock();

  /// False for hits from itself or while it is immune.
  bool Concerns(const Damage& message) const;
  /// The effects of a hit, or the word for a dodge. False for a dodge.
  bool ShowImpact(const Damage& message);
  /// Stops what it is doing and thinking for `hurtTime`. The announcements are made as it starts and as it ends.
  Task<> Flinch(CancelToken life, std::function<void()> onStart, std::function<void()> onEnd = {});

  Ref<BaseEnemy> character;

 private:
  Task<> LoadConfig();
  void OnKilled() { PauseThinking(false); }
  void PauseThinking(bool pause);
  void PlayHurtAnimation();
  Task<> ShowText(std::function<void(DamageFloatingText&, Vec2)> apply);

  Ref<IEnemyBrain> brain;
  Ref<MaterialPropertyModifier> propertyModifier;
  std::shared_ptr<EnemyConfigBase> _config;
  bool initialized = false;
  CancelSource _getHurtCts;
  double _lastTimeKnockBack = -std::numeric_limits<double>::infinity();
  FIELDS(EnemyDamageEventProcessor, brain, propertyModifier, character, IsUsingConfigAsset, configAsset, KnockBackForce,
         KnockBackDuration, hurtTime, IsKnockHorizontal, IgnoreGetHurt, hurtAnimatorController, ShowFXDie,
         ShowDamageTxt)
};
