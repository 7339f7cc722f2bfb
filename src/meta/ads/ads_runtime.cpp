/*
 * Runs one ad placement: how often its ad may be watched in a period, and what watching it pays.
 * Callers set a source and extra rewards, then call ShowAds; the ad's end leads to ShowAdsComplete
 * or ShowAdsFall, and both drop what was set for that request. The count and the period's end live
 * in the shop record, to which userData refers. Both are brought up to date by RefreshPeriod
 * before they are judged.
 */
#include "meta/ads/ads_runtime.h"

#include "config/ads/ads_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/scope.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/utils/service_utils.h"

namespace {

constexpr int64_t kDay = TimeManager::TIME_SECONDS_OF_DAY;

/// A day, a week and a month go by the calendar. Any other period runs from now.
bool RunsFromNow(int64_t timeLimit) { return timeLimit != kDay && timeLimit != 7 * kDay && timeLimit != 30 * kDay; }

int64_t EndOfPeriod(int64_t timeLimit) {
  const TimeManager& time = TimeManager::Instance();
  if (timeLimit == kDay) return time.EndTimeOfDaySeconds();
  if (timeLimit == 30 * kDay) return time.EndTimeOfMonthSeconds();
  if (timeLimit == 7 * kDay) return time.GetEndTimeOfWeekSeconds();
  // A limit of 3600 that starts at second 10000 ends at 13600.
  return time.NowInSeconds() + timeLimit;
}

}  // namespace

AdsRuntime::AdsRuntime(::AdsType adsType, SkipAds hasSkipAds)
    : type(adsType),
      userData(PlayerData::Manager().ShopRoammingData->GetAdsUserData(adsType)),
      config(ConfigUtils::GetDatabase<AdsScriptableObject>()->GetAds(adsType)),
      _hasSkipAds(std::move(hasSkipAds)) {
  RefreshPeriod();
}

void AdsRuntime::Inject(Scope& scope) { _questManager = scope.Resolve<QuestManager>(); }

// A placement without a config has a limit of 0, so its ad is not offered.
int AdsRuntime::Limit() const { return config ? config->limit : 0; }
int AdsRuntime::GetLeftCount() const { return Limit() - userData.Count; }
std::string AdsRuntime::Source() const { return source.empty() ? EnumName(type) : source; }

void AdsRuntime::RefreshPeriod() {
  // Without the server's time the count stays as it is, and CanShowAds refuses.
  if (!TimeManager::Instance().IsSyncedTimeWithServer) return;
  const std::string name = EnumName(type);
  const int64_t end = EndOfPeriod(TimeLimit());
  // It is the same one by a wrong clock too, and ends no later than one that begins now.
  if (RunsFromNow(TimeLimit()) && Periods::RunningEnd(name, end) == 0) {
    Periods::PullBack(name, userData.timeRefresh, end);
  }
  if (Periods::Begins(name, userData.timeRefresh, end, userData.Count)) userData.Count = 0;
}

bool AdsRuntime::CanShowAds() {
  // The refresh comes first, as the count may belong to a period that is over: 5 of 5 then becomes
  // 0 of 5, and the ad is on offer again.
  RefreshPeriod();
  return GetLeftCount() > 0 && TimeManager::Instance().IsSyncedTimeWithServer;
}

std::string AdsRuntime::GetLimit() {
  RefreshPeriod();
  return LocalizeUtils::GetLimit(userData.Count, Limit());
}

ItemList AdsRuntime::GetRewards() const {
  ItemList rewards = config ? GetBaseItems(config->rewards) : ItemList();
  rewards.insert(rewards.end(), additionRewards.begin(), additionRewards.end());
  std::erase_if(rewards, [](const ItemPtr& item) { return !item || item->Quantity == 0; });
  return rewards;
}

IAdsRuntime& AdsRuntime::SetSource(std::string newSource) {
  // This has to come before the new value is set, because it may clear the source and the extra
  // rewards. Further calls in the same chain find no ad awaited and leave the earlier settings
  // alone.
  EndDismissedRequest();
  source = std::move(newSource);
  return *this;
}

IAdsRuntime& AdsRuntime::AddRewards(const ItemList& rewards) {
  EndDismissedRequest();
  additionRewards.insert(additionRewards.end(), rewards.begin(), rewards.end());
  return *this;
}

IAdsRuntime& AdsRuntime::SetSkipAds(SkipAds hasSkipAds) {
  _hasSkipAds = std::move(hasSkipAds);
  return *this;
}

void AdsRuntime::ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) {
  EndDismissedRequest();
  _onComplete = std::move(onComplete);
  // Ending the request here keeps its extra rewards from being paid with a later ad.
  if (!CanShowAds()) return EndRequest();

  // The callbacks hold a reference that can be tested, so an ad that ends after this placement is
  // gone does nothing.
  const auto watched = [self = Ref(this)] {
    if (self) self->ShowAdsComplete();
  };
  const auto failed = [self = Ref(this)] {
    if (self) self->ShowAdsFall();
  };
  // Set before the ad is asked for, so that a callback that comes at once can still take it down.
  isAwaitingAd = true;
  // Before the first ad of a period the record holds no end for it, so the end is worked out;
  // after that the stored one applies.
  period = PeriodBegun(userData.Count < 1 ? EndOfPeriod(TimeLimit()) : userData.timeRefresh);
  if (!Utils::ShowAds(type, watched, failed, hasSkipAds)) EndRequest();
}

void AdsRuntime::ShowAdsComplete() {
  // Lowered before the callback runs, so rewards that the callback adds join this payment instead
  // of wiping the request.
  isAwaitingAd = false;
  if (_questManager) _questManager->Trigger(QuestType::WatchAds, 1);
  // One that lasts over midnight takes none of the new day's.
  if (!period.IsOver()) CooldownAds();
  // The callback is copied first, because it may start another ad here, and that would replace
  // _onComplete while it runs.
  if (const std::function<void()> onComplete = _onComplete) onComplete();

  const ItemList rewards = GetRewards();
  // The source is read before EndRequest clears it; without one, the placement's own name is
  // reported.
  const std::string from = Format(ZQAnalyticsServiceSource::ads_reward, source.empty() ? EnumSnakeName(type) : source);
  if (!rewards.empty()) Utils::AddRewards(rewards, from);
  EndRequest();
}

void AdsRuntime::EndRequest() {
  additionRewards.clear();
  source.clear();
  isAwaitingAd = false;
}

// The ad service says nothing of an ad that the player closed early, so that shows only when the next request begins.
void AdsRuntime::EndDismissedRequest() {
  if (isAwaitingAd) EndRequest();
}

void AdsRuntime::CooldownAds() {
  // Only the first ad sets the end. With a limit of 3600, ads at seconds 10000 and 11000 both
  // count towards the period that ends at 13600.
  if (userData.Count < 1) userData.timeRefresh = EndOfPeriod(TimeLimit());
  ++userData.Count;
  PlayerData::Manager().ShopRoammingData.Save();
}

// Unlike CooldownAds, this changes the record without saving it.
void AdsRuntime::Reset() {
  userData.Count = 0;
  userData.timeRefresh = 0;
}
