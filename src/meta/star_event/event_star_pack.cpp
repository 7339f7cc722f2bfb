/*
 * Keeps the purchase count of a star event's pack in the player's record and lets it start anew
 * after the configured time. Count opens a period with the first purchase, and InitTime closes it,
 * both on a new day and before each question whether the pack can be bought.
 */
#include "meta/star_event/event_star_pack.h"

#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/event_star_record.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"
#include "platform/text/format.h"

namespace {

constexpr int kNever = -1;

auto& Records() { return PlayerData::Manager().EventStarRoammingData; }

}  // namespace

EventStarPackRuntime::EventStarPackRuntime(const EventStarBundleConfig& config)
    : EventBundle(config.Configs,
                  Format("event_star_{0}_bundle_item_{1}", static_cast<int>(config.Event), config.Configs.bundleId),
                  AdsType::EventStar),
      type(config.Event) {}

ValueUserData& EventStarPackRuntime::UserData() const {
  return Records()->GetEvent(type).GetBundleUserData(Config.bundleId);
}

void EventStarPackRuntime::Save() const { Records().Save(); }

void EventStarPackRuntime::InitTime() const {
  if (Config.timeReset == kNever) return;
  ValueUserData& bought = UserData();
  const int64_t end = TimeManager::Instance().StartTimeOfDaySeconds() + Config.timeReset;
  if (!Periods::Begins(RewardSource(), bought.timeEnd, end, bought.value)) return;
  bought.Reset();
  // Marks that no period runs, which is what Count looks for at the next purchase.
  bought.timeEnd = kNever;
}

bool EventStarPackRuntime::CanBuy() const {
  // An expired period is cleared first, or its used-up limit would still block the pack.
  InitTime();
  return EventBundle::CanBuy();
}

void EventStarPackRuntime::Count() {
  EventBundle::Count();
  ValueUserData& bought = UserData();
  if (bought.timeEnd != kNever || Config.timeReset == kNever) return;
  // Counted from the start of the day: with 86400, a purchase at 15:00 lasts until midnight. Later
  // purchases do not prolong it.
  bought.timeEnd = TimeManager::Instance().StartTimeOfDaySeconds() + Config.timeReset;
}

std::string EventStarPackRuntime::GetLimit() const {
  const TextArgs left{Config.limit - UserData().value, Config.limit};
  return Config.timeReset < 0 ? LocalizeUtils::GetLocalizeShop("event_limit", left)
                              : LocalizeUtils::GetLocalizeCommon("limit", left);
}

int64_t EventStarPackRuntime::GetTimeRemainBundle() const {
  // Also negative while no period runs.
  return Config.timeReset == kNever ? kNever : UserData().timeEnd - TimeManager::Instance().NowInSeconds();
}
