/*
 * Connects the newcomers' event to the menu: it creates the controller, announces the event, and
 * supplies the menu entry, the jump target and the badges. The controller exists from Initialize
 * on but gets its quests at a later menu refresh, so Announce first asks whether it is available.
 * Entry and badges look the controller up in the game data at each call, so Initialize must have
 * run before them.
 */
#include "config/core/config_constants.h"
#include "domain/player/player_data.h"
#include "domain/records/quest_chest_records.h"
#include "meta/game_data/game_data.h"
#include "meta/menu_feature.h"
#include "meta/notifications/notify_item.h"
#include "meta/seven_days/seven_day_controller.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/menu/menu_entry.h"

/// Tells of the event when it has begun.
class NotifyPopupSevenDay : public Object, public INotifyPopup {
 public:
  int Priority() const override { return ConfigConstants::PriorityShowPopupEventSevenDay; }
  Task<> Action() override {
    // Set before waiting for the popup to close, so Announce does not queue another one in the
    // meantime.
    PlayerData::Manager().SevenDayRoammingData->showedPopupMainMenu = true;
    ZQAnalyticsService::product_show(ZQAnalyticsServiceSource::ProductShowTypeAutoShow, "event_sevenday",
                                     ToText(SevenDayController::GetTimeRemain()));
    co_await ShowPopupUntilClosed("PopupOpenSevenDay");
  }
};

/// The newcomers' event in the menu.
class SevenDayFeature : public MenuFeature {
 public:
  void Initialize(bool force) override {
    // Each call starts over with a controller whose IsInit is false, so the next menu refresh asks
    // for its setup again.
    gameData->SevenDay = std::make_shared<SevenDayController>(gameData->questManager);
  }
  void OnMenuRefresh() override {
    // Tried at every refresh, because the setup does nothing while the clock is not synced.
    if (!gameData->SevenDay->IsInit) gameData->CheckAndInitSevenDay();
  }
  void OnMenuShown() override { Announce(); }
  void OnLevelInMenu() override { Announce(); }

 private:
  void Announce() const {
    const bool isNew = !PlayerData::Manager().SevenDayRoammingData->showedPopupMainMenu;
    // Available is the part that checks IsInit, so nothing is announced until the quests are
    // sorted in.
    if (isNew && gameData->SevenDay->Available() && gameData->SevenDay->CanShowButtonInMainMenu()) {
      QueueNotify<NotifyPopupSevenDay>();
    }
  }
};

REGISTER_TYPE(SevenDayFeature)

namespace {

SevenDayController& Event(const UINoti& badge) { return *badge.Service<GameData>()->SevenDay; }

const MenuEntryRule kEntry{"SevenDay",
                           [](Scope& scope) { return scope.Resolve<GameData>()->SevenDay->CanShowButtonInMainMenu(); }};

const GotoTargets kTargets{{.type = GotoType::SevenDay, .feature = EFeature::Seven_Day, .modal = "PopupSevenDay"}};

// Rules for a single day take it from the badge's id, the others look at the whole event. The last
// rule tests the day itself, because CanShowNotiQuest with a day, unlike the one without, does not
// leave out days to come.
const BadgeRules kBadges{
    {NotiType::SevenDayReward, EFeature::Seven_Day,
     [] { return PlayerData::Manager().SevenDayRoammingData->CanClaimChest(); }},
    {NotiType::SevenDayCompleteQuest, EFeature::Seven_Day,
     [](const UINoti& badge) { return Event(badge).CanShowNotiQuest(); }},
    {NotiType::SevenDayNewDay, EFeature::Seven_Day,
     [](const UINoti& badge) { return Event(badge).UnlockNewDay(badge.id); }},
    {NotiType::SevenDayNewDayAll, EFeature::Seven_Day, [](const UINoti& badge) { return Event(badge).UnlockNewDay(); }},
    {NotiType::SevenDayCompleteQuestDay, EFeature::Seven_Day,
     [](const UINoti& badge) { return Event(badge).CanShowNotiQuest(badge.id) && Event(badge).IsUnlockDay(badge.id); }},
};

}  // namespace
