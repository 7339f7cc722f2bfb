#pragma once

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Counts a round's seconds down to 0, in game time.
class ArenaCountdownSystem : public Component {
 public:
  /// For the round time, unless the duration is above 0.
  void StartCountdown(float duration);
  /// Tells the listeners the whole round time, not what was left.
  void StopCountdown();
  void Pause();
  void Continue();
  void SetTime(float time);
  void SetRoundTime(float time) { _roundTime = time; }

  float CurrentTime() const { return _currentTime; }
  bool IsPaused() const { return _isPaused; }
  bool IsRunning() const { return _isRunning; }

  void OnDisable() override { StopCountdown(); }

  /// At the start, in every frame that takes time off, and at the stop.
  Event<float> OnTimeChanged;
  /// The time has run out. A stop does not raise it.
  Event<> OnCountdownComplete;
  /// Whether it runs, which it does not in a pause.
  Event<bool> OnCountdownStateChanged;

 private:
  Task<> Count(CancelToken token);

  float _roundTime = 30;
  float _currentTime = 0;
  bool _isRunning = false;
  bool _isPaused = false;
  CancelSource _countdownCts;
  FIELDS(ArenaCountdownSystem)
};
