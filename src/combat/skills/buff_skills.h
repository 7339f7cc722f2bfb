#pragma once

#include "combat/skills/active_skill.h"
#include "platform/scene/component.h"

/// A skill that deals no damage, but for a time switches on a record that the hero's stats read.
class TimedBuffSkill : public ActiveSkill {
 public:
  Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) override;
  /// The activation's time still runs to its end.
  void ResetStateSkill(const Ref<IAgent>& originator) override;

  virtual float GetDuration(const Ref<IAgent>& hero) const { return duration; }
  /// Switches the record on; the task is that of its auras, which end with the token.
  virtual Task<> ActivateSkill(Ref<IAgent> originator, CancelToken cancellation) = 0;
  virtual void DeactivateSkill(const Ref<IAgent>& originator) = 0;
  virtual void DespawnEffect() = 0;

  float duration = 0;
  FIELDS(TimedBuffSkill, duration)
};

/// Stronger basic attacks, and stronger still at low health.
class Hero5Skill : public TimedBuffSkill {
 public:
  AbilityEnum GetAbilityEnum() const override { return AbilityEnum::Hero5ActiveSkill; }
  /// The passive's bonus counts as seconds here, and as percent for the damage.
  float GetDuration(const Ref<IAgent>& hero) const override { return duration + PassiveBonus(hero); }
  Task<> ActivateSkill(Ref<IAgent> originator, CancelToken cancellation) override;
  void DeactivateSkill(const Ref<IAgent>& originator) override;
  void DespawnEffect() override;

  float bonusDamageLowHealth = 0;
  float lowHealthThreshold = 0;  // percent
  FIELDS(Hero5Skill, bonusDamageLowHealth, lowHealthThreshold)

 private:
  Rental _fxLowHp;
  Rental _fxHighHp;
};

/// Speed and stronger basic attacks.
class Hero7Skill : public TimedBuffSkill {
 public:
  AbilityEnum GetAbilityEnum() const override { return AbilityEnum::Hero7ActiveSkill; }
  Task<> ActivateSkill(Ref<IAgent> originator, CancelToken cancellation) override;
  void DeactivateSkill(const Ref<IAgent>& originator) override;
  void DespawnEffect() override;

  float bonusMoveSpeed = 0;
  FIELDS(Hero7Skill, bonusMoveSpeed)

 private:
  Task<> SpawnFx(Ref<IAgent> originator, Vec3 position, CancelToken cancellation);

  Rental _fxSkill;
};

/// On an aura below a hero: lets it die away once he is no longer casting.
class SkillAura : public Component {
 public:
  void OnFrame() override;
};
