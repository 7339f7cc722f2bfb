/*
 * Runs subscriptions that pay a reward on each day of the time bought. The player's shop record
 * holds the start, the end, the end of the current day and whether that day's reward was taken,
 * and the table row gives the rewards. BuyBundle extends the end by the subclass's BoughtTime,
 * Update turns the day over, and ClaimDailyReward pays for a day that is not yet claimed. The
 * subclasses differ in how long a purchase lasts and in whether it pays the first day at once.
 */
#include "meta/shop/subscription_bundle_runtime.h"

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "platform/services/store_client.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_sources.h"

namespace {

// A hundred years of 365 days. At 86,400 seconds a day that is about 3.15 billion, too much for a
// 32-bit int, so the product is computed in 64 bits.
constexpr int64_t kPermanentSeconds = int64_t{36'500} * TimeManager::TIME_SECONDS_OF_DAY;

const TimeManager& Time() { return TimeManager::Instance(); }

auto& Shop() { return PlayerData::Manager().ShopRoammingData; }

}  // namespace

SubscriptionBundleRuntime::SubscriptionBundleRuntime(std::string productId, const char* dailySource)
    : productId(std::move(productId)),
      dailySource(dailySource),
      config(ConfigUtils::GetDatabase<ShopScriptableObject>()->GetMonthly(this->productId)) {}

MonthlyBundleUserData& SubscriptionBundleRuntime::UserData() const { return Shop()->GetMonthlyBundleData(productId); }

int64_t SubscriptionBundleRuntime::RemainTime() const {
  return UserData().EndTime - Periods::TimeOf(productId, UserData().timeTrigger);
}

bool SubscriptionBundleRuntime::IsActive() const { return UserData().IsActive && RemainTime() > 0; }

bool SubscriptionBundleRuntime::IsClaimedDaily() const { return UserData().IsClaimDaily(); }

ItemList SubscriptionBundleRuntime::GetInstantReward() const { return Utils::ConvertBaseItem(config->InstantRewards); }

ItemList SubscriptionBundleRuntime::GetDailyReward() const { return Utils::ConvertBaseItem(config->DailyRewards); }

std::string SubscriptionBundleRuntime::DailySource() const { return Format(dailySource, productId); }

void SubscriptionBundleRuntime::BuyBundle() {
  MonthlyBundleUserData& pack = UserData();
  // Read before the start and end are rewritten below, as RemainTime is worked out from the
  // record.
  const int64_t rest = IsActive() ? RemainTime() : 0;
  if (rest == 0) pack.ActiveSubscription(false);
  // A clock that is behind shows one as running that has ended.
  if (rest == 0 || Periods::IsBehind()) {
    Periods::Buy(productId);
    pack.timeTrigger = Time().NowInSeconds();
    pack.SetEndTime(pack.timeTrigger + rest);
  }
  // With 5 days left, a purchase of 30 leaves 35; once the end has passed, the 30 count from now.
  pack.AddEndTime(BoughtTime());
  pack.ActiveSubscription(true);
  pack.SetEndTimeDay(Time().EndTimeOfDaySeconds());
}

void SubscriptionBundleRuntime::Update() {
  MonthlyBundleUserData& pack = UserData();
  // One that has run out stays as it is: the clock that says so may be wrong.
  const DateTime began = DateTime::FromUnixSeconds(pack.timeTrigger);
  if (!pack.IsActive || !Periods::Follow(productId, began, pack.EndTime - pack.timeTrigger)) return;
  if (Periods::Begins(productId, pack.EndTimeDay, Time().EndTimeOfDaySeconds(), pack.ClaimedRewardDay)) pack.NewDay();
}

void SubscriptionBundleRuntime::ClaimDailyReward(bool showPopup) {
  if (!IsActive() || IsClaimedDaily()) return;
  // The day is marked and saved before the reward is paid, so a repeated call stops at the check
  // above.
  UserData().ClaimRewardDay();
  Shop().Save();
  Utils::AddRewards(GetDailyReward(), DailySource(), {.showPopup = showPopup});
}

MonthlyPackBundleRuntime::MonthlyPackBundleRuntime(const std::string& productId)
    : SubscriptionBundleRuntime(productId, ZQAnalyticsServiceSource::bundle_monthly_pack) {}

int64_t MonthlyPackBundleRuntime::BoughtTime() const { return Config().duration; }

// Rounds up, so a period that has begun counts whole: with a duration of 2,592,000 seconds,
// 2,592,000 left give 1 and 2,592,001 give 2. IsActive ensures that at least one second is left.
int MonthlyPackBundleRuntime::GetStack() const {
  return IsActive() ? static_cast<int>((RemainTime() - 1) / Config().duration + 1) : 0;
}

bool MonthlyPackBundleRuntime::IsLimitOffPack() const { return GetStack() >= Config().max_buy; }

ItemList MonthlyPackBundleRuntime::GetRewardTotals() const {
  ItemList rewards = GetInstantReward();
  std::erase_if(rewards, [](const ItemPtr& item) {
    return item->ItemType == ItemType::SkipAds || item->ItemType == ItemType::RuntimeItem;
  });
  for (const ItemPtr& item : GetDailyReward()) {
    // A duration of 2,592,000 seconds makes 30 days, so 50 a day become 1,500 in all.
    item->Quantity *= Config().duration / TimeManager::TIME_SECONDS_OF_DAY;
    rewards.push_back(item);
  }
  return Utils::MergeRewards(rewards);
}

std::string MonthlyPackBundleRuntime::GetPriceText() const { return StoreClient().PriceText(ProductId()); }

bool MonthlyPackBundleRuntime::CanShowPopup() const {
  return !IsLimitOffPack() && UserData().NextTimeShowPopup < Time().NowInSeconds();
}

void MonthlyPackBundleRuntime::SetNextTimeShowPopup() {
  UserData().SetNextTimeShowPopup(Time().NowInSeconds() + Config().time_show);
}

NewMonthlyPackBundleRuntime::NewMonthlyPackBundleRuntime(const std::string& productId, int canSkipRerollBoon,
                                                         int duration)
    : SubscriptionBundleRuntime(productId, ZQAnalyticsServiceSource::new_bundle_monthly_pack),
      SkipReroll(canSkipRerollBoon),
      Duration(duration) {}

// kPermanent is a mark and not a length; added as it is, it would take a second off the end.
int64_t NewMonthlyPackBundleRuntime::BoughtTime() const {
  return Duration == kPermanent ? kPermanentSeconds : Duration;
}

ItemList NewMonthlyPackBundleRuntime::Rewards() const {
  ItemList rewards = GetDailyReward();
  std::ranges::copy(GetInstantReward(), std::back_inserter(rewards));
  return rewards;
}

void NewMonthlyPackBundleRuntime::BuyBundle() {
  SubscriptionBundleRuntime::BuyBundle();
  // Rewards already holds the first day's reward, so that day is marked as taken and
  // ClaimDailyReward does not pay it again.
  UserData().ClaimRewardDay();
  Shop().Save();
}
