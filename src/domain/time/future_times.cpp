#include "domain/time/future_times.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/ended_seasons_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/idle_chest_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/quest_record.h"
#include "domain/records/ranked_records.h"
#include "domain/records/season_event_records.h"
#include "domain/records/setting_record.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"

namespace {

/// A computer whose battery ran out wakes up decades before, and nothing may be pulled back to there.
constexpr int kFirstYearOfTheGame = 2026;

}  // namespace

void PullBackFutureTimes() {
  const TimeManager& time = TimeManager::Instance();
  const DateTime date = time.Now();
  if (date.Year() < kFirstYearOfTheGame) return;
  const int64_t now = date.ToUnixSeconds();
  const int64_t midnight = time.StartTimeOfDaySeconds();
  const int64_t dayEnd = time.EndTimeOfDaySeconds();
  const int64_t weekEnd = time.GetEndTimeOfWeekSeconds();

  const auto past = [=](int64_t& moment, int64_t otherwise) {
    if (moment > now) moment = otherwise;
  };
  const auto pastDate = [=](DateTime& moment) { moment = std::min(moment, date); };
  PlayerData& player = PlayerData::Manager();

  past(player.CurrencyRoammingData->TimeCooldowEnergy, now);
  // All others count only by the back end's time, and the device's may be behind it.
  if (!time.IsSyncedTimeWithServer) return;

  // Something was done on that day, and can be done so often a day.
  const auto turnDay = [=](std::string_view of, DateTime& moment, auto&... taken) {
    const int64_t before = moment.Date().AddDays(1).ToUnixSeconds() - 1;
    int64_t end = before;
    EndedSeasons::Turn(of, end, dayEnd, taken...);
    if (end != before) moment = end == dayEnd ? date : DateTime::FromUnixSeconds(midnight - 1);
  };
  const auto turnQuests = [&](QuestCategoryType kind, int64_t& end, int64_t present, auto&... taken) {
    const int64_t before = end;
    std::vector<QuestCategoryUserData> quests = player.QuestRoammingData->ListsOf(kind);
    EndedSeasons::Turn(EnumName(kind), end, present, quests, taken...);
    if (end != before && end == present) player.QuestRoammingData->PutBack(quests);
  };
  const auto turnChests = [&](QuestCategoryType kind, auto& chests, int64_t present, ItemType pointType) {
    int64_t& points = player.CurrencyRoammingData->GetCurrency(pointType).value;
    const int64_t before = chests.timeRefreshQuest;
    const int64_t earned = points;
    const ValueList claimed = chests.chestClaimed;
    const std::vector<QuestCategoryUserData> quests = player.QuestRoammingData->ListsOf(kind);
    turnQuests(kind, chests.timeRefreshQuest, present, chests.chestClaimed, points);
    if (before <= present || points > 0 || earned == 0) return;
    // What was done by a clock that was ahead counts for today, as nothing had been done before.
    EndedSeasons::ForgetPeriod(EnumName(kind), before);
    points = earned;
    chests.chestClaimed = claimed;
    player.QuestRoammingData->PutBack(quests);
  };
  const auto turnTickets = [&](std::string_view of, TicketType type, int64_t& end, auto&... taken) {
    int64_t& held = player.CurrencyRoammingData->GetCurrency(ItemType::Ticket, static_cast<int>(type)).value;
    int64_t& ofDay = player.EndedSeasonsRoamingData->DayTickets.Get(static_cast<int>(type)).value;
    int64_t left = std::min(held, ofDay);
    const int64_t bought = held - left;
    EndedSeasons::Turn(of, end, dayEnd, left, ofDay, taken...);
    held = left + bought;
  };

  past(player.SettingRoammingData->obscuredLastTimeAutoSave, now);
  past(player.SettingRoammingData->obscuredLastTimeForceSave, now);
  past(player.SevenDayRoammingData->timeStart, midnight);
  pastDate(player.AccountRoamingData->lastLoadUserData);
  pastDate(player.AccountRoamingData->lastChangeNickName);
  pastDate(player.AnalyticsRoamingData->lastPlayedDate);

  IdleChestRoamingData& chest = *player.IdleChestRoamingData;
  // It holds no more than a day's loot, and that has been taken.
  EndedSeasons::PullBack("idle chest claimed", chest.lastTimeClaimed, date.AddDays(1));
  EndedSeasons::PullBack("idle chest hunted", chest.lastTimeHunted, date.AddDays(1));
  EndedSeasons::PullBack("idle chest generated", chest.lastTimeGenerated, date.AddDays(1));
  turnDay("quick hunt card", chest.lastTimeClaimedDailyReward);
  turnDay("quick hunts", chest.lastTimeQuickHunted, chest.quickHuntCount, chest.adWatchCount);
  MegaAdsUserData& ladder = player.ShopRoammingData->megaAdsUserData;
  turnDay("ad trail", ladder.lastRefreshTime, ladder.adsCount, ladder.currentMilestone, ladder.megaAdsMilestone,
          ladder.megaChestCountToday, ladder.randomRewards);
  for (IdleChestByWorld& world : chest.idleChestByWorld) pastDate(world.timePassed);

  DailyLoginRoammingData& logins = *player.DailyLoginRoammingData;
  for (DailyLoginUserData* calendar : {&logins.weekly, &logins.monthly}) {
    past(calendar->timeStart, midnight);
    EndedSeasons::Turn(calendar == &logins.weekly ? "weekly login" : "monthly login", calendar->timeRefresh, dayEnd,
                       calendar->claimedToDay);
  }
  for (StarterPackUserBundle& pack : player.StarterPackRoammingData->Bundles) {
    past(pack.TimeStart, midnight);
    EndedSeasons::Turn(fmt::format("starter pack {}", pack.PackID), pack.TimeEndDay, dayEnd);
  }
  for (MonthlyBundleUserData& pack : player.ShopRoammingData->MonthlyPacks) {
    EndedSeasons::Turn(pack.productId, pack.EndTimeDay, dayEnd, pack.ClaimedRewardDay);
  }
  PremiumCardsRoamingData& cards = *player.PremiumCardsRoamingData;
  EndedSeasons::Turn("gem", cards.TimeRefresh, dayEnd, cards.IsClaimedGemFree);
  EventSurvivalRoammingData& survival = *player.EventSurvivalRoammingData;
  turnTickets("survival tickets", TicketType::Survival, survival.timeRefreshDay,
              survival.UserData.IsClaimedBesScoreRewards, survival.UserData.CountPlay);
  GoldMineRoammingData& mine = *player.GoldMineRoammingData;
  turnTickets("gold mine tickets", TicketType::GoldMine, mine.timeRefreshDay, mine.numberShowAds);
  turnTickets("tower tickets", TicketType::Tower, player.TowerRoammingData->timeRefreshDay);
  turnTickets("boss raid tickets", TicketType::BossRaid, player.BossRaidRoammingData->timeRefreshDay);
  BattlePassRoammingData& pass = *player.BattlePassRoammingData;
  turnQuests(QuestCategoryType::BattlePassDaily, pass.timeRefreshDaily, dayEnd, pass.dailyQuests,
             pass.dailyQuestsClaimed, pass.dailyQuestsGen);
  turnQuests(QuestCategoryType::EventStarDaily, player.EventStarRoammingData->timeRefreshDay, dayEnd);
  turnChests(QuestCategoryType::DailyQuest, *player.DailyQuestRoammingData, dayEnd, ItemType::DailyQuestPoint);
  turnChests(QuestCategoryType::WeeklyQuest, *player.WeeklyQuestRoammingData, weekEnd, ItemType::WeeklyQuestPoint);
  const std::pair<const char*, int64_t*> others[] = {
      {"logins", &logins.timeRefreshDayLogin},
      {"login window", &logins.timeShowPopupInMainMenu},
      {"shop", &player.ShopRoammingData->timeNewDay},
      {"dice", &player.EventDiceRoammingData->timeDailylogin},
      {"lottery", &player.EventLotteryRoammingData->timeDailylogin},
      {"fishing", &player.EventSummerRoammingData->timeDailylogin},
  };
  for (const auto& [of, end] : others) EndedSeasons::Turn(of, *end, dayEnd);
}
