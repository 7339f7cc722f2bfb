/*
 * Keeps the star events in step with the schedule that ServerManager holds.
 * EventStarControllerCollection builds a controller for each active season and passes Init and
 * NewDay on to it, and the controller brings its quests, exchanges, season data and balances in
 * line. Season data and balances live in PlayerData, so controllers can be dropped and built
 * again. GrantBonus pays shards to the first event that is running.
 */
#include "meta/star_event/event_star_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/live_events/star_table.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/quest_periods.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/iap_controller.h"
#include "meta/star_event/event_star_pack.h"
#include "platform/core/scope.h"
#include "server/title/server_manager.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

auto& Records() { return PlayerData::Manager().EventStarRoammingData; }

/// Null until the back end's schedule has been read.
std::shared_ptr<std::vector<EventStarConfig>> Schedule() {
  const Ref<ServerManager> server = ServerManager::Instance();
  return server ? server->EventStar.GetData() : nullptr;
}

}  // namespace

EventStarController::EventStarController(std::shared_ptr<const EventStarConfig> config)
    : Config(std::move(config)), MainQuest(CurrentType()), Exchanges(CurrentType()) {}

void EventStarController::Inject(Scope& scope) {
  questManager = scope.Resolve<QuestManager>();
  gameData = scope.Resolve<IGameData>();
}

EventStarSeasonUserData& EventStarController::UserData() const { return Records()->GetEvent(CurrentType()); }

int64_t EventStarController::TimeRemain() const {
  return Config->EndDate.ToUnixSeconds() - TimeManager::Instance().NowInSeconds();
}

// The end itself is excluded: with an EndDate of 1000 the event still runs at 999, when one second
// remains, but not at 1000.
bool EventStarController::IsActivatableEvent() const {
  const bool hasBegun = TimeManager::Instance().NowInSeconds() >= Config->StartDate.ToUnixSeconds();
  return Config->IsActive && hasBegun && TimeRemain() >= 1;
}

// An event that cannot run is shut down and not refreshed. A stored season id that differs from
// the configured one means a new season, so the old one is closed first. TimeStartEvent is written
// after DeactiveEvent because TurnSeason may replace the whole season data.
void EventStarController::Init() {
  if (!IsActivatableEvent()) return DeactiveEvent();
  if (UserData().SeasonId != Config->SeasonId) {
    DeactiveEvent();
    UserData().TimeStartEvent = Config->StartDate.ToUnixSeconds();
    // Otherwise the next start would take the season for a new one again, and its stardust with it.
    Records().Save();
  }
  Refresh();
}

// Season data and balances turn over only when the season id differs, so an event that has merely
// ended keeps its tokens and shards until another season comes.
void EventStarController::DeactiveEvent() {
  if (const auto ads = gameData->GetAdsRuntime(AdsType::EventStar)) ads->Reset();
  questManager->EventStar.SetConfig(*Config);
  questManager->EventStar.EndSeason();
  EventStarSeasonUserData& season = UserData();
  if (season.SeasonId != Config->SeasonId) TurnSeason(season);
  MainQuest.Clear();
}

// Enter is given copies, and the stored season takes them over only if it returns true. Otherwise
// both balances drop to zero, so 120 tokens and 30 shards become 0 and 0. Both are written in one
// Update under this event's ID(), which leaves the balances of other events alone.
void EventStarController::TurnSeason(EventStarSeasonUserData& season) const {
  auto& wallet = PlayerData::Manager().CurrencyRoammingData;
  const auto balance = [&](ItemType item) { return wallet->GetQuantityCurrency(item, ID()); };
  EventStarSeasonUserData progress = season;
  int64_t tokens = balance(ItemType::EventStarToken);
  int64_t shards = balance(ItemType::EventStarShard);
  if (Periods::Enter(fmt::format("{}_{}", Records().DataKey(), ID()), season.SeasonId, Config->SeasonId, progress,
                     tokens, shards)) {
    season = progress;
  } else {
    season.CheckAndResetEvent(Config->SeasonId);
    tokens = shards = 0;
  }
  wallet.Update([&](CurrencyRoammingData& record) {
    record.SetCurrency(ItemType::EventStarToken, tokens, ID());
    record.SetCurrency(ItemType::EventStarShard, shards, ID());
  });
}

