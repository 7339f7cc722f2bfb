#pragma once

#include <cstdint>
#include <string>

#include "services/analytics/analytics_parameter.h"

/// The analytics events and user properties that grants and payments send, under the names that analytics give them.
class IRewardAnalytics {
 public:
  using Text = const std::string&;

  virtual ~IRewardAnalytics() = default;

  virtual void earn_currency(Text source, Text name, Text category, int64_t value, const AnalyticsParameters& more) = 0;
  virtual void spend_currency(Text source, Text name, Text category, int64_t value,
                              const AnalyticsParameters& more) = 0;
  virtual void equipment(int itemId, int equipmentId, int level, Text action, Text rarity, Text source) = 0;
  virtual void equipment_all(Text type, int itemId, int equipmentId, int level, Text action, Text rarity,
                             Text source) = 0;
  virtual void rune(int itemId, int runeId, Text action, Text rarity, Text source) = 0;
  virtual void character(int id, int level, int star, Text type, Text action, Text source, int shards, int talentId,
                         int talentLevel) = 0;
  /// The user property of that name: "achieve_gem", "stamina".
  virtual void SetProperty(Text name, Text value) = 0;
};
