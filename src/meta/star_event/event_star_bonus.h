#pragma once

#include "meta/ads/ads_runtime_decorator.h"
#include "meta/gacha/gacha_handler.h"
#include "meta/star_event/event_star_controller.h"

/// An ad placement that also pays stardust while a star event runs.
class EventStarAdsDecorator : public AdsRuntimeDecorator {
 public:
  EventStarAdsDecorator(std::shared_ptr<IAdsRuntime> source, Ref<EventStarControllerCollection> eventCollection)
      : AdsRuntimeDecorator(std::move(source)), _eventCollection(std::move(eventCollection)) {}

  void ShowAds(std::function<void()> onComplete, SkipAds hasSkipAds) override;

 private:
  Ref<EventStarControllerCollection> _eventCollection;
};

/// A summon that also pays stardust for each opening while a star event runs.
class EventStarGachaDecorator : public GachaHandlerDecorator {
 public:
  EventStarGachaDecorator(std::shared_ptr<IGachaHandler> source, Ref<EventStarControllerCollection> eventCollection)
      : GachaHandlerDecorator(std::move(source)), _eventCollection(std::move(eventCollection)) {}

  ItemList GetItems(const GachaContext& gachaContext) override;

 private:
  Ref<EventStarControllerCollection> _eventCollection;
};
