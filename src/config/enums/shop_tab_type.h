#pragma once

#include "platform/data/enum.h"

/// The shop's tabs, in their order.
ENUM(ShopTabType, BestDeal, Offers, EquipmentBox, HeroBox, Alchemist, RuneOffers, Raw)
