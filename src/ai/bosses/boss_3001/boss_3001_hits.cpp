/*
 * Registers the boss's hit parts and lets the slam strike the heroes that its detection zone has
 * gathered.
 */
#include "ai/bosses/boss_3001/boss_3001_hits.h"

#include "ai/abilities/character_detection_zone.h"
#include "foundation/helpers/tags.h"

REGISTER_COMPONENT(Enemy3001Skll0)
REGISTER_COMPONENT(Enemy3001Skill1)
REGISTER_COMPONENT(Enemy3001Skill2)

void Enemy3001Skill2::OnEnable() {
  characterDetectionZone->Targets.clear();  // whoever was near when its last life ended
  characterDetectionZone->DetectUnit(Tags::Player);
}

void Enemy3001Skill2::OnTriggerEvent() {
  if (!IsTuned(*this, config.get())) return;
  // Loops over a copy, so a strike that changes `Targets` cannot upset the iteration.
  for (const Ref<Character>& hero : std::vector(characterDetectionZone->Targets)) {
    if (hero) StrikeWith(1 + config->skill2Damage, character, hero);
  }
}
