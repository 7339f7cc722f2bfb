#pragma once

#include "config/enums/event_types.h"
#include "meta/live_events/event_bundles.h"

struct EventStarBundleConfig;

/// A pack of a star event. Its count starts anew with each season, and some time after the first purchase.
class EventStarPackRuntime : public EventBundle {
 public:
  explicit EventStarPackRuntime(const EventStarBundleConfig& config);

  void OnRefreshNextDay() override { InitTime(); }

  bool CanBuy() const override;
  std::string GetLimit() const override;
  int64_t GetTimeRemainBundle() const override;

 private:
  ValueUserData& UserData() const override;
  void Count() override;
  void Save() const override;
  /// Lets the count start anew if its time has come.
  void InitTime() const;

  EventStarType type;
};
