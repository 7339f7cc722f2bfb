#pragma once

#include <functional>
#include <vector>

#include "config/enums/feature.h"
#include "platform/data/fields.h"

/// The features that are open to the player.
struct FeatureUnlockRoamingData {
  void UnlockFeature(EFeature feature);
  bool FeatureIsUnlocked(EFeature feature) const;
  /// Locks again the features that fail the check, and tells whether there were any.
  bool FixData(const std::function<bool(EFeature)>& check);
  /// Except those that are "coming soon".
  void UnlockAllFeatures();

  std::vector<EFeature> Features;  // in the order in which they opened
  bool introducedSkipAds = false;
  FIELDS(FeatureUnlockRoamingData, Features, introducedSkipAds)
};
