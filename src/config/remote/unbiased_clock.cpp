/*
 * Corrects the device clock by an offset that the time plugin reports as a session starts; without
 * a plugin the offset stays as it was, 0 at first.
 */
#include "config/remote/unbiased_clock.h"

#include "platform/core/global.h"
#include "platform/services/time_plugin.h"

// An offset of 3600 turns 15:00 into 14:00.
DateTime UnbiasedClock::Now() const { return DateTime::Now().AddSeconds(-static_cast<float>(_timeOffset)); }

void UnbiasedClock::SessionStart() {
  ITimePlugin* plugin = Global<TimePlugin>().installed;
  if (!plugin) return;
  plugin->onSessionStart();
  _timeOffset = plugin->timestampOffset();
}

void UnbiasedClock::SessionEnd() {
  if (ITimePlugin* plugin = Global<TimePlugin>().installed) plugin->onSessionEnd();
}
