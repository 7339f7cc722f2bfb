/*
 * Keeps one clock session open while the app is in the foreground: creation and each resume start
 * one, pause and quit end it.
 */
#include "domain/time/unbiased_clock_manager.h"

REGISTER_COMPONENT(UnbiasedClockManager)

DateTime UnbiasedClockManager::UTCNow() { return Instance()->Unbiased.Now().ToUniversalTime(); }

void UnbiasedClockManager::OnCreate() {
  Singleton::OnCreate();
  // A fresh clock comes first, since the session belongs to this object.
  Unbiased = UnbiasedClock();
  Unbiased.SessionStart();
  Log::Info("Time Start Unbiased: {}", Unbiased.Now().ToUniversalTime().ToString());
  Log::Info("Not work in window");
}

void UnbiasedClockManager::OnAppPause(bool paused) { paused ? Unbiased.SessionEnd() : Unbiased.SessionStart(); }

void UnbiasedClockManager::OnAppQuit() { Unbiased.SessionEnd(); }
