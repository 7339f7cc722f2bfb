/*
 * Registers the boon classes of the highest tier with REGISTER_TYPE, one line for each class that
 * the header defines.
 */
#include "combat/boons/duo_and_utility_boons.h"

REGISTER_TYPE(PoisonFireDuo61)
REGISTER_TYPE(FireLightningDuo62)
REGISTER_TYPE(FireColdDuo63)
REGISTER_TYPE(PoisonColdDuo64)
REGISTER_TYPE(PoisonLightningDuo65)
REGISTER_TYPE(ColdLightningDuo66)
REGISTER_TYPE(DoubleDash67)
REGISTER_TYPE(DemonContract68)
REGISTER_TYPE(Crafter69)
REGISTER_TYPE(TreasureHunter71)
REGISTER_TYPE(Runaway72)
REGISTER_TYPE(HolyShield73)
