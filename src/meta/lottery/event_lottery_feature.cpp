/*
 * Connects the lottery to the menu. The feature passes start-up on to the controller, the button
 * leads into the event, and the badge rules ask the controller or the ticket balance whether
 * something is waiting for the player.
 */
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "meta/live_events/season_event_button.h"
#include "meta/live_events/season_event_feature.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/passes/game_pass.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

/// The lottery in the menu.
class EventLotteryFeature : public SeasonEventFeature<EventLotteryController> {};

/// The way in to the lottery.
class EventLotteryButton : public SeasonEventButton {
 public:
  // Even in a running season the button stays hidden until the clock is synced with the server.
  EventLotteryButton() : SeasonEventButton("lottery", /*waitsForClock=*/true) {}
  // Sets the base class's event, which its click and refresh use without a check.
  void Inject(Scope& scope) override { event = scope.Resolve<EventLotteryController>(); }
};

REGISTER_TYPE(EventLotteryFeature)
REGISTER_COMPONENT(EventLotteryButton)

namespace {

// Looked up through the badge at each call, so the static rules hold no controller.
Ref<EventLotteryController> Event(const UINoti& badge) { return badge.Service<EventLotteryController>(); }

auto HasTickets(int count) {
  // The count is captured by value because the lambda outlives this call. HasTickets(10) holds at
  // 10 tickets, not at 9.
  return [count] {
    return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::EventLotteryCurrency) >= count;
  };
}

const BadgeRules kBadges{
    {NotiType::EventLotteryExchangShop, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiExchangeShop(); }},
    {NotiType::EventLotteryPass, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->LotteryPass()->CanShowNoti(); }},
    {NotiType::EventLotteryContinous, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiContinous(); }},
    {NotiType::EventLotterySpin1, EFeature::None, HasTickets(1)},
    {NotiType::EventLotterySpin10, EFeature::None, HasTickets(10)},
};

}  // namespace
