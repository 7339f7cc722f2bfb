#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/enum.h"
#include "platform/services/report_log.h"

/// Whether the device has what the analytics client needs.
ENUM(DependencyStatus, Available, UnavailableDisabled, UnavailableInvalid, UnavailableMissing, UnavailablePermission,
     UnavailableUpdateRequired, UnavailableUpdating, UnavailableOther)

/// A parameter's value. The first kind is a text without a value.
using ReportedValue = std::variant<std::monostate, int64_t, double, std::string>;
using ReportedValues = std::vector<std::pair<std::string, ReportedValue>>;

struct AnalyticsConsent {
  bool analyticsStorage = false;
  bool adStorage = false;
  bool adPersonalization = false;
  bool adUserData = false;
};

/// The client of a service that gathers what players do.
class IAnalyticsClient {
 public:
  virtual ~IAnalyticsClient() = default;

  virtual Task<DependencyStatus> CheckAndFixDependencies() = 0;
  virtual void SetCollectionEnabled(bool enabled) = 0;
  virtual void SetConsent(AnalyticsConsent consent) = 0;

  virtual void LogEvent(const std::string& name, const ReportedValues& parameters) = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
};

/// The stand-in for that service, as `Global<LocalAnalyticsClient>()`. Its reports are `{"event", "parameters"}`,
/// `{"property", "value"}` and `{"user"}`.
class LocalAnalyticsClient : public Object, public IAnalyticsClient {
 public:
  Task<DependencyStatus> CheckAndFixDependencies() override;
  void SetCollectionEnabled(bool enabled) override { log.SetCollecting(enabled); }
  void SetConsent(AnalyticsConsent given) override { consent = given; }

  void LogEvent(const std::string& name, const ReportedValues& parameters) override;
  void SetUserId(const std::string& userId) override;
  void SetUserProperty(const std::string& name, const std::string& value) override;

  ReportLog log{"analytics.jsonl"};
  DependencyStatus dependencies = DependencyStatus::Available;
  AnalyticsConsent consent;
};

/// The client that the game talks to.
IAnalyticsClient& AnalyticsClient();
