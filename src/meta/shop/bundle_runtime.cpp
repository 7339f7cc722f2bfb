/*
 * Leads one shop offer through its life, which is kept in the player's shop record: waiting,
 * triggered, ended and perhaps started again. CheckCondition makes the first two moves and
 * RestartIfDue the last, while SeasonWindow works out from the trigger time whether the offer is
 * open. CanShowBundle runs these steps before it answers, so asking can change the record. Only
 * BuyBundle and TurnOffNotiInShop save here; after other changes that is up to the caller.
 */
#include "meta/shop/bundle_runtime.h"

#include "config/core/config_utils.h"
#include "config/core/game_config_value.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_conditions.h"

namespace {

// In seconds, like Now(): 76 hours.
constexpr int64_t kEnergyOfferPause = 273'600;

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }

BundleCategoryStatistics& LiveOffers(const BundleConfigItem& offer) {
  return PlayerData::Manager().AnalyticsRoamingData->GetBundleCategoryStatistics(offer.bundleGroup);
}

bool IsForShortEnergy(const BundleConfigItem& offer) {
  return offer.availableCondition.ConditionType() == TriggerBundleType::NotEnoughStamina;
}

}  // namespace

BundleRuntime::BundleRuntime(std::string productId)
    : _productId(std::move(productId)),
      config(ConfigUtils::GetDatabase<ShopScriptableObject>()->GetBundle(_productId)) {}

BundleUserData& BundleRuntime::UserData() const {
  return PlayerData::Manager().ShopRoammingData->GetBundleUserData(_productId);
}

bool BundleRuntime::CanShowPopupToastSuccess() const { return !config || config->rewards.empty(); }

ItemList BundleRuntime::Rewards() const { return config ? Utils::ConvertBaseItem(config->rewards) : ItemList(); }

// Built anew at each call, so the season follows the clock without a refresh. It dereferences the
// config, which is why CanBuy tests for one first.
SeasonWindow BundleRuntime::Window() const { return {*config, UserData().timeTrigger, Now()}; }

bool BundleRuntime::Passes(const IBundleCondition& condition) const {
  const BundleUserData& offer = UserData();
  switch (condition.ConditionType()) {
    case TriggerBundleType::Time:
      // Counts from the trigger: triggered at 1000 with a value of 600, it holds from 1600 on.
      return Now() - offer.timeTrigger >= GeneralClassTryGetValue::TryGetInt(condition.ConditionValue1());
    case TriggerBundleType::Bought:
      return offer.isBougth;
    default:
      return BundleExtensions::CreateConditionBundle(condition, *resolver)->Validate();
  }
}

// Makes at most one move per call: an offer that triggers here can end at the next call at the
// earliest. The list of live offers changes with each move, so that it holds what has triggered
// and not ended.
void BundleRuntime::CheckCondition() {
  BundleUserData& offer = UserData();
  Periods::PullBack("offer " + _productId, offer.timeTrigger, Now());
  if (offer.isExit) return;
  if (!offer.IsTrigger()) {
    if (!Passes(config->availableCondition)) return;
    Periods::Start("offer " + _productId);
    offer.timeTrigger = Now();
    LiveOffers(*config).AddProduct(_productId);
  } else if (Passes(config->exitCondition) || (offer.isBougth && config->exitConditionBougth)) {
    LiveOffers(*config).RemoveProduct(_productId);
    // RestartIfDue counts loopAfter from this time.
    offer.timeExit = Now();
    offer.isExit = true;
  }
}

void BundleRuntime::CheckCondition(TriggerBundleType triggerBundleType) {
  // The type only decides whether to look. While the offer waits, a match with its exit type still
  // tests the condition that makes it available.
  if (triggerBundleType == config->availableCondition.ConditionType() ||
      triggerBundleType == config->exitCondition.ConditionType()) {
    CheckCondition();
  }
}

void BundleRuntime::RestartIfDue() {
  BundleUserData& offer = UserData();
  // Ended at 5000 with a loopAfter of 600, it starts again from 5600 on. Its available condition
  // is not asked again.
  if (config->loop != 1 || !offer.isExit || Now() < offer.timeExit + config->loopAfter) return;
  offer.Reset(Now());
  LiveOffers(*config).AddProduct(_productId);
}

bool BundleRuntime::IsBoughtNow() const {
  const BundleUserData& offer = UserData();
  // Without exitConditionBougth, a purchase in season 2 blocks season 2 only, and season 3 sells
  // again.
  return offer.isBougth && (config->exitConditionBougth || offer.seasionBougth == GetCurrentSeason());
}

bool BundleRuntime::CanShowBundle() {
  // A deadline passes without any event, so it is checked on asking. This comes before the
  // restart, so an offer with a loopAfter of 0 can end and begin again in one call.
  if (config->exitCondition.ConditionType() == TriggerBundleType::Time) CheckCondition();
  RestartIfDue();
  const BundleUserData& offer = UserData();
  return offer.IsTrigger() && !offer.isExit && !IsBoughtNow() && Window().IsOpen();
}

// The category is tested first, so an offer that is not for the shop is left untouched.
bool BundleRuntime::CanShowBundleInShop() { return config->shopCategory >= 1 && CanShowBundle(); }

bool BundleRuntime::CanShowNotiInShop() { return CanShowBundleInShop() && UserData().CanShowNoti(GetCurrentSeason()); }

void BundleRuntime::TurnOffNotiInShop() {
  // Clears the mark and yields its old value; nothing is saved when it was clear already.
  if (std::exchange(UserData().noti.value, 0) == 0) return;
  PlayerData::Manager().ShopRoammingData.Save();
}

bool BundleRuntime::CanShowBundleInMainMenu() {
  return config->durationShowPopup > 0 && CanShowBundle() && UserData().timeShowPopup < Now();
}

// Shown at 10000 with a duration of 3600, the popup is due again after 13600.
void BundleRuntime::ShowBundle() { UserData().timeShowPopup = Now() + config->durationShowPopup; }

int64_t BundleRuntime::GetTimeRemain() const {
  constexpr int64_t kNone = -1;
  const BundleUserData& offer = UserData();
  if (!offer.IsTrigger() || (offer.isBougth && config->exitConditionBougth) || config->availableDuration <= 0) {
    return kNone;
  }
  // Without a pause between them, only the first window counts down.
  if (config->repeatAfter < 1 && GetCurrentSeason() > 0) return kNone;
  return Window().TimeRemain();
}

bool BundleRuntime::IsSoldOnce() const {
  // The energy offer is left out because CheckAndResetSaveData can reset it.
  return config->exitConditionBougth && config->loop != 1 && !IsForShortEnergy(*config);
}

void BundleRuntime::CheckAndResetSaveData() {
  if (!IsForShortEnergy(*config)) return;
  // The pause runs from the trigger, not from a purchase.
  if (UserData().timeTrigger + kEnergyOfferPause < Now()) UserData().Reset(Now());
}

void BundleRuntime::BuyBundle() {
  BundleUserData& offer = UserData();
  // Both marks must be set before CheckCondition, which may end the offer because of them. Saving
  // comes last, so that this end is stored too.
  offer.isBougth = true;
  offer.seasionBougth = GetCurrentSeason();
  CheckCondition();
  PlayerData::Manager().ShopRoammingData.Save();
}
