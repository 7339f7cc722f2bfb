#include "combat/actors/enemy_1000.h"

#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"

REGISTER_COMPONENT(Enemy1000)

namespace {

/// The heal, raised by the player's mastery of healing boxes.
float WithMastery(float heal) {
  constexpr MasteryType kMastery = MasteryType::HealthKitIncrement;
  int level = PlayerData::Manager().MasteryRoamingData->GetMasteryItemUserData(kMastery).Level;
  if (level < 1) return heal;
  if (GameSetup::Instance()->IsBootMastery) ++level;
  const auto table = BaseDatabaseScriptableObject::GetDatabase<MasteryScriptableObject>();
  const MasteryItemData* mastery = table->GetMasteryItemData(kMastery);
  if (!mastery) return heal;
  const float stat = table->GetStat(kMastery, level - 1);
  return mastery->operation == MathOperation::Add ? stat + heal : (1 + stat / 100) * heal;
}

}  // namespace

void Enemy1000::OnEnable() {
  BaseEnemy::OnEnable();
  vitals->OnKilled.Subscribe(this, &Enemy1000::HealKiller).Until(DisableToken());
}

void Enemy1000::HealKiller(const Damage& finalBlow) {
  if (!finalBlow.Source) return;
  const AgentAttributes& killer = *finalBlow.Source->Attributes();
  const auto factorOf = [&](AttributeType bonus) { return 1 + killer.GetModifiedValue(bonus) / 100; };
  const float heal = factorOf(AttributeType::ChestHeal) * (killer.GetMaxHealth() * regenMaxHealth / 100);
  finalBlow.Source->Vitals()->AddHealth(factorOf(AttributeType::BonusHealRegen) * WithMastery(heal));
}
