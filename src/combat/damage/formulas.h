#pragma once

#include "combat/vitals/damage.h"

/// Turns a hit into the number that reaches a character's health. Products are grouped as they are on purpose: in
/// single precision another order can round up to another whole number.
namespace Formulas {

inline constexpr float PERCENT = 100;
/// The team numbers of the vitals, which are not those of the TeamManager.
inline constexpr int ALLY_TEAM_ID = 888;
inline constexpr int OPPONENT_TEAM_ID = 887;  // the other hero in the arena
inline constexpr int ENEMY_TEAM_ID = 0;

/// Prices a direct hit. Unless it is dodged, the source's strike boons also bring their statuses.
CalculatedDamage CalculatedDamageOutput(Damage damageInfo, const Ref<IAgent>& source, const Ref<IAgent>& target,
                                        bool canCirt);
/// Prices a tick of damage over time, which knows no dodge, no critical hit and no defence.
float CalculatedDamageDOTOutput(Damage damageInfo);

/// Applies the first-strike and elemental-strike boons to a weapon hit. Of several elements the last wins.
void AttachStrikeAbility(Damage& damageInfo, float& damageBoon, DamageType& damageType);
/// Lets the target's passives change the result.
void AttachDamageTakenModifier(Damage& damageInfo, float& result);
/// `Back` when the target is a character that looks away from the source.
AttackOrientation GetTargetOrientation(const Ref<IAgent>& source, const Ref<IAgent>& target);

}  // namespace Formulas
