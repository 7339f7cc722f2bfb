#pragma once

#include <cstdint>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Counts the days played and the time spent in the game, and reports the saved totals once a launch. One is made
/// after the player's records are loaded, and it lasts until the game quits.
class ZQAnalyticsDataGatherer : public Component {
 public:
  /// Its last count must be in the record before that is stored.
  static constexpr int kExecutionOrder = -100;

  void OnCreate() override;
  void OnStart() override;
  void OnAppPause(bool paused) override;
  void OnAppFocus(bool focused) override;
  void OnAppQuit() override;

  void CheckAndUpdateDayPlayed();

 private:
  /// Counts the time since the last change if it was spent in front.
  void Note(bool& reason, bool away);

  int64_t _sessionStartTime = 0;  // Unix seconds; 0 before the start
  bool isPaused = false;
  bool isUnfocused = false;
  bool isQuitting = false;
  FIELDS(ZQAnalyticsDataGatherer)
};
