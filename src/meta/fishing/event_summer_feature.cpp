/*
 * Ties the fishing event to the menu: a feature, the button that leads in, and the rules by which
 * its badges light up. Each rule fetches the controller through the badge and asks it afresh, so
 * no badge state is kept here.
 */
#include "meta/fishing/event_summer_controller.h"
#include "meta/live_events/season_event_button.h"
#include "meta/live_events/season_event_feature.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/badges/ui_noti.h"

/// The fishing event in the menu.
class EventSummerFeature : public SeasonEventFeature<EventSummerController> {};

/// The way in to the fishing event.
class EventSummerButton : public SeasonEventButton {
 public:
  EventSummerButton() : SeasonEventButton("summer", /*waitsForClock=*/true) {}
  void Inject(Scope& scope) override { event = scope.Resolve<EventSummerController>(); }
};

REGISTER_TYPE(EventSummerFeature)
REGISTER_COMPONENT(EventSummerButton)

namespace {

Ref<EventSummerController> Event(const UINoti& badge) { return badge.Service<EventSummerController>(); }

// The last rule reads the badge's id as a water, so a badge of that type must carry one; an id
// from MapCount up gives false.
const BadgeRules kBadges{
    {NotiType::EventSummerExchangShop, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiExchangeShop(); }},
    {NotiType::EventSummerExchangShopGold, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiExchangeShopGold(); }},
    {NotiType::EventSummerAtlas, EFeature::None, [](const UINoti& badge) { return Event(badge)->CanShowNotiAtlas(); }},
    {NotiType::EventSummerAtlasMap, EFeature::None,
     [](const UINoti& badge) { return Event(badge)->CanShowNotiAtlas(badge.id); }},
};

}  // namespace
