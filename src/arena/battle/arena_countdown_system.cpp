/*
 * Runs one countdown at a time as a task that wakes each frame. The public methods only change the
 * shared time and flags, which the task reads on its next frame.
 */
#include "arena/battle/arena_countdown_system.h"

#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(ArenaCountdownSystem)

void ArenaCountdownSystem::StartCountdown(float duration) {
  // Ends a countdown still running, so that two loops never take time off together.
  StopCountdown();
  _currentTime = duration > 0 ? duration : _roundTime;
  _isRunning = true;
  _isPaused = false;
  Count(_countdownCts.Renew()).Forget();
  OnCountdownStateChanged(true);
}

void ArenaCountdownSystem::StopCountdown() {
  if (!_isRunning) return;
  _isRunning = false;
  _isPaused = false;
  _countdownCts.Cancel();
  OnTimeChanged(_roundTime);
  OnCountdownStateChanged(false);
}

void ArenaCountdownSystem::Pause() {
  if (!_isRunning || _isPaused) return;
  _isPaused = true;
  OnCountdownStateChanged(false);
}

void ArenaCountdownSystem::Continue() {
  if (!_isRunning || !_isPaused) return;
  _isPaused = false;
  OnCountdownStateChanged(true);
}

void ArenaCountdownSystem::SetTime(float time) {
  // A running count goes on from the new time; at 0 it completes on its next unpaused frame.
  _currentTime = std::max(time, 0.0f);
  OnTimeChanged(_currentTime);
}

Task<> ArenaCountdownSystem::Count(CancelToken token) {
  OnTimeChanged(_currentTime);
  while (_currentTime > 0) {
    co_await NextFrame(token);
    if (_isPaused) continue;
    _currentTime = std::max(_currentTime - Clock::DeltaTime(), 0.0f);
    // Zero is left out here because it is told once after the loop.
    if (_currentTime > 0) OnTimeChanged(_currentTime);
  }
  // Cleared before the listeners are told, so a StopCountdown from one of them does nothing.
  _isRunning = false;
  OnTimeChanged(0);
  OnCountdownComplete();
  OnCountdownStateChanged(false);
}
