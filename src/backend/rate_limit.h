#pragma once

#include <deque>
#include <map>
#include <string>

#include "platform/time/date_time.h"

/// How often one client may do something that only somebody with bad intentions does in numbers.
class RateLimit {
 public:
  RateLimit(size_t times, int seconds) : times(times), seconds(seconds) {}

  /// Refuses once too many have come within the time. What nobody is named for is not limited: the game's own back end
  /// has one client.
  void Check(const std::string& client, DateTime now);
  /// Refuses as `Check` does, and counts one more.
  void Count(const std::string& client, DateTime now);

 private:
  size_t times;
  int seconds;
  std::map<std::string, std::deque<DateTime>> past;
};

struct BackendLimits {
  RateLimit newAccounts{60, 3600};
  RateLimit wrongCodes{10, 60};
};
