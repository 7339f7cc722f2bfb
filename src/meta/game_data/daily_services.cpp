// The part of GameData that follows the calendar.

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/remote/config_providers.h"
#include "config/remote/remote_config_service.h"
#include "config/rewards/daily_login_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/premium_cards_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/quest_periods.h"
#include "domain/records/tower_record.h"
#include "domain/time/time_manager.h"
#include "domain/time/until_date.h"
#include "meta/daily_login/daily_login_runtime.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/quests/quest_manager.h"
#include "meta/seven_days/seven_day_controller.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/popup_utility.h"

namespace {

// Marks a login total that has yet to be worked out; FixDataLogin looks for it.
constexpr int kUncounted = -1;

const TimeManager& GameClock() { return TimeManager::Instance(); }

RecordSlot<DailyLoginRoammingData>& Logins() { return PlayerData::Manager().DailyLoginRoammingData; }

// Compares addresses, so callers must pass the calendar inside the record; a copy of the weekly
// one would be named monthly.
std::string_view NameOf(const DailyLoginUserData& calendar) {
  return &calendar == &Logins()->weekly ? "weekly login" : "monthly login";
}

// A start of 0 means that the calendar has not begun, and it then begins today. A start already
// set is not replaced but goes through PullBack, so this can be called repeatedly.
void StartCalendar(DailyLoginUserData& calendar) {
  const int64_t today = GameClock().StartTimeOfDaySeconds();
  if (calendar.timeStart == 0) {
    calendar.timeStart = today;
    Periods::Start(NameOf(calendar));
    Logins().Save();
  }
  Periods::PullBack(NameOf(calendar), calendar.timeStart, today);
}

/// Wherever a wrong clock has moved it to, the next reward is due today.
void GoOn(DailyLoginUserData& calendar) {
  // Once today's reward is taken, the next one isn't due today, so the start stays. Otherwise,
  // with 3 rewards taken, the start must lie at least 3 days back, which puts the fourth on today.
  // The minimum only ever moves the start earlier, so a player who missed days keeps the earlier
  // start.
  if (calendar.claimedToDay) return;
  const int64_t taken = std::ranges::count_if(calendar.Days, [](const auto& day) { return !day.CanClaim(); });
  const int64_t start = GameClock().StartTimeOfDaySeconds() - taken * TimeManager::TIME_SECONDS_OF_DAY;
  calendar.timeStart = std::min(calendar.timeStart, start);
}

/// Whether all its rewards are taken and its days are over, which a clock that was ahead can put in another order.
bool IsFinished(DailyLoginUserData& calendar) {
  // The zero test comes first, so StartCalendar below can't begin a new calendar and merely
  // corrects the start. Taking the last reward is not enough: with seven days, the day count since
  // the start must also have reached 7.
  if (calendar.timeStart == 0 || !calendar.IsClaimAll()) return false;
  StartCalendar(calendar);
  return TimeManager::DayFromTime(GameClock().NowInSeconds() - calendar.timeStart) >= std::ssize(calendar.Days);
}

// Pairs saved day i with row i, so reordering a table's rows would attach a saved claim to another
// reward.
std::vector<DailyLoginRuntime> DaysOf(DailyLoginUserData& calendar, const std::vector<DailyLoginConfig>& rows) {
  std::vector<DailyLoginRuntime> days(rows.size());
  for (int i = 0; i < std::ssize(rows); ++i) days[i].SetData(calendar.GetWeeklyDay(i), rows[i], calendar);
  return days;
}

/// Begins the day's or week's quests, with the points that they pay and the chests that those open. False if they run
/// already.
template <class Record>
bool BeginQuests(CategoryQuestRuntime& quests, QuestCategoryType kind, RecordSlot<Record>& chests, ItemType points,
                 int64_t periodEnd) {
  // Without the server's time nothing is reset, and the caller gets the same false as for quests
  // that already run.
  if (!GameClock().IsSyncedTimeWithServer) return false;
  // A reference into the currency record, so setting it to 0 below empties the saved balance.
  // Chests and points are reset together, since points left over would count towards the new
  // period's chests.
  int64_t& earned = PlayerData::Manager().CurrencyRoammingData->GetCurrency(points).value;
  if (!Periods::BeginsQuests(kind, chests->timeRefreshQuest, periodEnd, chests->chestClaimed, earned)) return false;
  chests->Clear();
  chests.Save();
  earned = 0;
  PlayerData::Manager().CurrencyRoammingData.Save();
  quests.ResetQuests();
  quests.SetData(true, 0);
  return true;
}

}  // namespace

