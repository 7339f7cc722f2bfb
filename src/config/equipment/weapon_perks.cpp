/*
 * Connects each weapon perk's shared definition to the values used in battle. A definition's
 * numbers are copied into a new record on every call, so changing one weapon's record leaves the
 * definition and other weapons alone. Perks with numbers in their description also fill them into
 * the localized text.
 */
#include "config/equipment/weapon_perks.h"

#include "platform/text/format.h"

REGISTER_TYPE(PerkBoon)
REGISTER_TYPE(PerkCannon)
REGISTER_TYPE(PerkDualDagger)
REGISTER_TYPE(PerkHeavy)
REGISTER_TYPE(PerkKatana)
REGISTER_TYPE(PerkKnuckle)
REGISTER_TYPE(PerkShuriken)
REGISTER_TYPE(PerkSpear)
REGISTER_TYPE(PerkSword)

std::shared_ptr<IPerkRuntime> PerkBoon::CreatePerkRuntime() const { return std::make_shared<PerkBoonRuntime>(boonId); }

std::shared_ptr<IPerkRuntime> PerkCannon::CreatePerkRuntime() const {
  // The arguments go by position and are all floats, so a swapped pair would still compile and
  // shift the perfect window from B to C.
  return std::make_shared<PerkCannonRuntime>(attackFrameA, attackFrameB, attackFrameC, attackFrameD);
}

std::string PerkDualDagger::GetLocalize() const {
  // The order fixes the placeholders that the translated texts use: {0} is the attack bonus and
  // {3} the stack limit.
  return Format(localized.Text(), bonusAttack, bonusMoveSpeed, duration, maxStack);
}

std::shared_ptr<IPerkRuntime> PerkDualDagger::CreatePerkRuntime() const {
  return std::make_shared<PerkDualDaggerRuntime>(bonusAttack, bonusMoveSpeed, duration, maxStack);
}

std::string PerkHeavy::GetLocalize() const { return Format(localized.Text(), bonusAttack); }

std::shared_ptr<IPerkRuntime> PerkHeavy::CreatePerkRuntime() const {
  return std::make_shared<PerkHeavyRuntime>(bonusAttack);
}

std::string PerkKatana::GetLocalize() const { return Format(localized.Text(), cirtChanceBonus); }

std::shared_ptr<IPerkRuntime> PerkKatana::CreatePerkRuntime() const {
  return std::make_shared<PerkKatanaRuntime>(cirtChanceBonus);
}

std::shared_ptr<IPerkRuntime> PerkKnuckle::CreatePerkRuntime() const {
  return std::make_shared<PerkKnuckleRuntime>(xBox, yBox);
}

std::shared_ptr<IPerkRuntime> PerkShuriken::CreatePerkRuntime() const {
  // The record names the second value `bleedIntervalTime`.
  return std::make_shared<PerkThrowingRuntime>(bleedPercentage, timeBleedPerSecond, bleedDuration, totalShurikenHit);
}

std::shared_ptr<IPerkRuntime> PerkSpear::CreatePerkRuntime() const {
  return std::make_shared<PerkSpearRuntime>(spearTipBonusDamage);
}

std::shared_ptr<IPerkRuntime> PerkSword::CreatePerkRuntime() const {
  // Here `maxStack` is a float, unlike the daggers' int.
  return std::make_shared<PerkSwordRuntime>(damage, moveSpeed, maxStack);
}
