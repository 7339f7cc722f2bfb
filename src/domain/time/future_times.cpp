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
  EndedSeasons::EnterDay(dayEnd);
  const auto period = EndedSeasons::PullBack;
  // Something was done on that day, and can be done once a day.
  const auto dayOf = [=](DateTime& moment) {
    const int64_t before = moment.Date().AddDays(1).ToUnixSeconds() - 1;
    int64_t end = before;
    period(end, dayEnd);
    if (end != before) moment = DateTime::FromUnixSeconds(end < dayEnd ? midnight - 1 : end);
  };

  past(player.SettingRoammingData->obscuredLastTimeAutoSave, now);
  past(player.SettingRoammingData->obscuredLastTimeForceSave, now);
  past(player.SevenDayRoammingData->timeStart, midnight);
  pastDate(player.AccountRoamingData->lastLoadUserData);
  pastDate(player.AccountRoamingData->lastChangeNickName);
  pastDate(player.AnalyticsRoamingData->lastPlayedDate);

  IdleChestRoamingData& chest = *player.IdleChestRoamingData;
  // It holds no more than a day's loot, and that has been taken.
  for (DateTime* moment : {&chest.lastTimeClaimed, &chest.lastTimeHunted, &chest.lastTimeGenerated}) {
    *moment = std::min(*moment, date.AddDays(1));
  }
  for (DateTime* moment : {&chest.lastTimeQuickHunted, &chest.lastTimeClaimedDailyReward,
                           &player.ShopRoammingData->megaAdsUserData.lastRefreshTime}) {
    dayOf(*moment);
  }
  for (IdleChestByWorld& world : chest.idleChestByWorld) pastDate(world.timePassed);

  DailyLoginRoammingData& logins = *player.DailyLoginRoammingData;
  for (DailyLoginUserData* calendar : {&logins.weekly, &logins.monthly}) {
    past(calendar->timeStart, midnight);
    period(calendar->timeRefresh, dayEnd);
  }
  for (StarterPackUserBundle& pack : player.StarterPackRoammingData->Bundles) {
    past(pack.TimeStart, midnight);
    period(pack.TimeEndDay, dayEnd);
  }
  for (MonthlyBundleUserData& pack : player.ShopRoammingData->MonthlyPacks) period(pack.EndTimeDay, dayEnd);
  for (int64_t* end :
       {&logins.timeRefreshDayLogin, &logins.timeShowPopupInMainMenu, &player.DailyQuestRoammingData->timeRefreshQuest,
        &player.BattlePassRoammingData->timeRefreshDaily, &player.ShopRoammingData->timeNewDay,
        &player.PremiumCardsRoamingData->TimeRefresh,
        &player.PremiumCardsRoamingData->BossRaidPremiumCards.timeRefreshDaily,
        &player.PremiumCardsRoamingData->GoldMinePremiumCards.timeRefreshDaily,
        &player.GoldMineRoammingData->timeRefreshDay, &player.TowerRoammingData->timeRefreshDay,
        &player.BossRaidRoammingData->timeRefreshDay, &player.ArenaRoammingData->refreshNewDay,
        &player.ArenaRoammingData->UserData.TimeRefreshRewardToday, &player.EventDiceRoammingData->timeDailylogin,
        &player.EventLotteryRoammingData->timeDailylogin, &player.EventSummerRoammingData->timeDailylogin,
        &player.EventStarRoammingData->timeRefreshDay, &player.EventSurvivalRoammingData->timeRefreshDay}) {
    period(*end, dayEnd);
  }
  period(player.WeeklyQuestRoammingData->timeRefreshQuest, weekEnd);
}