void EventStarController::Refresh() {
  questManager->EventStar.SetConfig(*Config);
  MainQuest.Init();
  Exchanges.Init();
  for (const auto& tier : Exchanges.TierExchanges) {
    // The offer asks the controller for the time at each call instead of keeping a number that
    // would go stale. This follows Exchanges.Init so that it reaches the offers Init leaves in
    // place.
    for (const auto& offer : tier->Exchanges) offer->SecondsLeft = [self = Ref(this)] { return self->TimeRemain(); };
  }
  questManager->GetCategoryQuestRuntime(QuestCategoryType::EventStarDaily, ID())
      ->Trigger(QuestType::EventStarDailyLogin, UserData().amountDailyLogin);
}

// The login count rises before Refresh, which passes it to the daily login quest: a count of 3
// becomes 4, and 4 is triggered. ResetQuests comes earlier still, so the trigger counts for the
// new day.
void EventStarController::NewDay() {
  if (!IsActivatableEvent()) return;
  ++UserData().amountDailyLogin;
  questManager->GetCategoryQuestRuntime(QuestCategoryType::EventStarDaily, ID())->ResetQuests();
  questManager->SetTriggerEventStar();
  Refresh();
  Records().Save();
}

void EventStarControllerCollection::Inject(Scope& scope) { resolver = scope; }

void EventStarControllerCollection::Init() {
  Controllers.clear();
  const auto schedule = Schedule();
  hasSchedule = schedule != nullptr;
  if (!schedule) return;
  for (const EventStarConfig& season : *schedule) {
    if (!season.IsActiveEvent()) continue;
    // The pointer aims at one season but shares ownership of the whole schedule, so the config
    // stays valid even if ServerManager lets go of that schedule.
    Controllers.push_back(
        std::make_shared<EventStarController>(std::shared_ptr<const EventStarConfig>(schedule, &season)));
    Controllers.back()->Inject(*resolver);
  }
  for (const auto& controller : Controllers) controller->Init();
  // NewDay calls Init when it finds an unknown season. The two do not go round endlessly, since
  // the active seasons have just been given controllers.
  NewDay();

  const Ref<IAPController> offers = resolver->Resolve<IAPController>();
  for (const auto& controller : Controllers) {
    for (const EventStarBundleConfig* row : offers->Config->GetEventStarsEventBundle(controller->CurrentType())) {
      controller->Packs.push_back(offers->GetBundleRuntime<EventStarPackRuntime>(row->Configs.productId));
    }
  }
}

bool EventStarControllerCollection::HasNewSeason() const {
  const auto schedule = Schedule();
  return schedule && std::ranges::any_of(*schedule, [this](const EventStarConfig& season) {
           const auto isKnown = [&](const auto& event) {
             return event->ID() == season.ID && event->Config->SeasonId == season.SeasonId;
           };
           return season.IsActiveEvent() && std::ranges::none_of(Controllers, isKnown);
         });
}

void EventStarControllerCollection::ReInit() {
  if (!hasSchedule) return Init();  // It may have arrived by now.
  for (const auto& controller : Controllers) controller->Init();
  NewDay();
}

// Init runs NewDay itself, so the first return keeps the day from being handled twice. NextDay
// comes last, once the controllers have handled the day that timeRefreshDay was checked for.
void EventStarControllerCollection::NewDay() {
  if (HasNewSeason()) return Init();
  if (!hasSchedule) return;
  const int64_t dayEnd = TimeManager::Instance().EndTimeOfDaySeconds();
  if (!Periods::BeginsQuests(QuestCategoryType::EventStarDaily, Records()->timeRefreshDay, dayEnd)) return;
  for (const auto& controller : Controllers) controller->NewDay();
  Records().Update([](EventStarRoammingData& record) { record.NextDay(); });
}

std::shared_ptr<EventStarController> EventStarControllerCollection::IsInEvent() const {
  const auto found = std::ranges::find_if(Controllers, [](const auto& event) { return event->IsActivatableEvent(); });
  return found == Controllers.end() ? nullptr : *found;
}

// Shards are booked under the event's ID(), the same key under which TurnSeason resets them. An
// activity without an entry in the bonus table pays nothing.
void EventStarControllerCollection::GrantBonus(std::string_view activity, const std::string& source) const {
  const auto event = IsInEvent();
  if (!event || !Utils::IsUnlockFeature(EFeature::EventStar)) return;
  const EventStarBonusRewardType* bonus =
      ConfigUtils::GetDatabase<EventStarScriptableObject>()->GetBonusRewardType(activity);
  if (!bonus) return;
  Utils::AddRewards(MakeItem(ItemType::EventStarShard, bonus->Reward.quantity, event->ID()), source,
                    {.showPopup = false});
}
