/*
 * Turns hunting time into loot inside the idle chest's record, and keeps that record's times and
 * daily quick hunt counts in order. Callers measure a hunt with HuntSeconds, ask GenerateRewards
 * for the full intervals that are due, and get back the unclaimed list. Both ways of generating
 * end in Store, which merges, stamps and saves. Which intervals are due is for the caller to work
 * out from lastTimeGenerated and lastGeneratedCount; GenerateRewards itself pays whatever number
 * it is given.
 */
#include "meta/idle_chest/idle_chest.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/rewards/idle_chest_table.h"
#include "config/shop/iap_product_ids.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "server/cloud/response.h"
#include "server/title/server_manager.h"
#include "ui/framework/popup_utility.h"

namespace {

using namespace IdleChestExtensions;

RecordSlot<IdleChestRoamingData>& Chest() { return PlayerData::Manager().IdleChestRoamingData; }
DateTime Now() { return TimeManager::Instance().Now(); }
int NewestWorld() { return PlayerData::Manager().CampaignRoammingData->WorldUnlock; }

ItemList Loot(int world, int intervals) {
  return ConfigUtils::GetDatabase<IdleChestConfig>()->GenerateIdleChestRewards(world, intervals,
                                                                               IsQuickHuntCardActive());
}

// Returns the list in the record itself, not a copy, so a later claim or generation changes what
// the caller holds.
const ItemList& Store(ItemList loot, int intervals) {
  IdleChestRoamingData& chest = *Chest();
  loot.insert(loot.begin(), chest.unclaimedRewards.begin(), chest.unclaimedRewards.end());
  chest.unclaimedRewards = Utils::MergeRewards(loot);
  // Time and count move together with the loot. The popup works out from them what is still due,
  // and would pay the same intervals again if they stayed behind.
  chest.lastTimeGenerated = Now();
  Debug::Log("<color=red>Last generated time:</color> " + chest.lastTimeGenerated.ToString());
  chest.lastGeneratedCount += intervals;
  Chest().Save();
  return chest.unclaimedRewards;
}

Task<> StartFirstHunt() {
  Debug::Log("<color=orange>SS</color>");
  if (co_await ServerManager::Instance()->CheckTime() != SimpleResponse::GoodResponse()) {
    co_return Debug::LogError("[Idle Chest]: Time is not synced with server");
  }
  // The start is set one interval back, so the first hunt already holds 1200 / 1200 = 1 full
  // interval.
  Chest().Update([](IdleChestRoamingData& chest) -> void {
    chest.lastTimeHunted = Now().AddMinutes(-HUNT_TIME_INTERVAL_IN_MINUTES);
  });
  Debug::Log("<color=green>[Idle Chest] initialize last time hunted</color>");
}

}  // namespace

// Negative while the stored start lies later than now, so callers have to bear values below zero.
int64_t IdleChestExtensions::HuntSeconds() { return (Now() - Chest()->lastTimeHunted).WholeSeconds(); }

bool IdleChestExtensions::IsQuickHuntCardActive() {
  const DateTime now = Periods::TimeOf(IAPProductIds::QuickHuntCard, Chest()->lastTimeQuickHuntCardEnabled);
  return Chest()->IsQuickHuntCardActive(IdleChestConfig::QUICK_HUNT_CARD_DURATION_IN_SECOND, now);
}

bool IdleChestExtensions::CanHuntQuickly() {
  const ItemPtr cost = ConfigUtils::GetDatabase<IdleChestConfig>()->GetCostEnergy();
  return Chest()->adWatchCount > 0 || (Chest()->quickHuntCount > 0 && PopupUtility::CanSpentCurrency(cost, false));
}

// Spending of any size can put a hunt out of reach, so it counts; a gain counts only if it alone
// reaches BREAD_PER_QUICK_HUNT.
bool IdleChestExtensions::ConcernsQuickHunts(const ChangeStamina& change) {
  return change.quantity < 0 || change.quantity >= IdleChestConfig::BREAD_PER_QUICK_HUNT;
}

