#pragma once

#include <stdexcept>
#include <string>

#include "platform/core/global.h"

/// The client of a service that gathers crashes.
class ICrashReportClient {
 public:
  virtual ~ICrashReportClient() = default;

  virtual void SetUncaughtErrorsFatal(bool fatal) = 0;
  virtual void SetUserId(const std::string& userId) = 0;
};

/// The stand-in for that service, as `Global<LocalCrashReportClient>()`. Errors are in the log already, so it only
/// keeps what it was told.
class LocalCrashReportClient : public ICrashReportClient {
 public:
  void SetUncaughtErrorsFatal(bool fatal) override { uncaughtErrorsAreFatal = fatal; }
  void SetUserId(const std::string& id) override {
    if (failing) throw std::runtime_error("The crash reporter is unavailable");
    userId = id;
  }

  bool failing = false;
  bool uncaughtErrorsAreFatal = true;
  std::string userId;
};

/// The client that the game talks to.
inline ICrashReportClient& CrashReportClient() { return Global<LocalCrashReportClient>(); }
