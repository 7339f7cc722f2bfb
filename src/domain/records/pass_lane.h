#pragma once

#include <cstdint>
#include <utility>

/// Closes a premium lane of a season that is over, and tells whether the next season has it: a payment that was put off
/// may have opened it only after the end.
inline bool LeaveLane(bool& isOpen, int64_t timeOpened, int64_t seasonEnd) {
  return timeOpened >= seasonEnd && std::exchange(isOpen, false);
}
