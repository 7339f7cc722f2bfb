#include "meta/shop/pass_track_runtimes.h"

#include "config/passes/account_pass_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/milestone_pass_records.h"
#include "platform/core/log.h"

namespace {

constexpr int kFirstLane = 0;
constexpr int kSecondLane = 1;

void OpenSeasonPass(bool plus) {
  PlayerData::Manager().BattlePassRoammingData.Update([plus](BattlePassRoammingData& pass) {
    pass.IsPremium = true;
    if (plus) pass.IsPremiumPlus = true;
  });
}

}  // namespace

BattlePassNormalBundleRuntime::BattlePassNormalBundleRuntime()
    : PassTrackRuntime(IAPProductIds::BattlePassPremium, [] { OpenSeasonPass(false); }) {}

BattlePassPremiumBundleRuntime::BattlePassPremiumBundleRuntime()
    : PassTrackRuntime(IAPProductIds::BattlePassPremiumPlus, [] { OpenSeasonPass(true); }) {}

AccountPassBundleRuntime::AccountPassBundleRuntime(int group, const std::string& productId, int premiumIndex)
    : PassTrackRuntime(productId, [group, premiumIndex] {
        PlayerData::Manager().AccountPassRoamingData.Update(
            [&](AccountPassRoamingData& pass) { pass.GetOrCreateGroup(group).ActivePremium(premiumIndex); });
      }) {}

BasePassBundleRuntime::BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId,
                                             int premiumIndex)
    : BasePassBundleRuntime(pass, group, productId, std::vector{premiumIndex}) {}

BasePassBundleRuntime::BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId,
                                             std::vector<int> premiumIndices)
    : PassTrackRuntime(productId, [=] {
        PlayerData::Manager().AllPassRoamingData.Update([&](AllPassRoamingData& passes) {
          auto& lanes = passes.GetBasePassUserData(pass).GetOrCreateGroup(group);
          for (const int index : premiumIndices) lanes.ActivePremium(index);
        });
        Log::Info("[BasePassBundleRuntime][BuyBundle] buy complete {}", productId);
      }) {}

CampaignPassBundleRuntime::CampaignPassBundleRuntime(int group, const std::string& productId)
    : BasePassBundleRuntime(BasePassType::Campaign, group, productId, std::vector{kFirstLane, kSecondLane}) {}
