/*
 * Runs trails of rewards whose steps are taken strictly in order. The saved BundleIdUnlock is the
 * number of the next step, and Claim moves it on by one, whichever way the step was paid for. A
 * free step grants its rewards and counts at once, while a bought one goes through the purchase
 * and is counted when ContinuousBundleRuntime::BuyBundle is called. The trail's controller
 * triggers it, and CheckAndResetReward brings it back to step 0 in a new season.
 */
#include "meta/shop/continuous_bundle.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/shop/continuous_bundle_table.h"
#include "domain/player/player_data.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_conditions.h"
#include "platform/text/format.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"

namespace {

constexpr const char* kLevelSource = "continuous_bundle_{0}_{1}";

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

ContinuousBundleUserData& ProgressOf(int id) {
  return PlayerData::Manager().ContinuousBundleRoammingData->GetContinuousBundle(id);
}

}  // namespace

void ContinuousBundleLevelController::SetData(ContinuousBundleController& controller, int id, int level) {
  bundle = controller;
  Id = id;
  Level = level;
  config = &ConfigUtils::GetDatabase<ContinuousBundleScriptableObject>()->GetConfig(id).GetOrCreateLevelConfig(level);
  // Trail 3, level 2 gives "continuous_bundle_3_2".
  source = Format(kLevelSource, id, level);
}

ContinuousBundleUserData& ContinuousBundleLevelController::UserData() const { return ProgressOf(Id); }

ItemList ContinuousBundleLevelController::Rewards() const { return Utils::ConvertBaseItem(config->rewards); }

int64_t ContinuousBundleLevelController::SeasonEnd() const { return bundle ? Now() + bundle->GetTimeRemain() : 0; }

bool ContinuousBundleLevelController::CanClaim() const {
  const int next = UserData().BundleIdUnlock;
  // With step 2 next, step 3 shows the toast, while step 1, already taken, is refused silently.
  // ContinuousBundleRuntime::IsNext compares without any toast.
  if (next < Level) PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeShop("claim_prev_level")).Forget();
  return next == Level;
}

void ContinuousBundleLevelController::Claim() {
  // Counted and saved before OnRefresh, so that listeners already see the next step.
  ++UserData().BundleIdUnlock;
  PlayerData::Manager().ContinuousBundleRoammingData.Save();
  if (bundle) bundle->OnRefresh();
}

void ContinuousBundleLevelController::ClaimFree() {
  if (!CanClaim()) return;
  Utils::AddRewards(Rewards(), source);
  Claim();
}

void ContinuousBundleLevelController::ClaimAds() {
  // Only counts the step; unlike ClaimFree, it adds no rewards.
  if (CanClaim()) Claim();
}

void ContinuousBundleLevelController::ClaimIAP() {
  // Only starts the purchase. The step stays the next one until BuyBundle counts it.
  if (CanClaim()) Utils::PurchaseWithId(config->productId);
}

void ContinuousBundleController::SetData(int id) {
  Id = id;
  const auto table = ConfigUtils::GetDatabase<ContinuousBundleScriptableObject>();
  config = &table->GetConfig(id);
  configTrigger = table->GetTriggerConfig(id);
  for (const int condition : configTrigger->triggerCondition) {
    // Needs Inject to have run, as the resolver is used here. Conditions are appended, so a second
    // SetData would keep the old ones too.
    conditions.push_back(BundleExtensions::CreateConditionBundle(*table->GetCondition(condition), *resolver));
  }
  CheckCondition();
}

ContinuousBundleUserData& ContinuousBundleController::UserData() const { return ProgressOf(Id); }

SeasonWindow ContinuousBundleController::Window() const { return {*configTrigger, UserData().timeTrigger, Now()}; }

void ContinuousBundleController::CheckCondition() {
  ContinuousBundleUserData& progress = UserData();
  Periods::PullBack(fmt::format("trail {}", Id), progress.timeTrigger, Now());
  // A trigger time below 1 means not triggered yet; once set, the conditions are not asked again.
  // All must hold, and a trail without conditions triggers at once.
  if (progress.timeTrigger < 1 && std::ranges::all_of(conditions, [](auto& each) { return each->Validate(); })) {
    Periods::Start(fmt::format("trail {}", Id));
    progress.timeTrigger = Now();
  }
}

bool ContinuousBundleController::CanShowBundle() const {
  const ContinuousBundleUserData& progress = UserData();
  return progress.timeTrigger >= 1 && !progress.isExit && Window().IsOpen();
}

void ContinuousBundleController::CheckAndResetReward() {
  ContinuousBundleUserData& progress = UserData();
  const int season = GetCurrentSeason();
  if (progress.SeasonId == season) return;
  const std::string key = fmt::format("continuous_bundle_{}", Id);
  // Enter is handed the old season and step before they are overwritten. If it returns false, a
  // trail at step 4 goes back to 0; otherwise the step stays. Either way the season is noted, so
  // this runs once per change.
  if (!Periods::Enter(key, progress.SeasonId, season, progress.BundleIdUnlock)) progress.BundleIdUnlock = 0;
  progress.SeasonId = season;
}

std::shared_ptr<ContinuousBundleLevelController> ContinuousBundleController::GetLevelController(int level) {
  // A reference into the map, so the assignment below stores the new controller there. Later calls
  // for this level get the same one.
  std::shared_ptr<ContinuousBundleLevelController>& found = levels[level];
  if (!found) {
    found = std::make_shared<ContinuousBundleLevelController>();
    found->SetData(*this, Id, level);
  }
  return found;
}

bool ContinuousBundleController::CanShowNoti() {
  const ContinuousBundleLevelConfig& next = GetLevelController(UserData().BundleIdUnlock)->Config();
  // A step without rewards does not ask for attention, even if it is free.
  return (next.rewardType == RewardType::Free || next.rewardType == RewardType::Ads) && !next.rewards.empty();
}

ContinuousBundleRuntime::ContinuousBundleRuntime(std::shared_ptr<ContinuousBundleLevelController> level)
    : level(std::move(level)), productId(this->level->Config().productId) {}

bool ContinuousBundleRuntime::IsNext() const { return level->UserData().BundleIdUnlock == level->Level; }

void ContinuousBundleRuntime::BuyBundle() {
  // Claim does not check the turn itself, so without this test a repeated purchase would skip a
  // step.
  if (IsNext()) level->Claim();
}
