/*
 * Builds the menu's features by name from the type registry, in the fixed order of one list, and
 * injects each as it is made. A registered feature that the list leaves out is logged as an error
 * and is not created.
 */
#include "meta/game_data/feature_order.h"

#include <algorithm>
#include <string_view>

#include "platform/core/log.h"
#include "platform/data/type_registry.h"

namespace {

// Offers come before what sells them, and the events before the quests that count their days.
constexpr std::string_view kOrder[] = {
    "GamePassFeature", "OffersFeature",           "SummonBannersFeature", "LiveEventsFeature",  "EventDiceFeature",
    "GoldMineFeature", "EventGoldMineX2Feature",  "EventLotteryFeature",  "EventSummerFeature", "EventStarFeature",
    "TowerFeature",    "SevenDayFeature",         "BattlePassFeature",    "BossRaidFeature",    "SurvivalFeature",
    "ArenaFeature",    "BattlePassNormalFeature", "IdleChestFeature",     "ClaimsFeature",
};

}  // namespace

MenuFeatures MakeMenuFeatures(Scope& scope) {
  for (const TypeInfo* info : TypeRegistry::All()) {
    // The registry holds other types too, so the base itself and whatever does not derive from it
    // are passed over.
    if (*info->type == typeid(MenuFeature) || !TypeRegistry::Derives(*info->type, typeid(MenuFeature))) continue;
    if (std::ranges::count(kOrder, info->name) == 0) Log::Error("{} has no place in the features' order", info->name);
  }
  MenuFeatures features;
  for (const std::string_view name : kOrder) {
    features.push_back(std::static_pointer_cast<MenuFeature>(TypeRegistry::Create(name, typeid(MenuFeature))));
    // Injected before the next one is created, so a feature can already find what the earlier ones
    // have provided.
    features.back()->Inject(scope);
  }
  return features;
}
