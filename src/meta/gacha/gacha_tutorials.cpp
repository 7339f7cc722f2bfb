/*
 * Decides when the gacha tutorials may start, and prepares the step at the silver chest. The two
 * summon tutorials need a connection and a key for their chest, while the hero upgrade waits until
 * the hero summon's tutorial is done.
 */
#include "meta/gacha/gacha_tutorials.h"

#include "config/enums/gacha_types.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/rewards/rewards.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tutorials/tutorial_rules.h"

namespace {

// The value of the summon's enum doubles as the id of its key.
bool HasKey(GachaBoxType summon) {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::GachaKey, static_cast<int>(summon)) >
         0;
}

}  // namespace

TUTORIAL(Equipment_Gacha, EFeature::Shop) {
  return PopupUtility::ConnectInternet(false) && HasKey(GachaBoxType::EquipmentSilver);
}

TUTORIAL(Hero_Gacha, EFeature::Shop) {
  return PopupUtility::ConnectInternet(false) && HasKey(GachaBoxType::HeroNormal);
}

TUTORIAL(Hero_Upgrade, EFeature::None) { return FeatureTutorialExtension::IsDone(ETutorialCategory::Hero_Gacha); }

Task<> FeatureTutorialGachaEquipment_2::InitView() {
  FeatureTutorialRoamingData& tutorials = *PlayerData::Manager().FeatureTutorialRoamingData;
  // Trigger is called whether or not a key is missing, so a player who has one now is not given
  // another on a later visit.
  if (!tutorials.IsFirstTrigger(Category())) {
    tutorials.Trigger(Category());
    // The key is granted before the base class sets up the view, and without a popup that would
    // cover the step.
    if (!HasKey(GachaBoxType::EquipmentSilver)) {
      Utils::AddRewards(MakeItem(ItemType::GachaKey, 1, static_cast<int>(GachaBoxType::EquipmentSilver)),
                        ZQAnalyticsServiceSource::GetTutorialSource(Category(), Request().step), {.showPopup = false});
    }
  }
  return FeatureTutorialStepRuntime::InitView();
}
