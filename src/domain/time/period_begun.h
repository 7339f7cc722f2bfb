#pragma once

#include "domain/time/time_manager.h"

/// The period, a day unless given, in which something began that ends later, such as an ad. What that uses up belongs
/// to this period, and not to the next.
class PeriodBegun {
 public:
  explicit PeriodBegun(int64_t end = TimeManager::Instance().EndTimeOfDaySeconds()) : end(end) {}
  bool IsOver() const { return TimeManager::Instance().NowInSeconds() > end; }

 private:
  int64_t end;
};
