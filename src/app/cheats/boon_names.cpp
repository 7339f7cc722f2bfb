#include "app/cheats/boon_names.h"

#include <utility>

#include "combat/boons/boon_ids.h"

namespace {

#define BOON(name) std::pair(std::string_view(#name), BoonIds::name)
constexpr std::pair<std::string_view, int> kBoons[] = {
    BOON(_1_DamageIncrement),
    BOON(_2_CritChanceIncrease),
    BOON(_3_CritDamageIncrease),
    BOON(_4_DamageHPIncrease),
    BOON(_5_DamageIncreaseSmall),
    BOON(_6_CritChanceIncreaseSmall),
    BOON(_7_CritDamageIncreaseSmall),
    BOON(_8_Heal),
    BOON(_9_HealIncrease),
    BOON(_10_HPIncrease),
    BOON(_11_DodgeIncrease),
    BOON(_12_DefenseIncrease),
    BOON(_13_FirstStrike),
    BOON(_14_FirstAid),
    BOON(_15_DamageIncreaseOnLowHealth),
    BOON(_16_HitMark),
    BOON(_17_DamageIncreaseOnFullHP),
    BOON(_18_DealIncreaseDamageOnHeroHitBoon),
    BOON(_19_Tempest),
    BOON(_20__FireDash),
    BOON(_21_LightningDash),
    BOON(_22_ColdDash),
    BOON(_23__PoisonDash),
    BOON(_24_Ice_Strike_Boon),
    BOON(_25_PoisonStrike),
    BOON(_26_Lightning_Strike),
    BOON(_27_Fire_Strike_Boon),
    BOON(_28__XP_Increase),
    BOON(_29_FireSpirit),
    BOON(_30_IceSpirit),
    BOON(_31_LightningSpirit),
    BOON(_32PoisonSpirit),
    BOON(_33_FireExplode),
    BOON(_34_FinalFlame),
    BOON(_35FireHarvest),
    BOON(_36BurningUp),
    BOON(_37FlammableCoating),
    BOON(_38SolarGenesis),
    BOON(_39FireTechnique),
    BOON(_40FrostBite),
    BOON(_41ChillWeaken),
    BOON(_42IntenalWinter),
    BOON(_43DeepFreeze),
    BOON(_44FrozenTouch),
    BOON(_45SnowStorm),
    BOON(_46FrozenArmor),
    BOON(_47PoisonShock),
    BOON(_48PoisonExplosion),
    BOON(_49PoisonLast),
    BOON(_50Overdose),
    BOON(_51HighTolerance),
    BOON(_52AddDosage),
    BOON(_53PoisonReflex),
    BOON(_54Overcharge),
    BOON(_55LightningReflex),
    BOON(_56LightningSpeed),
    BOON(_57ThunderStrike),
    BOON(_58DoubleThunder),
    BOON(_59ElectricGuides),
    BOON(_60ShockingThunder),
    BOON(_61PoisonFireDuo),
    BOON(_62FireLightningDuo),
    BOON(_63FireColdDuo),
    BOON(_64PoisonColdDuo),
    BOON(_65PoisonLightningDuo),
    BOON(_66ColdLightningDuo),
    BOON(_67DoubleDash),
    BOON(_68DemonContract),
    BOON(_69Crafter),
    BOON(_70Hoarder),
    BOON(_71TreasureHunter),
    BOON(_72Runaway),
    BOON(_73HolyShield),
};
#undef BOON

}  // namespace

std::vector<std::string> GetBoonIds() {
  std::vector<std::string> names;
  for (const auto& [name, id] : kBoons) names.emplace_back(name);
  return names;
}

int ConvertBoonIds(std::string_view id) {
  for (const auto& [name, value] : kBoons) {
    if (name == id) return value;
  }
  return 0;
}
