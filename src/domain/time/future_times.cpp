/*
 * Brings times in the player's records that lie ahead of the clock back to the present. One
 * Present, holding the current moment and the ends of the day and week, is built first and handed
 * to a helper for each group of records. Plain moments are cut back directly, while the ends of
 * periods go through Periods together with the counts that belong to them, so that an end and its
 * counts change as one. Records are changed in place through references. Energy is handled before
 * the check for server time, and everything else after it.
 */
#include "domain/time/future_times.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/continuous_bundle_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/quest_record.h"
#include "domain/records/ranked_records.h"
#include "domain/records/setting_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"

namespace {

/// A computer whose battery ran out wakes up decades before, and nothing may be pulled back to there.
constexpr int kFirstYearOfTheGame = 2026;

PlayerData& Player() { return PlayerData::Manager(); }

/// The moment, the day and the week to which the records are put back.
struct Present {
  explicit Present(const TimeManager& time)
      : date(time.Now()),
        now(date.ToUnixSeconds()),
        midnight(time.StartTimeOfDaySeconds()),
        dayEnd(time.EndTimeOfDaySeconds()),
        weekEnd(time.GetEndTimeOfWeekSeconds()) {}

  // Moments up to now stay as they are. Only a later one takes the other value, which may be
  // midnight instead of now.
  void PullBack(int64_t& moment, int64_t otherwise) const {
    if (moment > now) moment = otherwise;
  }
  void PullBack(DateTime& moment) const { moment = std::min(moment, date); }

  /// Something was done on that day, and can be done so often a day.
  void TurnDay(std::string_view of, DateTime& moment, auto&... taken) const {
    // The record holds a moment but periods go by their end, so this takes the last second of that
    // moment's day. For 15:00 on the 10th that is 23:59:59 on the 10th.
    const int64_t before = moment.Date().AddDays(1).ToUnixSeconds() - 1;
    int64_t end = before;
    Periods::Turn(of, end, dayEnd, taken...);
    // If the period has become today, the action counts as done now. If it has become any other,
    // the moment goes to the last second of yesterday, so nothing counts as done today. An
    // unchanged end keeps the exact time.
    if (end != before) moment = end == dayEnd ? date : DateTime::FromUnixSeconds(midnight - 1);
  }

  void TurnTickets(std::string_view of, TicketType type, int64_t& end, auto&... taken) const {
    int64_t& held = Player().CurrencyRoammingData->GetCurrency(ItemType::Ticket, static_cast<int>(type)).value;
    int64_t& ofDay = Player().PeriodsRoamingData->DayTickets.Get(static_cast<int>(type)).value;
    // The wallet has one total for the day's tickets and the bought ones. With 7 held and 5 of the
    // day, 2 are bought. With 3 held and 5 of the day, the 3 left are all of the day.
    int64_t left = std::min(held, ofDay);
    const int64_t bought = held - left;
    Periods::Turn(of, end, dayEnd, left, ofDay, taken...);
    // Only the day's part went through the turn, so bought tickets survive it. If 5 of the day
    // became 3, the 2 bought ones make the total 5.
    held = left + bought;
  }

