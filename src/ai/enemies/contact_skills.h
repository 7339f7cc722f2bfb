#pragma once

// The skills of the two beasts that hurt with their own bodies.

#include "ai/abilities/skill_bases.h"

/// The boar's charge: it also shoves the hero away.
class Enemy1201Skill0 : public EnemyMeleeSkill {
 public:
  void OnUnitInRange(Ref<Character> target) override;

  float knockBackForce = 0;
  AssetRef goFxSmoke;  // for its action to raise as the charge begins
  FIELDS(Enemy1201Skill0, knockBackForce, goFxSmoke)
};

/// The burst of quills: it hurts whoever stands in its zone at that moment.
class Enemy1401Skill0 : public BaseSkill {
 public:
  void OnEnable() override;
  void OnTriggerEvent() override;

  Ref<CharacterDetectionZone> characterDetectionZone;
  FIELDS(Enemy1401Skill0, characterDetectionZone)
};
