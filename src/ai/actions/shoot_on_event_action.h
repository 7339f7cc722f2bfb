#pragma once

#include "ai/actions/ai_action_base.h"
#include "ai/engine/brain.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"

class BaseEnemy;
class EnemyRangedShotBase;
class ShootAnimationHandler;

/// Lasts as long as its clip, which its graph must play on entry, and has the enemy's `EnemyRangedShotBase` fire at the
/// hero on the clip's "shoot". Once the action has finished, for instance by a flinch, the event fires nothing.
class ShootOnEventAction : public AIActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;
  Task<> DoSkill(CancelToken token) override;

  virtual void OnAnimationShootEvent();

  AnimationType shootAnimation = AnimationType::attack_0;
  FIELDS(ShootOnEventAction, shootAnimation)

 protected:
  /// After the first frame, unless the action has finished by then.
  virtual void BeginCharge(CancelToken token) {}
  /// For a flinch that is announced while the action is still the current one.
  virtual void HandleGetHurt();
  /// At the middle of the hero, without turning.
  void Fire();

  template <class Part>
  void FindInBranch(Ref<Part>& part) const {
    if (!part) part = ComponentUtilities::GetComponentInBranch<Part>(*brain);
  }

  Ref<BaseEnemy> _baseEnemy;
  Ref<ShootAnimationHandler> shootAnimationHandler;
  Ref<EnemyRangedShotBase> enemyShot;
  float _shootDuration = 0;
  /// The handlers that end with the run.
  Subscriptions whileRunning;

 private:
  bool isRunning = false;
};
