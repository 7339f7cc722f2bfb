/*
 * Wraps ad placements and summons so that each also asks the star events for a bonus, then carries
 * on as the wrapped one would.
 */
#include "meta/star_event/event_star_bonus.h"

#include "config/live_events/star_table.h"

void EventStarAdsDecorator::ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) {
  const auto onWatched = [self = Ref(this), onComplete = std::move(onComplete)] {
    // The bonus is granted before the caller's onComplete runs, and skipped if the decorator is
    // gone.
    if (self) self->_eventCollection->GrantBonus(EventStarBonusRewardType::Ads, self->Source());
    if (onComplete) onComplete();
  };
  AdsRuntimeDecorator::ShowAds(onWatched, std::move(hasSkipAds));
}

ItemList EventStarGachaDecorator::GetItems(const GachaContext& gachaContext) {
  _eventCollection->GrantBonus(EnumName(GachaBoxType()), gachaContext.Get<std::string>(GachaContextKey::Source));
  return GachaHandlerDecorator::GetItems(gachaContext);
}
