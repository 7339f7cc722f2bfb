/*
 * Ties the products that open premium lanes to the records of their passes. A constructor hands
 * PassTrackRuntime two functions, one that reads the lane's flag and one that sets it through the
 * record's Update. The base class builds CanBuy and BuyBundle on them. No flag is copied into a
 * runtime, so a lane opened elsewhere, or a pass that starts anew, shows at the next question.
 */
#include "meta/shop/pass_track_runtimes.h"

#include <algorithm>

#include "config/passes/account_pass_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/player/player_data.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/time/time_manager.h"
#include "meta/passes/season_pass.h"
#include "platform/core/log.h"

namespace {

constexpr int kFirstLane = 0;
constexpr int kSecondLane = 1;

auto& SeasonPass() { return PlayerData::Manager().BattlePassRoammingData; }

void OpenSeasonPass(bool plus) {
  SeasonPass().Update([plus](BattlePassRoammingData& pass) { pass.Buy(plus); });
}

auto& AccountPass() { return PlayerData::Manager().AccountPassRoamingData; }
auto& OtherPasses() { return PlayerData::Manager().AllPassRoamingData; }

}  // namespace

// The functions capture plus by value, as they outlive the constructor's parameter. The two
// products look at separate flags, so this class does not make one count as the other.
SeasonPassBundleRuntime::SeasonPassBundleRuntime(bool plus)
    : PassTrackRuntime(
          plus ? IAPProductIds::BattlePassPremiumPlus : IAPProductIds::BattlePassPremium,
          [=] { return plus ? SeasonPass()->IsPremiumPlus : SeasonPass()->IsPremium; }, [=] { OpenSeasonPass(plus); }),
      plus(plus) {}

int64_t SeasonPassBundleRuntime::PeriodEnd() const { return SeasonPass()->timeEnd; }

ItemList SeasonPassBundleRuntime::TakeLate(int64_t periodEnd) {
  return BattlePassController::TakeLate(plus, periodEnd);
}

// Names the bigger product that already holds this one. Only the normal pass overrides it.
std::string BattlePassNormalBundleRuntime::IncludedIn() const { return IAPProductIds::BattlePassPremiumPlus; }

// The group is created on first use, even by a mere question whether the lane can be bought. The
// index is checked by at(), which throws when it is out of range.
AccountPassBundleRuntime::AccountPassBundleRuntime(int group, const std::string& productId, int premiumIndex)
    : PassTrackRuntime(
          productId, [=] { return AccountPass()->GetOrCreateGroup(group).IsActivePremiums.at(premiumIndex); },
          [=] {
            AccountPass().Update(
                [&](AccountPassRoamingData& pass) { pass.GetOrCreateGroup(group).ActivePremium(premiumIndex); });
          }) {}

// A single lane is handled as a list of one, so both kinds share the code below.
BasePassBundleRuntime::BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId,
                                             int premiumIndex)
    : BasePassBundleRuntime(pass, group, productId, std::vector{premiumIndex}) {}

BasePassBundleRuntime::BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId,
                                             std::vector<int> premiumIndices)
    : PassTrackRuntime(
          productId,
          [=] {
            const auto& lanes = OtherPasses()->GetBasePassUserData(pass).GetOrCreateGroup(group).IsActivePremiums;
            // Counts as bought only when every listed lane is open. With lane 0 open and lane 1
            // closed, the product can still be bought.
            return std::ranges::all_of(premiumIndices, [&](int index) { return lanes.at(index); });
          },
          [=] {
            // All lanes are opened within one Update, so they reach the record together. A lane
            // that is already open is activated again.
            OtherPasses().Update([&](AllPassRoamingData& passes) {
              auto& lanes = passes.GetBasePassUserData(pass).GetOrCreateGroup(group);
              for (const int index : premiumIndices) lanes.ActivePremium(index);
            });
            Log::Info("[BasePassBundleRuntime][BuyBundle] buy complete {}", productId);
          }) {}

// Lists both lanes, so one purchase opens the two and the product stays for sale until both are
// open.
CampaignPassBundleRuntime::CampaignPassBundleRuntime(int group, const std::string& productId)
    : BasePassBundleRuntime(BasePassType::Campaign, group, productId, std::vector{kFirstLane, kSecondLane}) {}
