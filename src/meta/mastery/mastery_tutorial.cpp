/*
 * Decides whether the player can buy a mastery upgrade now and whether the mastery tutorial should
 * run. The first answer feeds the second and also drives the mastery badge.
 */
#include "meta/mastery/mastery_tutorial.h"

#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/mastery_record.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/tutorials/tutorial_rules.h"

bool FeatureTutorialTrigger::CanUpgradeMastery() {
  const auto table = ConfigUtils::GetDatabase<MasteryScriptableObject>();
  const PlayerData& player = PlayerData::Manager();
  const int total = player.MasteryRoamingData->GetTotalPoint();
  // The size check comes first so that `GetCost` is not asked for an entry past the end: with 50
  // costs, a total of 50 stops here.
  return total < std::ssize(table->cost) && total < table->GetTotalPoint(player.AccountRoamingData->Level()) &&
         player.CurrencyRoammingData->GetQuantityCurrency(ItemType::Coin) >= table->GetCost(total) &&
         Utils::IsUnlockFeature(EFeature::Mastery);
}

TUTORIAL(Mastery, EFeature::Mastery) {
  const PlayerData& player = PlayerData::Manager();
  if (player.MasteryRoamingData->IsFirstUpgrade()) return false;
  // Step 0 lasts until the page is first opened, so until then the tutorial runs even without
  // enough coins. Afterwards it waits until an upgrade can be bought.
  return player.FeatureTutorialRoamingData->Get(ETutorialCategory::Mastery).step == 0 ||
         FeatureTutorialTrigger::CanUpgradeMastery();
}
