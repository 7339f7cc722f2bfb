/*
 * Registers the elemental boon types and holds the activations that do more than grant a record.
 * Orbs can arrive in two orders: a spirit picked after AddDosage52 reads the raised count in
 * SummonOrbs, while a dosage picked after a spirit asks the orb controller for the additional
 * ones. FrozenArmor46 attaches a passive that goes on working after the pick.
 */
#include "combat/boons/elemental_boons.h"

#include <algorithm>

#include "combat/actors/hero.h"
#include "combat/boons/frozen_armor_runtime.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/passives/passive_source_handler.h"

REGISTER_TYPE(FireSpirit29)
REGISTER_TYPE(IceSpirit30)
REGISTER_TYPE(LightningSpirit31)
REGISTER_TYPE(PoisonSpirit32)
REGISTER_TYPE(FireExplode33)
REGISTER_TYPE(FinalFlame34)
REGISTER_TYPE(FireHarvest35)
REGISTER_TYPE(BurningUp36)
REGISTER_TYPE(FlammableCoating37)
REGISTER_TYPE(SolarGenesis38)
REGISTER_TYPE(FireTechnique39)
REGISTER_TYPE(FrostBite40)
REGISTER_TYPE(ChillWeaken41)
REGISTER_TYPE(InternalWinter42)
REGISTER_TYPE(DeepFreeze43)
REGISTER_TYPE(FrozenTouch44)
REGISTER_TYPE(SnowStorm45)
REGISTER_TYPE(FrozenArmor46)
REGISTER_TYPE(PoisonShock47)
REGISTER_TYPE(PoisonExplosion48)
REGISTER_TYPE(PoisonLast49)
REGISTER_TYPE(Overdose50)
REGISTER_TYPE(HighTolerance51)
REGISTER_TYPE(AddDosage52)
REGISTER_TYPE(PoisonReflex53)
REGISTER_TYPE(Overcharge54)
REGISTER_TYPE(LightningReflex55)
REGISTER_TYPE(LightningSpeed56)
REGISTER_TYPE(ThunderStrike57)
REGISTER_TYPE(DoubleThunder58)
REGISTER_TYPE(ElectricGuides59)
REGISTER_TYPE(ShockingThunder60)

namespace {

// Null when the agent is no Hero or has no controller, so both callers test the result.
Ref<OrbController> OrbsOf(const Ref<IAgent>& agent) {
  const Ref<Hero> hero = agent.As<Hero>();
  return hero ? hero->orbController : nullptr;
}

}  // namespace

// The dosage can raise the count but not lower it: baseOrbCount 1 with MaxOrbs 3 gives 3, while 4
// with 3 stays 4.
void SpiritBoon::SummonOrbs(const Ref<IAgent>& hero, OrbType orbType) const {
  const auto dosage = FindAbility<AddDosage52Ability>(hero);
  const int count = dosage ? std::max(baseOrbCount, dosage->MaxOrbs) : baseOrbCount;
  if (const auto orbs = OrbsOf(hero)) orbs->Initialize(orbType, count);
}

void FrozenArmor46::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  // Grant's result is not consulted here, so each activation attaches a runtime of its own.
  const auto armor = std::make_shared<FrozenArmor46AbilityRuntime>(this);
  hero.As<GameActor>()->HandlerPassive().Attach(armor.get()).Forget();
  Grant<FrozenArmor46Ability>(hero, maxHealthIncrease);
}

void AddDosage52::ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const {
  // When Grant returns false, no orbs are spawned either.
  if (!Grant<AddDosage52Ability>(hero, maxOrbs)) return;
  if (const auto orbs = OrbsOf(hero)) orbs->SpawnAdditionalOrbs().Forget();
}