// Sleeps until one second past the end of the day. HandleNextTime then starts the next wait, which
// keeps the chain going from day to day. The features' NewDay runs twice on this path, here and
// inside HandleNextTime, so it has to bear repetition.
Task<> GameData::DelayNewDay() {
  const CancelToken token = _cancellationNewDay.Renew() | DestroyToken();
  co_await UntilDate(GameClock().EndTimeOfDaySeconds() + 1, token);
  NewDay();
  HandleNextTime();
  Bus::Publish(::NewDay{});
  Bus::Publish(OnRefreshMainMenu{});
}

void GameData::NewDay() {
  CheckAndRefreshPremiumCardsGemFree();
  for (const auto& feature : Features) feature->NewDay();
}

void GameData::HandleNextTime() {
  InitServices();
  Bus::Publish(RefreshNoti{});
  NewDay();
  DelayNewDay().Forget();
}

void GameData::RefreshDailyLogin() {
  const int64_t dayEnd = GameClock().EndTimeOfDaySeconds();
  if (!GameClock().IsSyncedTimeWithServer) return;
  // Later calls on the same day stop here, so a login isn't counted twice.
  if (!Periods::Begins("logins", Logins()->timeRefreshDayLogin, dayEnd)) return;
  Logins().Update([](DailyLoginRoammingData& logins) {
    ++logins.TotalDayLogin;
    ++logins.CountDayLogin;
    if (IsFinished(logins.weekly)) logins.NewDay();
  });
  // Comes after the update so that the quest receives the new total.
  TriggerQuest(QuestType::DailyLogin, Logins()->TotalDayLogin);
  CheckAndRefreshDailyLogin(Logins()->weekly);
  // A finished calendar has just been emptied, and its days with it.
  if (!WeeklyDatas.empty()) InitDailyLoginWeekly();
}

void GameData::CheckAndRefreshDailyLogin(DailyLoginUserData& userData) {
  if (!GameClock().IsSyncedTimeWithServer) return;
  const int64_t dayEnd = GameClock().EndTimeOfDaySeconds();
  // Read before Begins gets the field, since the old value is needed afterwards. A 0 means that no
  // day was recorded before, so there is no ended day to announce and no finished calendar to
  // restart.
  const int64_t lastDayEnd = userData.timeRefresh;
  if (!Periods::Begins(NameOf(userData), userData.timeRefresh, dayEnd, userData.claimedToDay)) return GoOn(userData);
  if (lastDayEnd > 0) {
    Bus::Publish(LoginDayEnds{});
    if (IsFinished(userData)) {
      // The zero makes StartCalendar below take today as the new start. The raised loop count
      // makes InitDailyLoginWeekly switch to the loop rewards.
      userData.timeStart = 0;
      userData.ResetDay();
      ++Logins()->CurrentLoop;
      StartCalendar(userData);
    }
    // Must be cleared before GoOn, which returns at once while it is set and would leave the start
    // uncorrected.
    userData.claimedToDay = false;
  }
  GoOn(userData);
  Log::Info("CheckAndRefreshDailyLogin 6 {} = {}", lastDayEnd, dayEnd);
  Logins().Save();
}

void GameData::InitDailyLogin() {
  if (CanShowButtonDailyLogin()) InitDailyLoginWeekly();
}

void GameData::InitDailyLoginWeekly() {
  StartCalendar(Logins()->weekly);
  // Has to precede the choice of rewards: it may finish the calendar and raise CurrentLoop, and
  // the day list should be built from the state after that.
  CheckAndRefreshDailyLogin(Logins()->weekly);
  const auto table = ConfigUtils::GetDatabase<DailyLoginScriptableObject>();
  const auto variant = _remoteConfig->GetValue("newbie_reward");
  // A remote value of 1 picks table B; another value, or none, picks A. Neither matters once a
  // loop is complete, because weeklyLoop is then used.
  const auto& firstWeek = variant && variant->Int() == 1 ? table->weeklyB : table->weeklyA;
  WeeklyDatas = DaysOf(Logins()->weekly, Logins()->CurrentLoop > 0 ? table->weeklyLoop : firstWeek);
  TriggerQuest(QuestType::DailyLogin, Logins()->TotalDayLogin);
}

