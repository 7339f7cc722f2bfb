/*
 * Writes each analytics call as a JSON object to a local log, whose conditions can also delay the
 * start-up check or make it fail.
 */
#include "platform/services/analytics_client.h"

#include "platform/core/global.h"
#include "platform/core/wait.h"

namespace {

// For a parameter without a value the monostate overload wins over the generic one, so it is
// logged as null; numbers and texts pass through.
struct AsJson {
  Json operator()(std::monostate) const { return nullptr; }
  Json operator()(const auto& value) const { return value; }
};

}  // namespace

IAnalyticsClient& AnalyticsClient() { return Global<LocalAnalyticsClient>(); }

Task<DependencyStatus> LocalAnalyticsClient::CheckAndFixDependencies() {
  // The check is made on the device, so the network does not count.
  co_await DelayUnscaled(log.conditions.latency);
  // Tested after the wait, so a change of conditions during the latency still counts.
  if (log.conditions.failing) throw std::runtime_error("The analytics client failed to start");
  co_return dependencies;
}

void LocalAnalyticsClient::LogEvent(const std::string& name, const ReportedValues& parameters) {
  Json values = Json::Object();
  for (const auto& [key, value] : parameters) values[key] = std::visit(AsJson(), value);
  log.Add(Json::Object({{"event", name}, {"parameters", values}}));
}

void LocalAnalyticsClient::SetUserId(const std::string& userId) { log.Add(Json::Object({{"user", userId}})); }

void LocalAnalyticsClient::SetUserProperty(const std::string& name, const std::string& value) {
  log.Add(Json::Object({{"property", name}, {"value", value}}));
}
