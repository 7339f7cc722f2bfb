#pragma once

#include "config/enums/elemental_tag.h"
#include "platform/data/enum.h"

/// A boon's kind, which decides when it is first offered and how many like it a hero may hold.
ENUM(BoonTypeTag, Early, Normal, Dash, Strike, Spirit, Upgrade, Super, Duo, Ultility)

/// A boon's place in its element's family.
ENUM(BoonTierTag, Normal, FireBase, LightningBase, ColdBase, PoisonBase, FireUpgrade, FireSuper, ColdUpgrade, ColdSuper,
     PoisonUpgrade, PoisonSuper, LightningUpgrade, LightningSuper, Duo, Ultility)

/// How a new player's first runs are steered towards an element and its rarest boons.
namespace BoonOnboardingConfig {

inline constexpr float SUPER_DUO_RATE = 2000;
inline constexpr float ELEMENTAL_RATE_INCREASE = 500;
inline constexpr int OB_quatity_elemental_tag_requip1_super = 4;
inline constexpr int OB_quatity_elemental_tag_requip1_duo = 2;
inline constexpr int OB_quatity_elemental_tag_requip2_duo = 2;

}  // namespace BoonOnboardingConfig
