/*
 * Ties each badge of the mastery and artifact features to the feature it belongs to and to the
 * check that decides whether it shows.
 */
#include "combat/heroes/hero_controller.h"
#include "meta/mastery/mastery_tutorial.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

// Most checks are plain functions. The artifact one needs the live `HeroController`, so it fetches
// it through the badge.
const BadgeRules kBadges{
    {NotiType::Mastery, EFeature::Mastery, FeatureTutorialTrigger::CanUpgradeMastery},
    {NotiType::Artifact, EFeature::Artifact,
     [](const UINoti& badge) { return badge.Service<HeroController>()->ArtifactRuntimes.CanShowNotiArtifact(); }},
    {NotiType::Artifact_Gacha, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha},
    {NotiType::Artifact_Gacha_1, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha},
    {NotiType::Artifact_Gacha_10, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha10},
};

}  // namespace