const ItemList& IdleChestExtensions::GenerateRewards(int totalIntervals) {
  // A single interval goes to the newest world and leaves the list of wins alone.
  if (totalIntervals != 1 && !Chest()->idleChestByWorld.empty()) return GenerateRewardsByWorld(totalIntervals);
  return Store(Loot(NewestWorld(), totalIntervals), totalIntervals);
}

// Walks from the last generation to now, win by win. Generated at 10:00, world 3 won at 10:50, now
// 11:30, 4 intervals asked: 3000 seconds pay world 3 for 2 intervals, the cursor goes back to
// 10:40, and the 50 minutes from there pay the newest world for 2.
const ItemList& IdleChestExtensions::GenerateRewardsByWorld(int initIntervals) {
  IdleChestRoamingData& chest = *Chest();
  chest.idleChestByWorld.Sort([](const auto& a, const auto& b) { return a.worldId < b.worldId; });
  const bool isFirst = chest.lastTimeGenerated == DateTime::MinValue();
  DateTime cursor = isFirst ? Now() : chest.lastTimeGenerated;

  ItemList loot;
  int left = initIntervals;
  // No stretch pays less than nothing or more than what is left, so the total stays within
  // initIntervals even if the times disagree.
  const auto pay = [&](int world, int64_t intervals) {
    const int paid = static_cast<int>(std::clamp<int64_t>(intervals, 0, left));
    if (paid == 0) return;
    std::ranges::copy(Loot(world, paid), std::back_inserter(loot));
    left -= paid;
  };
  for (const IdleChestByWorld& won : chest.idleChestByWorld) {
    if (won.timePassed <= cursor) {
      // Of the time before the first opening, nothing is known but its length.
      if (isFirst) pay(won.worldId, left);
      continue;
    }
    const int64_t seconds = (won.timePassed - cursor).WholeSeconds();
    pay(won.worldId, seconds / HUNT_TIME_INTERVAL_IN_SECONDS);
    // The part of an interval before the win counts towards the next stretch.
    cursor = won.timePassed.AddSeconds(-static_cast<double>(seconds % HUNT_TIME_INTERVAL_IN_SECONDS));
  }
  pay(NewestWorld(), (Now() - cursor).WholeSeconds() / HUNT_TIME_INTERVAL_IN_SECONDS);
  chest.idleChestByWorld.clear();
  // Only the intervals that were really paid are added to the count.
  return Store(std::move(loot), initIntervals - left);
}

void IdleChestExtensions::RefreshTimes() {
  IdleChestRoamingData& chest = *Chest();
  // It holds no more than a day's loot, and that has been taken.
  const auto pullBack = [](std::string_view of, DateTime& moment) {
    // The limit lies between now and a day ahead: a moment three hours ahead gives itself, one
    // five days ahead gives now plus one day, a past one gives now.
    Periods::PullBack(of, moment, std::clamp(moment, Now(), Now().AddDays(1)));
  };
  pullBack("idle chest claimed", chest.lastTimeClaimed);
  pullBack("idle chest hunted", chest.lastTimeHunted);
  pullBack("idle chest generated", chest.lastTimeGenerated);
}

bool IdleChestExtensions::IsDailyRewardTaken() {
  return !Periods::BeginsDay("quick hunt card", Chest()->lastTimeClaimedDailyReward);
}

void IdleChestExtensions::RefreshQuickHunt() {
  if (PlayerData::Manager().AccountRoamingData->isBanned) return;
  const bool isNewDay =
      Periods::BeginsDay("quick hunts", Chest()->lastTimeQuickHunted, Chest()->quickHuntCount, Chest()->adWatchCount);
  const bool hasCard = IsQuickHuntCardActive();
  // An active card refills the quick hunts on each call, but ads come back only with a new day.
  if (isNewDay || hasCard) {
    Chest().Update([&](IdleChestRoamingData& chest) -> void {
      chest.quickHuntCount = IdleChestConfig::MAX_QUICK_HUNT_PER_DAY;
      if (isNewDay) chest.adWatchCount = IdleChestConfig::MAX_AD_WATCH_PER_DAY;
    });
  }
  // Not awaited: the start may still be unset when this returns.
  if (!hasCard && Chest()->lastTimeHunted == DateTime::MinValue()) StartFirstHunt().Forget();
}
