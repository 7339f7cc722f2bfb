/*
 * Prices hits and ticks, takes them from the health and announces them. `TakeDamage` leads a blow
 * through the attacker's hook, the formula, the target's hook and `AddHealth`, and announces it
 * last; the two `Damage` methods take a status's tick by a shorter way, without the attacker's
 * hook or a dodge. `Die` can spend a `Revive` charge instead of dying, and `AddExperience` turns
 * experience into levels.
 */
#include "combat/damage/character_vitals.h"

#include <algorithm>
#include <cmath>

#include "combat/attributes/agent_attributes.h"
#include "combat/boons/general_abilities.h"
#include "combat/damage/formulas.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/math/scalar.h"

REGISTER_COMPONENT(CharacterVitals)
REGISTER_COMPONENT(EnemyVitals)

namespace {

/// Past the end of the curve every level costs as much as its last.
int ExperienceToLeave(int level) {
  const auto& rows = ConfigUtils::GetDatabase<HeroIngameScriptableObject>()->RequireLevelHero;
  return rows.at(std::min<size_t>(level, rows.size() - 1)).expRequire;
}

}  // namespace

void CharacterVitals::OnBind() {
  AgentVitals::OnBind();
  if (!Abilities) Abilities = GetComponent<AgentAbilities>();
}

CalculatedDamage CharacterVitals::TakeDamage(::Damage data) {
  if (Ignores(data)) return {};
  if (data.Source) data.Source->Vitals()->OnBeforeDealDamageOther(data);
  // After the hook, so that what it adds to the value is multiplied too: at 0.25 a hit of 100
  // becomes 125.
  if (data.Source) data.Value *= 1 + data.Source->Attributes()->GetModifiedValue(AttributeType::AttackPercentMult);

  CalculatedDamage calculated = Formulas::CalculatedDamageOutput(data, data.Source, data.Target, data.CanCirt);
  // Zeroed only after the formula, so a dodge is still reported and the hooks still run.
  if (takeNoDamage) calculated.damage = 0;
  data.Value = calculated.damage;
  if (calculated.isDodge) OnDogdeSuccess();
  // The hook may change the damage; the health, the message and the result all use what it leaves.
  OnCalculateTakeDamage(calculated.damage, data);
  AddHealth(-calculated.damage);

  ::Damage outgoing(calculated.damage, calculated.isCrit, calculated.isDodge, calculated.oldData);
  // `outgoing` is built from `oldData`, so the flag is carried over from `data`.
  // CharacterDamageEventProcessor leaves out the push when it is set.
  outgoing.BlockDamage = data.BlockDamage;
  OnAfterDealDamage(outgoing);
  Announce(outgoing);
  return calculated;
}

float CharacterVitals::PriceTick(const ::Damage& tick) const {
  return takeNoDamage ? 0 : Formulas::CalculatedDamageDOTOutput(tick);
}

void CharacterVitals::AnnounceTick(::Damage tick, float damage) {
  tick.Value = damage;
  tick.CanCirt = false;
  // CharacterDamageEventProcessor looks at this flag before the value, and would show the tick as
  // dodged.
  tick.IsDodge = false;
  Announce(tick);
}

CalculatedDamage CharacterVitals::Damage(::Damage damageInfo) {
  if (IsDead) return {};
  float damage = PriceTick(damageInfo);
  OnCalculateTakeDamage(damage, damageInfo);
  AddHealth(-damage);
  AnnounceTick(damageInfo, damage);
  return {.damage = damage};
}

CalculatedDamage EnemyVitals::Damage(::Damage damageInfo) {
  if (IsDead) return {};
  const float damage = PriceTick(damageInfo);
  AddHealth(-damage);
  OnAfterDealDamage(damageInfo);
  AnnounceTick(damageInfo, damage);
  return {.damage = damage, .orientation = Formulas::GetTargetOrientation(damageInfo.Source, damageInfo.Target)};
}

void CharacterVitals::Die(const ::Damage& finalData) {
  const float revive = Attributes->GetModifiedValue(AttributeType::Revive);
  // Less than a whole charge does not prevent the death. From 1, the modifier below leaves 0, and
  // the next death is final.
  if (!std::isfinite(revive) || revive < 1) return AgentVitals::Die(finalData);
  Attributes->AttachModifier(MakeModifier(AttributeType::Revive, MathOperation::Add, -1, "Dead"));
  Bus::Publish(OnReviveSender{.isReviveSuccess = true, .Source = finalData.Target});
}

int CharacterVitals::WithBoonBonus(int experience) const {
  const auto boon = Abilities ? Abilities->GetAbility<XPIncreaseAbility>(AbilityEnum::XPIncrease) : nullptr;
  return experience + (boon ? Math::ToInt(boon->BonusEXP * static_cast<float>(experience) / Formulas::PERCENT) : 0);
}

Task<> CharacterVitals::AddExperience(int value, bool silent) {
  if (value <= 0 || Attributes->GetLevel() >= MaxLevelAgent - 1) co_return;
  int required = ExperienceToLeave(Attributes->GetLevel());

  // Counted apart from `Experience`, which each level-up clamps to a stat that this curve does not follow.
  int64_t total = int64_t{Experience} + WithBoonBonus(value);
  // One gain can pass several levels: with 100 and then 150 required, a total of 260 gives two and
  // leaves 10. The test for a positive requirement is needed because a zero at the end of the
  // curve would keep the loop running for ever.
  while (required > 0 && total >= required) {
    Attributes->AddLevel(1);
    total -= required;
    required = ExperienceToLeave(Attributes->GetLevel());
  }
  Experience = static_cast<int>(std::min<int64_t>(total, std::numeric_limits<int>::max()));
  if (!silent) OnVitalsChanged();
  OnExperienceChanged();
}
