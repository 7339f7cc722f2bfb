#pragma once

#include <cstdint>
#include <utility>

#include "domain/time/time_manager.h"

/// Opens a premium lane, unless `time`, at which it was paid for, is 0.
inline void OpenLane(bool& isOpen, int64_t& timeOpened, int64_t time) {
  if (time > 0 && !std::exchange(isOpen, true)) timeOpened = time;
}

/// Closes a premium lane of a season that is over, and tells whether the next season has it: a payment that was put off
/// may have opened it only after the end.
inline bool LeaveLane(bool& isOpen, int64_t timeOpened, int64_t seasonEnd) {
  const bool isLate = timeOpened >= seasonEnd && timeOpened <= TimeManager::Instance().NowInSeconds();
  return isLate && std::exchange(isOpen, false);
}

/// Whether lanes of two seasons, opened then, are open by one payment, which pays for each level once.
inline bool IsOnePayment(int64_t timeOpened, int64_t other) { return timeOpened > 0 && timeOpened == other; }
