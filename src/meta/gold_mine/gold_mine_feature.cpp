/*
 * Connects the gold mine and its gold rush event to the menu. The two features create their
 * controllers in Inject and store them in GameData, then refresh them whenever the services start.
 * When the menu is shown, the event's feature may queue a popup that announces the rush. The
 * button and the badge rules only read from those controllers, which they get from the scope or
 * through the badge.
 */
#include "config/core/config_constants.h"
#include "config/shop/iap_product_ids.h"
#include "domain/player/player_data.h"
#include "domain/records/gold_mine_records.h"
#include "meta/game_data/game_data.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/gold_mine/gold_mine_controller.h"
#include "meta/live_events/season_event_button.h"
#include "meta/menu_feature.h"
#include "meta/notifications/notify_item.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/premium_card_runtimes.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

/// Gives the gold mine its controller, and the player the day's tickets for it.
class GoldMineFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    // The base goes first, as gameData comes from it and is used below.
    MenuFeature::Inject(scope);
    iapController = scope.Resolve<IAPController>();
    Provide(gameData->GoldMine, std::make_shared<GoldMineController>());
  }
  void Initialize(bool force) override {
    gameData->GoldMine->Init(gameData);
    // Looked up again with each Initialize, so the controller does not hold on to a bundle from
    // before a reload.
    gameData->GoldMine->SweepBundle =
        iapController->GetBundleRuntime<GoldMineSweepCardBundleRuntime>(IAPProductIds::GoldMineSweepCard);
  }
  void InitServices() override {
    gameData->GoldMine->SweepBundle->Update();  // One that has run out brings no tickets.
    // Filling up asks for the ticket limit, which is 3 with an active card and 1 without. The card
    // must therefore be brought up to date before this.
    gameData->GoldMine->NewDay();
  }

 private:
  Ref<IAPController> iapController;
};

/// Tells of the gold rush when it has begun.
class NotifyPopupEventGoldMineX2 : public Object, public INotifyPopup {
 public:
  void Inject(Scope& scope) override { rush = scope.Resolve<EventGoldMineX2Controller>(); }
  int Priority() const override { return ConfigConstants::PriorityShowPopupEventGoldMineX2; }
  Task<> Action() override {
    // Asked again when the popup's turn comes, since the season can end while it waits in the
    // queue.
    if (!rush->CanShowButtonInMainMenu()) co_return;
    ZQAnalyticsService::product_show(ZQAnalyticsServiceSource::ProductShowTypeAutoShow, ButtonClick::gold_mine_x2,
                                     ToText(rush->TimeRemainSeason()));
    co_await ShowPopupUntilClosed("PopupOpenEventGoldMineX2");
  }

 private:
  Ref<EventGoldMineX2Controller> rush;
};

/// The gold rush in the menu.
class EventGoldMineX2Feature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    Provide(gameData->EventGoldMineX2, std::make_shared<EventGoldMineX2Controller>());
  }
  void InitServices() override { gameData->EventGoldMineX2->CheckAndResetEvent(); }
  void OnMenuShown() override {
    EventGoldMineX2Controller& rush = *gameData->EventGoldMineX2;
    // The event is brought up to date before the record is read, so the mark that the popup was
    // shown is the current season's and not the last one's.
    rush.CheckAndResetEvent();
    const bool isNew = !PlayerData::Manager().EventGoldMineX2RoammingData->showedPopupMainMenu;
    if (isNew && rush.CanShowButtonInMainMenu()) QueueNotify<NotifyPopupEventGoldMineX2>();
  }
};

// GameData creates features by these names, so each must also stand in the list in
// feature_order.cpp, or it is only reported in the log.
REGISTER_TYPE(GoldMineFeature)
REGISTER_TYPE(EventGoldMineX2Feature)

/// The way in to the gold rush.
class EventGoldMineX2Button : public SeasonEventButton {
 public:
  EventGoldMineX2Button() : SeasonEventButton("gold_mine_x2") {}
  // Fills the button's event with the same controller that the feature has provided, so both go by
  // one season.
  void Inject(Scope& scope) override { event = scope.Resolve<EventGoldMineX2Controller>(); }
};

REGISTER_COMPONENT(EventGoldMineX2Button)

namespace {

// The mine's badge lights for a ticket in hand or for an ad trip not yet used. With 0 tickets it
// therefore still shows until the day's ad has been watched. The rush leaves the answer to its
// controller, which asks the pass.
const BadgeRules kBadges{
    {NotiType::GoldMine, EFeature::GoldMine,
     [](const UINoti& badge) {
       const GoldMineController& mine = *badge.Service<GoldMineController>();
       return mine.Tickets() > 0 || mine.CanShowAds();
     }},
    {NotiType::GoldMineX2, EFeature::EventGoldMineX2,
     [](const UINoti& badge) { return badge.Service<EventGoldMineX2Controller>()->CanShowNoti(); }},
};

}  // namespace
