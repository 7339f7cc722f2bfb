/*
 * Connects the seasonal events to the shop and to the quests. Inject hands the purchase controller
 * a callback that adds the bundles of each event as products, and sets this object as the quest
 * manager's source of running events. The quests then ask through EventConfigId and
 * RunningStarEvent, which answer from the current server data and star event on each call.
 */
#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/season_event_records.h"
#include "meta/game_data/game_data.h"
#include "meta/live_events/event_bundles.h"
#include "meta/menu_feature.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/bundle_runtime_container.h"
#include "meta/shop/iap_controller.h"
#include "meta/star_event/event_star_controller.h"
#include "meta/star_event/event_star_pack.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_sources.h"

namespace {

// The event is chosen at compile time by a pointer to member, so each instance is a plain function
// without captures that can be handed to a bundle.
template <auto Record>
SeasonEventUserData& RecordOf() {
  return *(PlayerData::Manager().*Record);
}

/// 0 while none is known.
template <auto Event>
int64_t SeasonEnd() {
  // ServerData is null until a season has been received.
  const auto& season = ((*ServerManager::Instance()).*Event).ServerData;
  return season ? season->EndTime() : 0;
}

template <auto Record, auto Event>
void AddBundles(BundleRuntimeContainer& products, const std::vector<EventBundleConfig>& rows, const char* key) {
  for (const EventBundleConfig& row : rows) {
    // RecordOf and SeasonEnd are passed as functions and not as values, so a bundle can ask for
    // the present record and end time, even if it was made before the season was known. Bundle 3
    // of the dice event gets the key "event_dice_bundle_item_3".
    products.Add(std::make_shared<EventDiceBundleItemController>(row, RecordOf<Record>, SeasonEnd<Event>,
                                                                 Format(key, row.bundleId)));
  }
}

}  // namespace

/// What the live events share: it sells their packs, and tells the quests which events are on.
class LiveEventsFeature : public MenuFeature, public IQuestEvents {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    // The quest manager keeps a bare pointer, so this feature has to live as long as quests may
    // ask it.
    scope.Resolve<QuestManager>()->gameData = this;
    // The callback captures nothing and looks the shop table up itself, so it does not depend on
    // this object or on when it is run.
    scope.Resolve<IAPController>()->Join([](BundleRuntimeContainer& products) {
      const Ref<ShopScriptableObject> shop = ConfigUtils::GetDatabase<ShopScriptableObject>();
      AddBundles<&PlayerData::EventDiceRoammingData, &ServerManager::EventDice>(products, shop->eventDice,
                                                                                "event_dice_bundle_item_{0}");
      AddBundles<&PlayerData::EventLotteryRoammingData, &ServerManager::eventLottery>(products, shop->eventLottery,
                                                                                      "event_lottery_bundle_item_{0}");
      AddBundles<&PlayerData::EventSummerRoammingData, &ServerManager::eventSummer>(products, shop->eventSummer,
                                                                                    "event_summer_bundle_item_{0}");
      // Star packs have a runtime class of their own, which is given neither a record nor an end
      // time here.
      for (const EventStarBundleConfig& row : shop->eventStar)
        products.Add(std::make_shared<EventStarPackRuntime>(row));
    });
  }

  // No value means that the server manager does not exist or that it has no season for the event.
  std::optional<int> EventConfigId(QuestCategoryType event) override {
    const Ref<ServerManager> server = ServerManager::Instance();
    if (!server) return std::nullopt;
    // Whatever is neither dice nor lottery is answered with the summer season, so a further event
    // needs a branch of its own here.
    const auto& season = event == QuestCategoryType::EventDice      ? server->EventDice.ServerData
                         : event == QuestCategoryType::EventLottery ? server->eventLottery.ServerData
                                                                    : server->eventSummer.ServerData;
    return season ? std::optional(season->ConfigId) : std::nullopt;
  }

  std::optional<EventStarConfig> RunningStarEvent() override {
    // The configuration is copied into the result, so the caller holds nothing of the running
    // event.
    const auto event = gameData->EventStar->IsInEvent();
    return event ? std::optional(*event->Config) : std::nullopt;
  }
};

REGISTER_TYPE(LiveEventsFeature)
