#pragma once

#include "ai/abilities/tuned_hits.h"
#include "config/enemies/boss_configs.h"

// The parts of Thornjaw that touch the hero.

/// The lunge's claw. Its clip switches the hit box.
class Enemy3001Skll0 : public TunedContact<Enemy3001Config, &Enemy3001Config::skill0Damage> {};

/// The charge's horns, which hit once for plain attack.
class Enemy3001Skill1 : public EnemyMeleeSkill {
 public:
  AssetRef goFxSmoke;  // what the charge kicks up
  FIELDS(Enemy3001Skill1, goFxSmoke)
};

/// The thorns that a slam drives out of the ground.
class Enemy3001Skill2 : public BaseSkill {
 public:
  void OnEnable() override;
  /// Hits every hero who is in the area.
  void OnTriggerEvent() override;

 private:
  Ref<CharacterDetectionZone> characterDetectionZone;
  std::shared_ptr<const Enemy3001Config> config;
  FIELDS(Enemy3001Skill2, characterDetectionZone, config)
};
