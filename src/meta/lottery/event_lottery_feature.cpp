#include "meta/live_events/season_event_button.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/menu_feature.h"
#include "meta/passes/game_pass.h"
#include "platform/core/scope.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

/// The lottery in the menu.
class EventLotteryFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    event = scope.Resolve<EventLotteryController>();
  }
  void Initialize(bool force) override { event->Initialize(); }
  void InitServices() override {
    event->CheckAndResetEvent();
    event->CountLoginDay();
  }

 private:
  Ref<EventLotteryController> event;
};

/// The way in to the lottery.
class EventLotteryButton : public SeasonEventButton {
 public:
  EventLotteryButton() : SeasonEventButton("lottery", /*countsDays=*/true) {}
  void Inject(Scope& scope) override { event = scope.Resolve<EventLotteryController>(); }
};

REGISTER_TYPE(EventLotteryFeature)
REGISTER_COMPONENT(EventLotteryButton)

namespace {

Ref<EventLotteryController> Event(const UINoti& badge) { return badge.Service<EventLotteryController>(); }

const BadgeRules kBadges{
    {NotiType::EventLotteryExchangShop, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiExchangeShop(); }},
    {NotiType::EventLotteryPass, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->LotteryPass()->CanShowNoti(); }},
    {NotiType::EventLotteryContinous, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiContinous(); }},
};

}  // namespace