  // Must stay declared before now, which is computed from it, as members are initialised in the
  // order of their declaration.
  const DateTime date;
  const int64_t now;
  const int64_t midnight;
  const int64_t dayEnd;
  const int64_t weekEnd;
};

/// `present` is the end of the quests' day or week.
void TurnQuests(QuestCategoryType kind, int64_t& end, int64_t present, auto&... taken) {
  const int64_t before = end;
  // A working copy, so the record's own lists stay untouched until they are put back below.
  std::vector<QuestCategoryUserData> quests = Player().QuestRoammingData->ListsOf(kind);
  Periods::Turn(EnumName(kind), end, present, quests, taken...);
  // The lists go back only when the end has moved to the present period. In any other case the
  // copy is dropped.
  if (end != before && end == present) Player().QuestRoammingData->PutBack(quests);
}

void TurnQuestChests(QuestCategoryType kind, auto& chests, int64_t present, ItemType pointType) {
  int64_t& points = Player().CurrencyRoammingData->GetCurrency(pointType).value;
  const int64_t before = chests.timeRefreshQuest;
  // The points, claimed chests and quests are copied before the turn, because it can overwrite all
  // of them and they may be needed again below.
  const int64_t earned = points;
  const ValueList claimed = chests.chestClaimed;
  const std::vector<QuestCategoryUserData> quests = Player().QuestRoammingData->ListsOf(kind);
  TurnQuests(kind, chests.timeRefreshQuest, present, chests.chestClaimed, points);
  // The turned state stands if the old end was not ahead, if the present period has points of its
  // own, or if there were none to lose. Take an old end of tomorrow with 40 points: if the turn
  // leaves 0, the 40 come back with their chests and quests, but if it leaves 15, the 15 stay.
  if (before <= present || points > 0 || earned == 0) return;
  // What was done by a clock that was ahead counts for today, as nothing had been done before.
  Periods::Forget(EnumName(kind), before);
  points = earned;
  chests.chestClaimed = claimed;
  Player().QuestRoammingData->PutBack(quests);
}

void TurnIdleChest(const Present& present) {
  IdleChestRoamingData& chest = *Player().IdleChestRoamingData;
  // It holds no more than a day's loot, and that has been taken.
  const DateTime latest = present.date.AddDays(1);
  Periods::PullBack("idle chest claimed", chest.lastTimeClaimed, latest);
  Periods::PullBack("idle chest hunted", chest.lastTimeHunted, latest);
  Periods::PullBack("idle chest generated", chest.lastTimeGenerated, latest);
  // The card has no count to go with it, so only its date can move. The quick hunts below take
  // their two counts along.
  present.TurnDay("quick hunt card", chest.lastTimeClaimedDailyReward);
  present.TurnDay("quick hunts", chest.lastTimeQuickHunted, chest.quickHuntCount, chest.adWatchCount);
  // This is cut to the present moment itself, without the extra day that the chest's own times are
  // allowed.
  for (IdleChestByWorld& world : chest.idleChestByWorld) present.PullBack(world.timePassed);
}

// Covers what is handed out by the day: the ad trail, login calendars, starter and monthly packs
// and the free gem. Start times that lie ahead go to midnight, so that the whole of today belongs
// to them, and each day's end takes its claim flag along where there is one.
void TurnDailyGifts(const Present& present) {
  MegaAdsUserData& ladder = Player().ShopRoammingData->megaAdsUserData;
  present.TurnDay("ad trail", ladder.lastRefreshTime, ladder.adsCount, ladder.currentMilestone, ladder.megaAdsMilestone,
                  ladder.megaChestCountToday, ladder.randomRewards);
  DailyLoginRoammingData& logins = *Player().DailyLoginRoammingData;
  // The pairs hold pointers, so that the loop changes the calendars in the record and not copies
  // of them.
  for (const auto& [of, calendar] :
       {std::pair("weekly login", &logins.weekly), std::pair("monthly login", &logins.monthly)}) {
    present.PullBack(calendar->timeStart, present.midnight);
    Periods::Turn(of, calendar->timeRefresh, present.dayEnd, calendar->claimedToDay);
  }
  for (StarterPackUserBundle& pack : Player().StarterPackRoammingData->Bundles) {
    present.PullBack(pack.TimeStart, present.midnight);
    // The pack's id is part of the name, which keeps the packs apart from each other.
    Periods::Turn(fmt::format("starter pack {}", pack.PackID), pack.TimeEndDay, present.dayEnd);
  }
  for (MonthlyBundleUserData& pack : Player().ShopRoammingData->MonthlyPacks) {
    Periods::Turn(pack.productId, pack.EndTimeDay, present.dayEnd, pack.ClaimedRewardDay);
  }
  PremiumCardsRoamingData& cards = *Player().PremiumCardsRoamingData;
  Periods::Turn("gem", cards.TimeRefresh, present.dayEnd, cards.IsClaimedGemFree);
}

/// What runs from a moment on. If the clock is behind now, it goes on from there once that is put right.
void TurnOffers(const Present& present) {
  // The id is generic because offers and trails each bring their own, and the name joins it with
  // the kind so that the two cannot be confused.
  const auto pullBack = [&](std::string_view kind, const auto& id, int64_t& start) {
    Periods::PullBack(fmt::format("{} {}", kind, id), start, present.now);
  };
  for (BundleUserData& offer : Player().ShopRoammingData->Bundles) {
    pullBack("offer", offer.productId, offer.timeTrigger);
  }
  for (ContinuousBundleUserData& trail : Player().ContinuousBundleRoammingData->continuousBundles) {
    pullBack("trail", trail.Id, trail.timeTrigger);
  }
}

void TurnModes(const Present& present) {
  EventSurvivalRoammingData& survival = *Player().EventSurvivalRoammingData;
  // The best score claim and the count of plays turn with the tickets, as all three belong to the
  // same day.
  present.TurnTickets("survival tickets", TicketType::Survival, survival.timeRefreshDay,
                      survival.UserData.IsClaimedBesScoreRewards, survival.UserData.CountPlay);
  GoldMineRoammingData& mine = *Player().GoldMineRoammingData;
  present.TurnTickets("gold mine tickets", TicketType::GoldMine, mine.timeRefreshDay, mine.numberShowAds);
  present.TurnTickets("tower tickets", TicketType::Tower, Player().TowerRoammingData->timeRefreshDay);
  present.TurnTickets("boss raid tickets", TicketType::BossRaid, Player().BossRaidRoammingData->timeRefreshDay);
}

void TurnAllQuests(const Present& present) {
  BattlePassRoammingData& pass = *Player().BattlePassRoammingData;
  // The pass keeps quest lists of its own beside the shared ones, and they must turn in the same
  // call to stay in step with them.
  TurnQuests(QuestCategoryType::BattlePassDaily, pass.timeRefreshDaily, present.dayEnd, pass.dailyQuests,
             pass.dailyQuestsClaimed, pass.dailyQuestsGen);
  TurnQuests(QuestCategoryType::EventStarDaily, Player().EventStarRoammingData->timeRefreshDay, present.dayEnd);
  // Daily and weekly quests also earn points and open chests, so they take the longer way. The
  // weekly ones are measured against the end of the week.
  TurnQuestChests(QuestCategoryType::DailyQuest, *Player().DailyQuestRoammingData, present.dayEnd,
                  ItemType::DailyQuestPoint);
  TurnQuestChests(QuestCategoryType::WeeklyQuest, *Player().WeeklyQuestRoammingData, present.weekEnd,
                  ItemType::WeeklyQuestPoint);
}

}  // namespace

