#pragma once

#include "meta/menu_feature.h"
#include "platform/core/scope.h"

/// An event with a season, in the menu. `Event` is its `SeasonEvent`.
template <class Event>
class SeasonEventFeature : public MenuFeature {
 public:
  void Inject(Scope& scope) override {
    MenuFeature::Inject(scope);
    event = scope.Resolve<Event>();
  }
  void Initialize(bool force) override { event->Initialize(); }
  void InitServices() override {
    event->CheckAndResetEvent();
    event->CountLoginDay();
  }

 protected:
  Ref<Event> event;
};
