/*
 * Keeps the list of open features without duplicates, as `UnlockFeature` looks a feature up before
 * it adds it. Nothing here saves; `FixData` reports a change so that its caller can act on it.
 */
#include "domain/records/feature_unlock_record.h"

#include <algorithm>
#include <functional>

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"

REGISTER_TYPE(FeatureUnlockRoamingData)

void FeatureUnlockRoamingData::UnlockFeature(EFeature feature) {
  if (!FeatureIsUnlocked(feature)) Features.push_back(feature);
}

bool FeatureUnlockRoamingData::FeatureIsUnlocked(EFeature feature) const {
  return std::ranges::count(Features, feature) > 0;
}

bool FeatureUnlockRoamingData::FixData(const std::function<bool(EFeature)>& check) {
  const size_t before = Features.size();
  // By index, since the check may ask this record about other features.
  for (auto index = std::ssize(Features); index-- > 0;) {
    // Going from the back, an erase moves just the entries already checked. A check that asks
    // about a feature erased earlier in this loop finds it locked.
    if (!check(Features[index])) Features.erase(Features.begin() + index);
  }
  return Features.size() != before;
}

void FeatureUnlockRoamingData::UnlockAllFeatures() {
  for (const FeatureUnlockGroup& group : ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->FeatureUnlocks) {
    for (const FeatureRequirementUnlock& requirement : group.Features) {
      if (requirement.is_active) UnlockFeature(requirement.feature);
    }
  }
}
