#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "combat/skills/active_skill.h"
#include "platform/scene/component.h"

class ActiveSkillState;
class Collider2D;
class Hero;
class Hero9Skill;
struct AttackHit;

/// A hero's rage, and the casting of the skill that spends it. The rage itself is the hero's `Rage` stat, and every
/// change is published as `HeroRageChanged`. Whoever sees that the skill is ready calls `RequestCast`.
class ActiveSkillManager : public Component {
 public:
  static constexpr std::string_view reducepertime = "reduce per time";

  /// The hero's own copy, made on first use. Null for a hero without a skill.
  std::shared_ptr<::ActiveSkill> ActiveSkill();
  int Rage() const;
  int RageRequired() const;
  /// What one attack that hits earns, before bonuses.
  int WeaponRageAddend();
  bool IsFullRage() const { return Rage() >= RageRequired(); }
  bool CanActiveSkill() { return !IsActiveSkill && IsFullRage() && ActiveSkill(); }
  /// Enqueues the hero's skill state, whose clip then sets the cast off. False, with a sign over the hero, for a skill
  /// that needs a target and has none.
  bool RequestCast();

  void OnAttackHit(const AttackHit& hit);
  /// Sets the rage within the bounds, which are 0 and `RageRequired` unless given.
  void ComputeRage(int value, std::optional<int> minValue = {}, std::optional<int> maxValue = {});
  /// May overfill the bar, until the next change of another kind. A source only describes the change.
  void BuffRage(int rage, Ref<Object> source = {});
  /// In percent of `RageRequired`, as is `ResetRage`.
  void BuffRagePercent(float ragePercent, Ref<Object> source = {});
  void ReduceRage(int reduceRage, std::string_view source = {});
  void ResetRage(float percent);
  /// Takes its first step at once, and ends at the first that finds no rage.
  Task<> ReduceRagePerTime(float delayReduceTime, int rageReduce, CancelToken token);
  /// Fills the bar again, if it was full before its last change.
  void RewiseLastModifyRage();

  Task<> ActivateSkill(Ref<IAgent> originator, Ref<IAgent> recipient);
  Task<> DeactivateSkill(Ref<IAgent> originator);
  void ResetStateSkill(const Ref<IAgent>& originator);
  void CompleteActiveSkillHero();
  virtual void ActivateSkillHitbox(bool isActivate);

  void OnBind() override;
  void OnEnable() override { PublishRage(); }
  void OnStart() override { Start().Forget(); }
  void OnDestroy() override;

  Ref<Collider2D> activeSkillHitbox;
  /// Cleared when the hero turns out to have no skill.
  bool available = true;
  /// For trying skills out: `heroId` chooses the skill, which needs no rage and is never deactivated.
  bool test = false;
  int heroId = 0;
  Ref<ActiveSkillState> activeSkillState;
  Ref<Hero> hero;
  FIELDS(ActiveSkillManager, activeSkillHitbox, available, test, heroId, activeSkillState, hero)

  bool IsActiveSkill = false;
  /// With true as a skill starts, and false once it has ended.
  Event<bool> OnActiveSkill;

 private:
  Task<> Start();
  void AddRage(float amount);
  void PublishRage() const;

  Task<> OnSkill();
  void BeforeActiveSkill();
  void AfterActiveSkill();
  std::shared_ptr<Hero9Skill> DrainSkill() const;
  Task<> Drain(std::shared_ptr<Hero9Skill> skill);
  void HandleCancelSkill() { RewiseLastModifyRage(); }
  void HandleHeroRevived();

  std::shared_ptr<::ActiveSkill> activeSkill;
  int _weaponRageAddend = 0;    // 0 until it has been looked up
  bool _canModifyRage = false;  // the next activation may empty the bar
};