void PullBackFutureTimes() {
  const TimeManager& time = TimeManager::Instance();
  if (time.Now().Year() < kFirstYearOfTheGame) return;
  const Present present(time);
  PlayerData& player = Player();
  // Runs on the device's time as well, so it must stay above the check for server time.
  present.PullBack(player.CurrencyRoammingData->TimeCooldowEnergy, present.now);
  // All others count only by the back end's time, and the device's may be behind it.
  if (!time.IsSyncedTimeWithServer) return;

  present.PullBack(player.SettingRoammingData->obscuredLastTimeAutoSave, present.now);
  present.PullBack(player.SettingRoammingData->obscuredLastTimeForceSave, present.now);
  present.PullBack(player.ArenaRoammingData->timeRefreshLeaderboard, present.now);
  // Starts at midnight and not now, as this is counted in days.
  Periods::PullBack("seven days", player.SevenDayRoammingData->timeStart, present.midnight);
  present.PullBack(player.AccountRoamingData->lastLoadUserData);
  present.PullBack(player.AccountRoamingData->lastChangeNickName);
  present.PullBack(player.AnalyticsRoamingData->lastPlayedDate);
  TurnIdleChest(present);
  TurnDailyGifts(present);
  TurnOffers(present);
  TurnModes(present);
  TurnAllQuests(present);
  // These ends have no counts to take along, so one loop over pointers can turn them all.
  const std::pair<const char*, int64_t*> others[] = {
      {"logins", &player.DailyLoginRoammingData->timeRefreshDayLogin},
      {"login window", &player.DailyLoginRoammingData->timeShowPopupInMainMenu},
      {"shop", &player.ShopRoammingData->timeNewDay},
  };
  for (const auto& [of, end] : others) Periods::Turn(of, *end, present.dayEnd);
}
