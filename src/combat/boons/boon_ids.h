/*
 * Lists the boons once, as a macro that applies another macro to each name and id, and turns that
 * list into named constants. Code such as the handler registrations and the pool's filter refers
 * to a boon by its constant, while the held list and the messages carry the plain number. The
 * number in a name is not the id: _1_DamageIncrement has id 54, and id 1 belongs to no entry. Ids
 * have gaps, for instance between 85 and 90, so they cannot be used as a dense index or looped
 * over.
 */
#pragma once

// clang-format off
/// Calls BOON(name, id) for each boon. The number in a name is the one that the boon's classes carry.
#define BOON_IDS(BOON)                         \
  BOON(_1_DamageIncrement, 54)                 \
  BOON(_2_CritChanceIncrease, 12)              \
  BOON(_3_CritDamageIncrease, 23)              \
  BOON(_4_DamageHPIncrease, 26)                \
  BOON(_5_DamageIncreaseSmall, 11)             \
  BOON(_6_CritChanceIncreaseSmall, 27)         \
  BOON(_7_CritDamageIncreaseSmall, 28)         \
  BOON(_8_Heal, 29)                            \
  BOON(_9_HealIncrease, 30)                    \
  BOON(_10_HPIncrease, 33)                     \
  BOON(_11_DodgeIncrease, 32)                  \
  BOON(_12_DefenseIncrease, 51)                \
  BOON(_13_FirstStrike, 34)                    \
  BOON(_14_FirstAid, 35)                       \
  BOON(_15_DamageIncreaseOnLowHealth, 36)      \
  BOON(_16_HitMark, 37)                        \
  BOON(_17_DamageIncreaseOnFullHP, 38)         \
  BOON(_18_DealIncreaseDamageOnHeroHitBoon, 0) \
  BOON(_19_Tempest, 25)                        \
  BOON(_20__FireDash, 44)                      \
  BOON(_21_LightningDash, 46)                  \
  BOON(_22_ColdDash, 47)                       \
  BOON(_23__PoisonDash, 48)                    \
  BOON(_24_Ice_Strike_Boon, 40)                \
  BOON(_25_PoisonStrike, 41)                   \
  BOON(_26_Lightning_Strike, 43)               \
  BOON(_27_Fire_Strike_Boon, 39)               \
  BOON(_28__XP_Increase, 42)                   \
  BOON(_29_FireSpirit, 52)                     \
  BOON(_30_IceSpirit, 55)                      \
  BOON(_31_LightningSpirit, 56)                \
  BOON(_32PoisonSpirit, 57)                    \
  BOON(_33_FireExplode, 58)                    \
  BOON(_34_FinalFlame, 59)                     \
  BOON(_35FireHarvest, 60)                     \
  BOON(_36BurningUp, 61)                       \
  BOON(_37FlammableCoating, 62)                \
  BOON(_38SolarGenesis, 63)                    \
  BOON(_39FireTechnique, 64)                   \
  BOON(_40FrostBite, 65)                       \
  BOON(_41ChillWeaken, 66)                     \
  BOON(_42IntenalWinter, 67)                   \
  BOON(_43DeepFreeze, 68)                      \
  BOON(_44FrozenTouch, 69)                     \
  BOON(_45SnowStorm, 70)                       \
  BOON(_46FrozenArmor, 71)                     \
  BOON(_47PoisonShock, 72)                     \
  BOON(_48PoisonExplosion, 73)                 \
  BOON(_49PoisonLast, 74)                      \
  BOON(_50Overdose, 75)                        \
  BOON(_51HighTolerance, 76)                   \
  BOON(_52AddDosage, 77)                       \
  BOON(_53PoisonReflex, 78)                    \
  BOON(_54Overcharge, 79)                      \
  BOON(_55LightningReflex, 80)                 \
  BOON(_56LightningSpeed, 81)                  \
  BOON(_57ThunderStrike, 82)                   \
  BOON(_58DoubleThunder, 83)                   \
  BOON(_59ElectricGuides, 84)                  \
  BOON(_60ShockingThunder, 85)                 \
  BOON(_61PoisonFireDuo, 90)                   \
  BOON(_62FireLightningDuo, 91)                \
  BOON(_63FireColdDuo, 92)                     \
  BOON(_64PoisonColdDuo, 93)                   \
  BOON(_65PoisonLightningDuo, 94)              \
  BOON(_66ColdLightningDuo, 95)                \
  BOON(_67DoubleDash, 96)                      \
  BOON(_68DemonContract, 97)                   \
  BOON(_69Crafter, 98)                         \
  BOON(_70Hoarder, 99)                         \
  BOON(_71TreasureHunter, 100)                 \
  BOON(_72Runaway, 101)                        \
  BOON(_73HolyShield, 102)
// clang-format on

/// The boons' ids in the entity database.
namespace BoonIds {

// Each entry becomes a whole declaration with its own semicolon, which is why the list needs no
// separators: BOON(_12_DefenseIncrease, 51) turns into a constant _12_DefenseIncrease equal to 51.
// Being inline and constexpr, it can be defined in a header that many files include, and it can be
// used where the language wants a compile-time value.
#define BOON(name, id) inline constexpr int name = id;
// A name entered twice fails to compile here, but an id entered twice does not, and two boons
// would then share one handler and one place in the held list. Id 0 belongs to an entry too, so an
// id of 0 does not by itself mean that there is no boon.
BOON_IDS(BOON)
#undef BOON

}  // namespace BoonIds
