/*
 * Ties the dice event to the main menu: its announcement, its button, its go-to target and its
 * badges. When the menu appears, the feature brings the season up to date and then queues the
 * announcement, unless the record says it was shown. The feature also passes currency changes on
 * to the controller's chest reports. The rules themselves stay in EventDiceController, which is
 * resolved from the scope here.
 */
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/dice/event_dice_controller.h"
#include "meta/dice/open_event_dice.h"
#include "meta/live_events/season_event_button.h"
#include "meta/live_events/season_event_feature.h"
#include "meta/notifications/notify_item.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/features/go_to.h"

/// Tells that a season of the dice event has begun.
class NotifyPopupEventDice : public Object, public INotifyPopup {
 public:
  explicit NotifyPopupEventDice(Ref<EventDiceController> event) : event(std::move(event)) {}
  int Priority() const override { return ConfigConstants::PriorityShowPopupEventDice; }

  Task<> Action() override {
    // Set before the popup is awaited, so a menu shown again in the meantime does not queue
    // another announcement.
    event->UserData().showedPopupMainMenu = true;
    ZQAnalyticsService::product_show(ZQAnalyticsServiceSource::ProductShowTypeAutoShow,
                                     ZQAnalyticsServiceSource::event_dice, ToText(event->TimeRemainSeason()));
    co_await ShowPopupUntilClosed("PopupOpenEventDice", {OpenEventDiceData{HeroOfSet()}});
  }

 private:
  /// The face of the season's set, if the game has that hero.
  int HeroOfSet() const {
    constexpr int kHeroes[] = {9, 8, 10};
    const int set = event->ConfigId();
    // The season's config id is the index: 1 gives hero 8. An id outside the table gives 0, which
    // is then looked up like the others.
    const int hero = set >= 0 && set < std::ssize(kHeroes) ? kHeroes[set] : 0;
    // With -1 the popup shows its figure in place of a hero.
    return ConfigUtils::GetDatabase<HeroCollection>()->GetHero(hero) ? hero : -1;
  }

  Ref<EventDiceController> event;
};

/// The dice event in the menu.
class EventDiceFeature : public SeasonEventFeature<EventDiceController> {
 public:
  void Inject(Scope& scope) override {
    SeasonEventFeature::Inject(scope);
    Bus::Subscribe<ChangeCurrency>(this, [this](const ChangeCurrency& change) { event->TriggerAnalytic(change); });
  }
  void OnMenuShown() override {
    // The reset comes first, since Announce reads the record and must see that of the current
    // season.
    event->CheckAndResetEvent();
    Announce();
  }
  void OnLevelInMenu() override { Announce(); }

 private:
  void Announce() const {
    // The flag is also set when the dice screen is opened, so a player who got there alone is not
    // told afterwards.
    if (event->CanShowButtonInMainMenu() && !event->UserData().showedPopupMainMenu) {
      QueueNotify<NotifyPopupEventDice>(event);
    }
  }
};

/// The way in to the dice event.
class EventDiceButton : public SeasonEventButton {
 public:
  EventDiceButton() : SeasonEventButton("dice") {}
  void Inject(Scope& scope) override { event = scope.Resolve<EventDiceController>(); }
};

REGISTER_TYPE(EventDiceFeature)
REGISTER_COMPONENT(EventDiceButton)

namespace {

Ref<EventDiceController> Event(const UINoti& badge) { return badge.Service<EventDiceController>(); }

const GotoTargets kTargets{
    {.type = GotoType::EventDice, .feature = EFeature::EventDice, .overMenu = true, .open = [](int, Arg) {
       // Captures nothing and resolves the controller when the target is followed, so the static
       // table holds no reference to it.
       return Global<AppScope>().scope->Resolve<EventDiceController>()->ClickButtonOpenScreenEvent();
     }}};

// CanShowNotiChest loads the chest tables itself, so its badge works before the dice screen was
// ever opened.
const BadgeRules kBadges{
    {NotiType::EventDiceExchangShop, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiExchangeShop(); }},
    {NotiType::EventDiceChest, EFeature::None, [](const UINoti& badge) { return Event(badge)->CanShowNotiChest(); }},
};

}  // namespace
