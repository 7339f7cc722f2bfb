#pragma once

#include "config/enums/feature.h"
#include "platform/core/object.h"
#include "platform/core/task.h"
#include "server/cloud/response.h"
#include "server/title/event_configs.h"

/// An event that runs when the back end says so, with a way in from the menu. Everything is harmless while no season is
/// announced.
class ScheduledEvent : public Object {
 public:
  bool HasConfigServer() const;
  /// In seconds; 0 or less once it is over.
  int64_t TimeRemainSeason() const;
  /// Whether the event is running for this player.
  bool CanShowButtonInMainMenu() const;

  /// Starts the player's season anew once the back end has announced another.
  void CheckAndResetEvent();
  /// Counts today as a login day, once, where that matters.
  virtual void CountLoginDay() {}
  /// Opens the event, and loads the schedule first if need be. A toast says what keeps it closed.
  Task<> ClickButtonOpenScreenEvent();

 protected:
  explicit ScheduledEvent(EFeature feature) : feature(feature) {}

  virtual EventDiceConfigServer& ConfigServer() const = 0;
  /// Called for the season that is announced, which may be the player's own.
  virtual void EnterSeason(const BaseServerData& season) = 0;
  virtual Task<> OpenWindow() = 0;

  const EFeature feature;

 private:
  void ShowScreenEvent(const ResponsePtr& response);
};
