/*
 * Keeps the player's record in step with the announced season and counts the days on which the
 * player comes. When record and season differ, EnterSeason swaps the record and the quest lists,
 * makes the offers anew, counts today and refills the quests. The offers are bound to entries of
 * the record, so Forget has to run before the record is replaced and ReInit after it.
 */
#include "meta/live_events/season_event.h"

#include <algorithm>

#include "config/shop/products.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/quest_record.h"
#include "domain/records/season_event_records.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"

void SeasonEvent::Inject(Scope& scope) { questManager = scope.Resolve<QuestManager>(); }

void SeasonEvent::Initialize() {
  // Comes first because ReInit may leave offers alone that it finds in place, and those would
  // still count in the replaced record.
  Forget();
  ReInit();
}

int SeasonEvent::ConfigId() const { return HasConfigServer() ? ConfigServer().ServerData->ConfigId : 0; }

void SeasonEvent::SaveData() const { Slot().Save(); }

void SeasonEvent::EnterSeason(const BaseServerData& season) {
  if (IsInSeason(season)) return;
  TurnSeason(season);
  ReInit();
  RefreshQuestDailyLogin();
  // Follows the login day, so that the trigger at its end tells the quests a count that includes
  // today.
  InitQuest();
  // Windows of the event that are open still show that season.
  Bus::Publish(ChangeCurrency{});
}

// With a stored start, a record of season 5 still fits an announced 4 that has the same start, but
// not a 6 or another start. Without one, the numbers have to be equal.
bool SeasonEvent::IsInSeason(const BaseServerData& season) const {
  // A lower number with the same start is the same season, which the back end counts anew.
  return TimeStartEvent() ? *TimeStartEvent() == season.StartTime() && Record().seasonId >= season.IndexSeason()
                          : Record().seasonId == season.IndexSeason();
}

void SeasonEvent::TurnSeason(const BaseServerData& season) {
  QuestRoammingData& quests = *PlayerData::Manager().QuestRoammingData;
  // Record and lists are copied before the reset below changes the live ones.
  Json record = Slot().Copy();
  std::vector<QuestCategoryUserData> lists = quests.ListsOf(rules.quests);
  const bool isKnown = Periods::Enter(Slot().DataKey(), Record().seasonId, season.IndexSeason(), record, lists);
  Forget();
  StartSeason(season.IndexSeason());
  // Also those of the set that comes, which an earlier season has left.
  quests.ClearQuestCategory(rules.quests);
  questManager->GetCategoryQuestRuntime(rules.quests)->ResetQuests();
  // For a known season the player goes on with the record and lists from Enter instead of starting
  // at zero.
  if (isKnown) {
    Slot().Restore(record);
    quests.PutBack(lists);
  }
  // Set after Restore, so that the announced start has the last word. IsInSeason compares with it
  // next time.
  if (TimeStartEvent()) *TimeStartEvent() = season.StartTime();
  SaveData();
}

void SeasonEvent::InitQuest() {
  CategoryQuestRuntime& list = *questManager->GetCategoryQuestRuntime(rules.quests);
  list.Clear();
  list.SetData(Utils::IsUnlockFeature(feature), ConfigId());
  ((*questManager).*rules.triggerQuests)();
}

void SeasonEvent::CountLoginDay() {
  RefreshQuestDailyLogin();
  ((*questManager).*rules.triggerQuests)();
}

// Packs of type IAP keep their count for the season, as RefreshDailyBundles skips them.
bool SeasonEvent::IsDaily(const EventBundleConfig& bundle) const { return bundle.rewardType != RewardType::IAP; }

void SeasonEvent::RefreshDailyBundles() {
  const int64_t dayEnd = TimeManager::Instance().EndTimeOfDaySeconds();
  for (const EventBundleConfig& bundle : Bundles()) {
    if (!IsDaily(bundle)) continue;
    ValueUserData& bought = Record().GetBundleUserData(bundle.bundleId);
    // A pack without an end of its own takes that of the last login day.
    if (bought.timeEnd < 1) bought.timeEnd = Record().timeDailylogin;
    const std::string name = fmt::format("{}_{}", Slot().DataKey(), bundle.bundleId);
    if (Periods::Begins(name, bought.timeEnd, dayEnd, bought.value)) bought.value = 0;
  }
}

void SeasonEvent::RefreshQuestDailyLogin() {
  SeasonEventUserData& record = Record();
  // Stands before the check below, so packs renew even while no login day can be counted.
  RefreshDailyBundles();
  // A day between two seasons counts for neither: what a pass has reached is paid as the next one begins.
  if (TimeRemainSeason() <= 0 || !Utils::IsUnlockFeature(feature)) return;
  const std::string name = fmt::format("{}_login", Slot().DataKey());
  if (!Periods::Begins(name, record.timeDailylogin, TimeManager::Instance().EndTimeOfDaySeconds())) return;
  // Raised before OnLoginDay, which may read it. A missed day is simply not counted; nothing here
  // sets the number back.
  ++record.amountDailylogin;
  OnLoginDay();
  SaveData();
}

Task<> SeasonEvent::OpenWindow() {
  ReInit();
  return ScreenNavigator::ContainerManager()->LoadScreenAsync(rules.screen);
}

void SeasonEvent::AddExchangeItems(const std::vector<ExchangeItemConfig>& offers, ItemType currency,
                                   const std::string& source) {
  // Appends without clearing, so a caller that can run twice has to check for offers first, as the
  // lottery's ReInit does.
  for (const ExchangeItemConfig& row : offers) exchangeItems.push_back(MakeExchangeItem(row, currency, source));
}

// Needs an announced season, because ServerData is dereferenced for the end time. The offer also
// keeps a pointer to this event for saving, so it must not be used after the event is gone.
std::shared_ptr<ExchangeItemController> SeasonEvent::MakeExchangeItem(const ExchangeItemConfig& offer,
                                                                      ItemType currency,
                                                                      const std::string& source) const {
  const auto item = std::make_shared<ExchangeItemController>();
  item->Init(offer.exchangeItemId, Record().GetExchangeUserData(offer.exchangeItemId), offer, source, currency);
  item->SaveAction = [this] { SaveData(); };
  // Another season may follow at once.
  item->SecondsLeft = [end = ConfigServer().ServerData->EndTime()] {
    return end - TimeManager::Instance().NowInSeconds();
  };
  return item;
}

void SeasonEvent::CancelAllCtsExchangeItem() {
  for (const auto& offer : exchangeItems) offer->CancelCts();
}

bool SeasonEvent::CanShowNotiExchangeShop() const {
  return std::ranges::any_of(exchangeItems, [](const auto& offer) { return offer->CanExchange(); });
}
