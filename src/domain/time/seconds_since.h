#pragma once

#include "domain/time/time_manager.h"

/// How long ago something was last done, for what may be done again after a while. A time that lies ahead was noted by
/// a clock that was wrong, and counts as long past.
inline int64_t SecondsSince(int64_t last) {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  return last <= now ? now - last : now;
}
