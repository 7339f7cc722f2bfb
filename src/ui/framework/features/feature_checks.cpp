/*
 * Tells whether a feature is open, and what is missing if not. Both answers start at
 * RequirementOf, which looks the feature up in the unlock table and gives null for EFeature::None
 * and anything below it. The table says whether the feature can be open at all, and the player's
 * unlock record says whether it is.
 */
#include "ui/framework/features/feature_checks.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "ui/framework/popup_utility.h"

namespace Utils {
namespace {

bool IsFeature(EFeature feature) { return feature > EFeature::None; }

const FeatureRequirementUnlock* RequirementOf(EFeature feature) {
  if (!IsFeature(feature)) return nullptr;
  return ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(feature);
}

}  // namespace

bool IsUnlockFeature(EFeature feature, bool showNoti) {
  const FeatureRequirementUnlock* requirement = RequirementOf(feature);
  // A feature without a requirement, or with is_active off, stays closed even if the player's
  // record has it unlocked.
  const bool isOpen = requirement && requirement->is_active &&
                      PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(feature);
  if (!isOpen && showNoti && IsFeature(feature))
    PopupUtility::ShowToastMessage(LocalizeUnlockFeature(feature)).Forget();
  return isOpen;
}

std::string LocalizeUnlockFeature(EFeature feature) {
  const FeatureRequirementUnlock* requirement = RequirementOf(feature);
  return requirement ? requirement->Localized() : LocalizeUtils::CommingSoon();
}

void TickDoneTut(ETutorialCategory tut) { PlayerData::Manager().FeatureTutorialRoamingData->TickDone(tut, 0); }

}  // namespace Utils
