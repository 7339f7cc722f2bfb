#pragma once

#include <memory>

#include "meta/live_events/scheduled_event.h"

class GamePassCategoryController;

/// The gold rush, a season in which the gold mine pays double.
class EventGoldMineX2Controller : public ScheduledEvent {
 public:
  EventGoldMineX2Controller() : ScheduledEvent(EFeature::EventGoldMineX2) {}

  /// The Mine Pass, which every trip moves on while the event runs.
  static std::shared_ptr<GamePassCategoryController> GoldMinePass();
  bool CanShowNoti() const;

  /// The player has come into the mine, or has swept it.
  void PlayerModeGoldMine() const;
  void Save() const;

 private:
  EventDiceConfigServer& ConfigServer() const override;
  void EnterSeason(const BaseServerData& season) override;
  Task<> OpenWindow() override;
};
