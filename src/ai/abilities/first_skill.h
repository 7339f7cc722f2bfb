#pragma once

#include "ai/abilities/skill_bases.h"
#include "combat/actors/base_enemy.h"
#include "platform/core/log.h"

/// The skill that an enemy's action drives. If it is missing or of another kind, that is logged.
template <class Skill>
Ref<Skill> FirstSkillOf(const BaseEnemy& enemy) {
  const Ref<Skill> skill = enemy.skills.empty() ? nullptr : enemy.skills.front().As<Skill>();
  if (!skill) Log::Error("{} lacks the first skill that its action needs", enemy.Owner().name);
  return skill;
}
