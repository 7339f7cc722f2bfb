/*
 * Ties the damage events to this boss, so that a hit he cannot take shows a block text instead of
 * a number.
 */
#include "ai/bosses/boss_3001/enemy_3001.h"

REGISTER_COMPONENT(Enemy3001)
REGISTER_COMPONENT(Enemy3001DamageEventProcessor)

void Enemy3001DamageEventProcessor::OnBind() {
  EnemyDamageEventProcessor::OnBind();
  // A reference that is already set is kept.
  if (!enemy3001) enemy3001 = character.As<Enemy3001>();
}

void Enemy3001DamageEventProcessor::ShowTextDamage(const Damage& message) {
  enemy3001->CanTakeDamage ? EnemyDamageEventProcessor::ShowTextDamage(message) : SpawnTextBlock();
}
