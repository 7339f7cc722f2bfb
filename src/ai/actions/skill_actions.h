#pragma once

// Numbered skills that are timed by their clips, and tell the blackboard which is playing and which are ready.

#include <string>

#include "ai/actions/blackboard_action_base.h"
#include "foundation/datalab/preset_ids.h"
#include "movement/animation/animation_type.h"

class BaseEnemy;
class Character;
class TrackEntry;
struct Damage;

/// What a skill is made of, whether `Host` makes it an action or a boss's component: ready, playing, a pause, and a
/// cooldown that counts from its start.
template <class Host>
class SkillTimeline : public Host {
 public:
  virtual bool CanSkill() const { return _currentCooldown <= 0 && !IsPlayingAnimationSkill; }
  virtual void DoSkill() = 0;
  virtual Task<> WaitEndAnimation();
  virtual Task<> OnEndAnimation() = 0;
  virtual void SetAnimation(bool play);
  virtual void CooldowFinish() { UpdateCanUseSkillBlackBoard(); }
  virtual void OnGetHurt() { _currentCooldown = _cooldownConfig; }
  virtual void OnCharacterKilled(const Damage& damage) = 0;
  virtual void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) {}
  /// Only searches instead, if it does not face its target or knows none.
  virtual void FacingTarget();
  virtual void DetectTarget();

  void UpdateCanUseSkillBlackBoard();
  void SetIsPlayingSkill(bool playing);
  /// Counts `_currentCooldown` down, in place of any earlier count.
  Task<> OnCoolDown();

  int skillId = 0;  // 0, 1 or 2
  bool faceTarget = true;
  SerializableId gameObjectKeyName = GameWorldIds::Player;
  float TimeIdleEndSkill = 0.5f;
  bool IgnoreGetHurtCancelSkill = false;  // no hit interrupts or pushes it while it plays
  std::string attackParameter = "Attack";
  std::string endAttackParameter = "EndAttack";
  AnimationType _animationType = AnimationType::attack_0;
  float _cooldownConfig = 5;
  FIELDS(SkillTimeline, skillId, faceTarget, gameObjectKeyName, TimeIdleEndSkill, IgnoreGetHurtCancelSkill,
         attackParameter, endAttackParameter, Named("animationType", _animationType),
         Named("cooldown", _cooldownConfig))

  bool IsPlayingAnimationSkill = false;

 protected:
  /// At every spawn: finds the enemy, listens to it, and forgets the life before.
  void Bind();
  /// From the animation to the cooldown.
  void Play();
  /// On the actor's clock, in place of the wait that `source` had. It ends cancelled with the rental too.
  Task<> WaitInstead(CancelSource& source, float seconds);
  virtual float CooldownStep() const = 0;

  Ref<Character> target;
  bool hasTarget = false;
  Ref<BaseEnemy> character;
  float _timeAnimation = 0;
  bool _canEndAnimation = true;
  float _currentCooldown = 0;
  CancelSource _cooldownAttackCancel;
  CancelSource _endAnimationCancel;
};

/// A skill as an action: while it is current it plays whenever it is ready and the target is within reach. It never
/// completes, but drops its priority.
class BaseSkillMeleeAction : public SkillTimeline<BlackboardActionBase> {
 public:
  void Initialize(Brain& owner) override;
  void OnFixedUpdate() override;
  void OnFinish() override;

  void DoSkill() override;
  Task<> OnEndAnimation() override;
  void CooldowFinish() override;
  void OnGetHurt() override;
  void OnCharacterKilled(const Damage& damage) override;
  void AnimationStateOnEvent(TrackEntry& trackEntry, const AnimationEvent& event) override;
  /// The clip's event that is named like the clip.
  virtual void OnTriggetEvent(const AnimationEvent& event) {}

  float rangeSkill = 100;  // along x
  FIELDS(BaseSkillMeleeAction, rangeSkill)

 private:
  Task<> DelayInit();
  float CooldownStep() const override;
};

/// What a boss's skill has in place of an action's ties.
class BossSkillHost : public Component {
 public:
  /// The action that owns it has finished.
  virtual void OnFinish() {}

  AnimatorController runtimeAnimatorController;  // if there is none, the animator keeps its graph
  FIELDS(BossSkillHost, runtimeAnimatorController)

  Ref<BlackBoard> blackBoard;
  Ref<CharacterActor> characterActor;
};

/// A skill as a component of a boss, which one of its actions binds and plays.
class BaseSkillBossAction : public SkillTimeline<BossSkillHost> {
 public:
  virtual void Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor);
  void OnEnable() override;
  void OnFinish() override;

  void DoSkill() override;
  Task<> OnEndAnimation() override;
  void OnCharacterKilled(const Damage& damage) override;
  virtual float GetTotalTimeAnimation() const;
  virtual void BeforeWaitEndAnimation() {}

  /// The skill's id, and 1 as it starts or 0 when its pause is over.
  Event<int, int> OnChangePriority;

 private:
  Task<> DelayInit();
  float CooldownStep() const override;
};

/// A skill that plays a first clip, holds, and plays a second under "Attack2".
template <class Skill>
class ThreePhaseSkill : public Skill {
 public:
  Task<> WaitEndAnimation() override;
  void OnCharacterKilled(const Damage& damage) override;
  void OnFinish() override;
  /// As the hold begins, and as it ends.
  virtual void OnEndAnimation0() {}
  virtual void OnEndAnimation1() {}
  /// Cuts to the second clip.
  virtual void ForcePlayAnimation2();

  std::string attack2Parameter = "Attack2";
  float timeAnim1 = 3;  // the hold
  AnimationType _animationType2 = AnimationType::attack_0_2;
  FIELDS(ThreePhaseSkill, attack2Parameter, timeAnim1, Named("animationType2", _animationType2))

 protected:
  void MeasurePhases();

  float _timeAnim0 = 0;
  float _timeAnim2 = 0;
  CancelSource phaseCancel;

 private:
  Task<> PlayLastPhase();
};

class Skill3AnimAction : public ThreePhaseSkill<BaseSkillMeleeAction> {
 public:
  void Initialize(Brain& owner) override;
  void OnDisabled() override { phaseCancel.Cancel(); }
};

class SkillBoss3AnimAction : public ThreePhaseSkill<BaseSkillBossAction> {
 public:
  void Initialize(Ref<BlackBoard> board, Ref<CharacterActor> actor) override;
  void OnDisable() override { phaseCancel.Cancel(); }
};

extern template class SkillTimeline<BlackboardActionBase>;
extern template class SkillTimeline<BossSkillHost>;
extern template class ThreePhaseSkill<BaseSkillMeleeAction>;
extern template class ThreePhaseSkill<BaseSkillBossAction>;
