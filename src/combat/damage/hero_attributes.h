#pragma once

#include "combat/attributes/agent_attributes.h"
#include "platform/core/task.h"

class Hero;
class HeroDualDaggerMeleeWeapon;

/// A hero's stats, with what its boons and its running skill add to attack and speed.
class HeroAttributes : public AgentAttributes {
 public:
  void OnBind() override;

  /// `AttackPercentAdd` plays no part in a hero's.
  float GetAttackBoonBonus() const override;
  float GetAttackActiveSkillBonus() const override;
  float GetNormalAttackBonus() const override;
  float GetMoveSpeedBonus() const override;

  /// In the next frame, brings the vitals within their maxima and tells the health bar.
  Task<> DelayRefreshHealth();

  Ref<Hero> hero;
  FIELDS(HeroAttributes, hero)

 private:
  float SkillShareOfPassive() const;
};

/// The stats of the hero with two daggers, who runs faster while a streak of hits lasts.
class HeroDualDaggerAttributes : public HeroAttributes {
 public:
  void OnBind() override;
  float GetMoveSpeedBonus() const override;

  Ref<HeroDualDaggerMeleeWeapon> heroDualDaggerMeleeWeapon;
  FIELDS(HeroDualDaggerAttributes, heroDualDaggerMeleeWeapon)
};

/// The stats of the hero that the menus show. Timed modifiers never run down there.
class UIHeroAttributes : public HeroAttributes {
 public:
  void OnFrame() override {}
  /// Back to the preset, without any modifier.
  void ReLoad();
};
