/*
 * Ties three badges of the survival event to questions that its mode controller answers, looking
 * the controller up through the badge at each test.
 */
#include "meta/survival/survival_mode_controller.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

auto Survival(bool (SurvivalModeController::*test)() const) {
  return [test](const UINoti& badge) { return (*badge.Service<SurvivalModeController>().*test)(); };
}

// No feature is named because each test checks the unlock itself, through IsOpenToPlayer.
const BadgeRules kBadges{
    {NotiType::Survival, EFeature::None, Survival(&SurvivalModeController::CanShowNotiPlayable)},
    {NotiType::Survival_Highscore, EFeature::None, Survival(&SurvivalModeController::CanShowNotiClaimBestscore)},
    {NotiType::Survival_Ads, EFeature::None, Survival(&SurvivalModeController::CanShowNotiPlayableAds)},
};

}  // namespace
