#pragma once

#include <string>

#include "services/analytics/analytics_parameter.h"

class BaseItem;

// These also add to the lifetime totals of the analytics record, in memory only.
namespace Utils {

void TrackingEarnedReward(const BaseItem& item, const std::string& source,
                          const AnalyticsParameters& optionSourceTracking = {});
void TrackingSpentReward(const BaseItem& item, const std::string& source,
                         const AnalyticsParameters& optionSourceTracking = {});
void TrackingHeroUnlocked(int heroId);

}  // namespace Utils
