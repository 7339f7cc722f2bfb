#pragma once

#include <vector>

#include "config/core/table.h"

/// How the revive popup offers an ad.
struct ReviveData {
  float rateShowAds = 0;  // percent
  float timeCanShowAds = 0;
  FIELDS(ReviveData, rateShowAds, timeCanShowAds)
};

/// The price of one revive, in gems or in life items.
struct CostRevive {
  int id = 0;  // the revives that the run has used already
  int gem = 0;
  int life = 0;
  FIELDS(CostRevive, id, gem, life)
};

/// What it takes to bring a fallen hero back.
class ReviveScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  /// Null when the run has used more revives than are priced.
  const CostRevive* GetCostRevive(int index) const { return FindRow(costRevive, &CostRevive::id, index); }

  std::vector<ReviveData> reviveData;  // only the first row counts
  std::vector<CostRevive> costRevive;
  FIELDS(ReviveScriptableObject, reviveData, costRevive)
};
