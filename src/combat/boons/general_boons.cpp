/*
 * Registers the boons of no element and carries out the picks that need more than a plain record.
 * Two boons raise maximum health through a modifier as well, two can restore health on the pick
 * itself, and the experience boon builds and activates its record without Grant.
 */
#include "combat/boons/general_boons.h"

#include <cmath>

#include "combat/actors/hero.h"
#include "combat/boons/elemental_abilities.h"
#include "config/campaign/room_records.h"
#include "config/setup/game_setup.h"

REGISTER_TYPE(DamageIncrementBoon)
REGISTER_TYPE(DamageIncrementSmallBoon)
REGISTER_TYPE(FirstStrikeBoon)
REGISTER_TYPE(HitMarkBoon)
REGISTER_TYPE(TempestBoon)
REGISTER_TYPE(FireDashBoon)
REGISTER_TYPE(ColdDashBoon)
REGISTER_TYPE(PoisonDashBoon)
REGISTER_TYPE(FireStrikeBoon)
REGISTER_TYPE(IceStrikeBoon)
REGISTER_TYPE(PoisonStrikeBoon)
REGISTER_TYPE(LightningDashBoon)
REGISTER_TYPE(LightningStrikeBoon)
REGISTER_TYPE(DamageHPIncrementBoon)
REGISTER_TYPE(HPIncrementBoon10)
REGISTER_TYPE(DefenseIncreaseBoon)
REGISTER_TYPE(HealBasedMaxHealthBoon)
REGISTER_TYPE(FirstAidBoon)
REGISTER_TYPE(StrongerOnLowHealth)
REGISTER_TYPE(StrongerOnHighHealth)
REGISTER_TYPE(DealIncreaseDamageOnHeroHitBoon)
REGISTER_TYPE(XPIncreaseBoon)

namespace {

// Attaches a new modifier without looking for an earlier one, so a second activation brings a
// second modifier.
void RaiseMaxHealth(const Ref<IAgent>& hero, float percent, const char* source) {
  hero->Attributes()->AttachModifier(
      MakeModifier(AttributeType::HealthMax, MathOperation::AddPercent, percent, source));
}

}  // namespace

void DamageHPIncrementBoon::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  RaiseMaxHealth(hero, bonusHP, "DamageHP");
  Grant<DamageHPIncrementAbility>(hero, bonusDamage, bonusHP);
}

void HPIncrementBoon10::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  RaiseMaxHealth(hero, bonusHP, "Hp Increase");
  Grant<HPIncrement10Ability>(hero, bonusHP);
}

void HealBasedMaxHealthBoon::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  const Ref<AgentAttributes> stats = hero->Attributes();
  float tolerance = 0;
  if (const auto boon = FindAbility<HighToleranceAbility>(hero)) {
    // Missing health counts in whole percent: at 62.5 percent health, 37.5 is cut to 37, and a
    // HealIncrease of 2 gives 0.74.
    tolerance = std::trunc((1 - hero->Vitals()->GetHealthPercent()) * 100) * boon->HealIncrease / 100;
  }
  // The parts are summed, not multiplied together. With a maximum of 200, an amount of 10 and a
  // factor of 1.5, the heal is 200 * 10 * 0.01 * 1.5 = 30.
  const float factor = tolerance + stats->GetModifiedValue(AttributeType::Healing) / 100 + stats->GetHealingFactor();
  hero->Vitals()->Heal(Heal(stats->GetMaxHealth() * amount * 0.01f * factor, stats, stats));
}

void FirstAidBoon::AddToManager(const Ref<IAgent>& hero) const {
  // A repeat keeps the existing record and the amount it was first given.
  if (FindAbility<FirstAidAbility>(hero)) return;
  hero->Abilities()->AddAbility(FirstAidAbility::kSlot, std::make_shared<FirstAidAbility>(healAmount));
}

void FirstAidBoon::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& recipient) const {
  // Without a GameSetup the room cannot be checked, and the heal goes ahead.
  if (GameSetup::IsInstanceValid() && GameSetup::Instance()->roomType == static_cast<int>(RoomType::Angel)) return;
  const Ref<Hero> hero = recipient.As<Hero>();
  // The heal is worked out from the record, so AddToManager has to have run before this; without a
  // record or a Hero nothing is healed.
  const auto firstAid = FindAbility<FirstAidAbility>(recipient);
  if (hero && firstAid) hero->vitals->AddHealth(hero->RegenHealthBoonFirstAid(*firstAid));
}

void XPIncreaseBoon::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  const auto ability = std::make_shared<XPIncreaseAbility>(bonusExp);
  ability->Activate();
  hero->Abilities()->AddAbility(XPIncreaseAbility::kSlot, ability);
}
