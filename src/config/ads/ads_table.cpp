/*
 * Checks that each place in `AdsType` has a row whose limit and window are both above zero.
 */
#include "config/ads/ads_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(AdsScriptableObject)

void AdsScriptableObject::CheckRules(TableRules& rules) const {
  for (const AdsType type : EnumValues<AdsType>()) {
    const AdsConfigItem* place = GetAds(type);
    rules.Require(place && place->limit > 0 && place->timeLimit > 0, "{} needs a row with a limit and a window", type);
  }
}
