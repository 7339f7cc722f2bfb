/*
 * Turns this enemy's death into a heal for its killer, through a subscription that ends on
 * disabling, so that a respawn does not heal twice.
 */
#include "combat/actors/enemy_1000.h"

#include "combat/heroes/mastery_bonus.h"
#include "config/mastery/mastery_table.h"

REGISTER_COMPONENT(Enemy1000)

void Enemy1000::OnEnable() {
  BaseEnemy::OnEnable();
  vitals->OnKilled.Subscribe(this, &Enemy1000::HealKiller).Until(DisableToken());
}

void Enemy1000::HealKiller(const Damage& finalBlow) {
  // A death by `ForceDie` has no source, so there is nobody to heal.
  if (!finalBlow.Source) return;
  const AgentAttributes& killer = *finalBlow.Source->Attributes();
  const float chestFactor = 1 + killer.GetModifiedValue(AttributeType::ChestHeal) / 100;
  const float heal = chestFactor * (killer.GetMaxHealth() * regenMaxHealth / 100);
  const MasteryBonus::Worth mastery = MasteryBonus::InRun(MasteryType::HealthKitIncrement);
  // The healing factor covers the flat bonus too. With 1000 maximum health, flat 10, share 0.1 and
  // no other bonus, this is 10 + 1.1 * 200 = 230.
  finalBlow.Source->Vitals()->AddHealth(killer.GetHealingFactor() * (mastery.flat + (1 + mastery.share) * heal));
}
