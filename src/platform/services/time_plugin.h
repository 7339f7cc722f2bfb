#pragma once

#include <cstdint>

/// A phone's own watch over its clock, which notices when the player sets the time by hand.
class ITimePlugin {
 public:
  virtual ~ITimePlugin() = default;

  virtual void onSessionStart() = 0;
  virtual void onSessionEnd() = 0;
  /// By how many seconds the device's clock is ahead.
  virtual int64_t timestampOffset() = 0;
};

/// `Global<TimePlugin>()`: a host that has such a plugin puts it here. The desktop has none.
struct TimePlugin {
  ITimePlugin* installed = nullptr;
};