void GameData::InitDailyLoginMonthhly() {
  // The monthly calendar waits until the weekly one is no longer active.
  if (!GameClock().IsSyncedTimeWithServer || Logins()->IsActiveWeekly()) return;
  StartCalendar(Logins()->monthly);
  MonthlyDatas = DaysOf(Logins()->monthly, ConfigUtils::GetDatabase<DailyLoginScriptableObject>()->monthly);
  CheckAndRefreshDailyLogin(Logins()->monthly);
}

bool GameData::CanShowButtonDailyLogin() const { return Utils::IsUnlockFeature(EFeature::Daily_Login); }

// False as long as WeeklyDatas is empty, so InitDailyLoginWeekly must have run before a reward can
// show as claimable.
bool GameData::CanClaimDailyLoginWeekly() const {
  return PopupUtility::IsInitTimeServer(false) && std::ranges::any_of(WeeklyDatas, &DailyLoginRuntime::CanClaim);
}

// The login trigger fires only when the quests were just reset, and passes 1, not the lifetime
// total, because a daily quest counts from the new day.
void GameData::InitDailyQuest() {
  if (BeginQuests(questManager->DailyQuest, QuestCategoryType::DailyQuest, PlayerData::Manager().DailyQuestRoammingData,
                  ItemType::DailyQuestPoint, GameClock().EndTimeOfDaySeconds())) {
    TriggerQuest(QuestType::DailyLogin, 1);
  }
}

void GameData::InitWeeklyQuest() {
  BeginQuests(questManager->WeeklyQuest, QuestCategoryType::WeeklyQuest, PlayerData::Manager().WeeklyQuestRoammingData,
              ItemType::WeeklyQuestPoint, GameClock().GetEndTimeOfWeekSeconds());
}

void GameData::CheckAndInitSevenDay() {
  if (!GameClock().IsSyncedTimeWithServer || !Utils::IsUnlockFeature(EFeature::Seven_Day)) return;
  PlayerData& player = PlayerData::Manager();
  int64_t& start = player.SevenDayRoammingData->timeStart;
  // The reference writes straight into the record. The first start is put at the beginning of the
  // day, so the day of unlocking counts as a whole day.
  if (start < 1) {
    start = GameClock().StartTimeOfDaySeconds();
    Periods::Start("seven days");
  }
  Periods::PullBack("seven days", start, GameClock().StartTimeOfDaySeconds());
  SevenDay->IsInitialized(questManager->GetCategoryQuestRuntime(QuestCategoryType::SevenDay)->GetQuests());
  // These triggers pass present totals, so levels, worlds and floors reached before the feature
  // unlocked are reported to its quests too. They follow the setup of SevenDay with its quest
  // list.
  TriggerQuest(QuestType::DailyLogin, Logins()->TotalDayLogin);
  TriggerQuest(QuestType::LevelAccount, player.AccountRoamingData->Level());
  TriggerQuest(QuestType::CleanWorldCampaing, player.CampaignRoammingData->WorldUnlock);
  TriggerQuest(QuestType::CleanFloorTower, player.TowerRoammingData->TowerData.GetCurrentWorld().WorldId);
  TriggerQuest(QuestType::AnyLevelEquipment, player.InventoryRoammingData->GetMaxLevelSlot());
  questManager->TriggerQuestEquipEquipmentRarityPlus();
}

// The free gem becomes claimable again when a new day begins by the server's time; until then the
// claim stands, and nothing is saved.
void GameData::CheckAndRefreshPremiumCardsGemFree() {
  auto& cards = PlayerData::Manager().PremiumCardsRoamingData;
  if (!GameClock().IsSyncedTimeWithServer) return;
  if (!Periods::Begins("gem", cards->TimeRefresh, GameClock().EndTimeOfDaySeconds(), cards->IsClaimedGemFree)) return;
  cards->IsClaimedGemFree = false;
  cards.Save();
}

// Fills in the login total from the seven-day start, for a record that still holds the marker. No
// start gives 0, which ends the search for good. A start in the future can give, say, -4, which is
// raised to -1; the marker thus remains, and a later call tries again.
void GameData::FixDataLogin() {
  if (Logins()->TotalDayLogin != kUncounted) return;
  const int64_t start = PlayerData::Manager().SevenDayRoammingData->timeStart;
  const int days = start == 0 ? 0 : TimeManager::DayFromTime(GameClock().NowInSeconds() - start);
  Logins()->TotalDayLogin = std::max(days, kUncounted);
  Logins().Save();
}
