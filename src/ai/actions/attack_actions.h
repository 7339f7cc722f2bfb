#pragma once

// The shared ways to attack. Each shows a swing or a shot by the animator's "Attack", and rest by "EndAttack".

#include <string>

#include "ai/actions/ai_action_base.h"
#include "movement/animation/animation_type.h"

class ActionDirector;
class EnemyRangedShotBase;
class ShootAnimationHandler;
class Shooter;
class TrackEntry;

/// Plays a melee clip, whose end is the subclass's. Once it has run, every flinch of the enemy asks for its cooldown.
class AIMeleeAction : public TargetedActionBase {
 public:
  void OnStart() override;
  void OnFinish() override;
  virtual void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) {}
  virtual void DoMelee();
  /// It must complete the action.
  virtual Task<> WaitAnimationForComplete() = 0;
  void OnGetHurt() { CompleteWithCooldown(cooldown); }

  float cooldown = 3;
  std::string attackParameter = "Attack";
  std::string endAttackParameter = "EndAttack";
  FIELDS(AIMeleeAction, cooldown, attackParameter, endAttackParameter)
};

/// Swings in a fixed rhythm for as long as the brain keeps it.
class AIMeleeAttackAction : public BlackboardActionBase {
 public:
  void OnStart() override;
  void OnUpdate() override;
  void OnFixedUpdate() override;
  virtual void Attack();
  virtual void FacingTarget();
  virtual void ProcessGravity(float dt);

  bool faceTarget = true;
  float cooldownTime = 2;  // from one swing to the next
  float attackTime = 1;
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  std::string attackParameter = "Attack";
  std::string endAttackParameter = "EndAttack";
  FIELDS(AIMeleeAttackAction, faceTarget, cooldownTime, attackTime, gameObjectKeyName, attackParameter,
         endAttackParameter)

 protected:
  bool attacking = false;
  bool firstAttack = false;
  float attackTimer = 0;
  Ref<SceneObject> _target;

 private:
  void AfterLoad() const;
};

/// Aims a `Shooter`, fires it on the clip's "shoot", and completes when the shooter's cooldown has passed.
class AIShotAction : public BlackboardActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFixedUpdate() override;
  void OnFinish() override;
  virtual void Shoot();
  void OnAnimationShootEvent();

  bool faceTarget = true;  // for subclasses
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  std::string shootParameter = "Attack";
  std::string endShootParameter = "EndAttack";
  FIELDS(AIShotAction, faceTarget, gameObjectKeyName, shootParameter, endShootParameter)

  int NumberOfShoots = 0;
  bool Shooting = false;

 protected:
  Ref<Shooter> shooter;
  Ref<ShootAnimationHandler> shootAnimationHandler;
  bool shootByEvent = false;
  float timeSinceLastShoot = 0;
  bool firstShot = false;
  Vec3 pos{0};
  Ref<SceneObject> _target;
  bool hasTarget = false;

 private:
  void ShowShot(bool shooting) const { ShowAttack(shooting, shootParameter, endShootParameter); }
};

/// Fires the enemy's shot on the clip's "shoot", and completes a while later. The subclass plays the clip.
class AIRangedActionBase : public TargetedActionBase {
 public:
  static constexpr const char* kUnpreparedShotWarning =
      "Shooting is false, but we're trying to shoot. This should not happen.";

  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;
  /// From the shot to the completion.
  virtual float timeToCompleteAnimation() const = 0;
  virtual void OnAnimationShootEvent();
  virtual Task<> WaitForCompleteShoot();
  /// Waits a frame and takes aim.
  virtual Task<> DoSkill();

  float cooldown = 2;
  FIELDS(AIRangedActionBase, cooldown)

 protected:
  Ref<ShootAnimationHandler> shootAnimationHandler;
  Ref<EnemyRangedShotBase> enemyRangedShot;  // the subclass sets it
  bool shooting = false;
  Vec3 targetPos{0};
};

/// Winds up, and then has the enemy's `ActionDirector` explode it. Any hit in the meantime defuses it.
class AIExplodeAction : public AIActionBase {
 public:
  void OnInitialized() override;
  void OnStart() override;
  void OnFinish() override;
  Task<> DoSkill(CancelToken token) override;

  AnimationType explodeAnimationType = AnimationType::attack_0;
  FIELDS(AIExplodeAction, explodeAnimationType)

 private:
  void HandleEnemyKilled() { HandleEnemyHurt(); }
  void HandleEnemyHurt() { TokenHandler().CancelTaskPending(); }

  float _explodeDuration = 0;
  Ref<ActionDirector> _actionDirector;
};
