#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "config/mastery/mastery_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/mastery_record.h"
#include "domain/rewards/currency_operations.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

namespace {

bool CanBuyMastery() {
  const auto table = ConfigUtils::GetDatabase<MasteryScriptableObject>();
  const int bought = PlayerData::Manager().MasteryRoamingData->GetTotalPoint();
  return bought < std::ssize(table->cost) &&
         bought < table->GetTotalPoint(PlayerData::Manager().AccountRoamingData->level) &&
         PlayerDataCurrencyExtension::CanSpentCurrency(*MakeItem(ItemType::Coin, table->cost[bought]));
}

const BadgeRules kBadges{
    {NotiType::Mastery, EFeature::Mastery, CanBuyMastery},
    {NotiType::Artifact, EFeature::Artifact,
     [](const UINoti& badge) { return badge.Service<HeroController>()->ArtifactRuntimes.CanShowNotiArtifact(); }},
    {NotiType::Artifact_Gacha, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha},
    {NotiType::Artifact_Gacha_1, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha},
    {NotiType::Artifact_Gacha_10, EFeature::Artifact, GameArtifactHandler::CanShowNotiArtifactGacha10},
};

}  // namespace
