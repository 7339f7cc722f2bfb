#pragma once

#include <optional>
#include <vector>

#include "config/ads/ads_type.h"
#include "config/enums/gacha_types.h"
#include "config/quests/quest_types.h"
#include "config/shop/bundle_condition.h"

struct AnalyticsRoamingData;

/// What sets the sale of one summon's openings apart from that of the others.
struct SummonRule {
  /// Throws for a summon that is not sold.
  static const SummonRule& Of(GachaBoxType summon);

  /// How analytics name an opening, and what was paid for it. An event banner's set takes the place of {0}.
  struct Sources {
    const char* gem;
    const char* key;
    const char* keys;   // several openings
    const char* topUp;  // several, begun with the button that shows gems
    const char* ad = nullptr;
  };

  GachaBoxType summon;
  Sources sources;
  std::vector<QuestType> quests;  // each counts every opening
  bool countsKeys = true;         // for the quest of spending keys
  bool countsBoughtKeys = false;  // even those that were bought for the opening
  int AnalyticsRoamingData::* opened = nullptr;
  std::optional<TriggerBundleType> offers;  // that look again at whether they apply; all of them unless set
  int many = 10;                            // openings of the larger button
  int Pity2 = 50;                           // for the banners, beside the one of every tenth opening
  std::optional<AdsType> ad;
};
