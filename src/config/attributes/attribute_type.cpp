/*
 * Decides from fixed rules whether a stat, or a bonus to it, carries a percent sign. The test with
 * an operation falls back on the list of stats, so a change to that list alters both answers.
 * `Attribute::IsPercent` keeps a much shorter list of its own and does not consult this one.
 */
#include "config/attributes/attribute_type.h"

bool AttributeExtensions::IsAttributePercent(AttributeType type) {
  using enum AttributeType;
  switch (type) {
    case CriticalChance:
    case CriticalDamage:
    case DodgeChance:
    case TrueDamagePercentage:
    case FireDamagePercentage:
    case PoisonDamagePercentage:
    case LightningDamagePercentage:
    case ColdDamagePercentage:
    case Healing:
    case DefensePercent:
    case DefenseAgainstMeleePercent:
    case DefenseAgainstRangedPercent:
    case DefenseAgainstBossPercent:
    case DefenseAgainstFlyPercent:
    case DefenseAgainstGroundPercent:
    case DamageAgainstMeleePercent:
    case DamageAgainstRangedPercent:
    case DamageAgainstBossPercent:
    case DamageAgainstFlyPercent:
    case DamageAgainstGroundPercent:
    case ExpBonus:
    case CoinBonus:
    case ElementalBonus:
    case ExpAccountBonus:
    case ChestHeal:
    case DamageBoonAffixPercent:
    case MeleeDamageBonusPercent:
    case DamageSkillIncreasePercent:
    case BonusBoonDuoSuper:
    case BonusHealRegen:
    case FreezeAffectPercent:
    case SpiritDamageBonus:
    case RageIncreasePercent:
    case TrapBonusDamagePercent:
    case ExpBonusInGamePercent:
    case AttackPercentAdd:
      return true;
    // A new enum member lands here and shows as a plain number until it is listed above.
    default:
      return false;
  }
}

bool AttributeExtensions::IsAttributePercent(AttributeType type, MathOperation operation) {
  // Either reason is enough: `AddPercent` on `Attack` is a percentage, and so is a plain `Add` on
  // `CriticalChance`.
  return operation == MathOperation::AddPercent || IsAttributePercent(type);
}
