/*
 * Gathers the parameters of one event in the order they are added, fills the gaps from the event's
 * schema and sends the lot to the analytics client. Create seeds the list, Add and AddRange return
 * the builder so that calls can be chained, and Fire ends the chain.
 */
#include "services/analytics/event_builder.h"

#include <set>

#include "platform/services/analytics_client.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/tracking_settings.h"

namespace {

/// The client knows only 64-bit numbers.
struct Widen {
  ReportedValue operator()(int value) const { return int64_t{value}; }
  ReportedValue operator()(float value) const { return double{value}; }
  // Passes on what needs no widening; for an int or a float the exact overloads above win over
  // this template.
  ReportedValue operator()(const auto& value) const { return value; }
};

}  // namespace

std::unique_ptr<IEventBuilder> FirebaseEventBuilder::Create(std::string eventName,
                                                            const AnalyticsParameters& initValue) {
  auto builder = std::make_unique<FirebaseEventBuilder>(std::move(eventName));
  builder->AddRange(initValue);
  return builder;
}

IEventBuilder& FirebaseEventBuilder::Add(AnalyticsParameter parameter) {
  parameters.push_back(std::move(parameter));
  return *this;
}

IEventBuilder& FirebaseEventBuilder::AddRange(std::span<const AnalyticsParameter> range) {
  parameters.insert(parameters.end(), range.begin(), range.end());
  return *this;
}

void FirebaseEventBuilder::Fire() {
  // Runs ahead of the switch, so a default that cannot be read is logged even while analytics is
  // off.
  AddParamsMissingFromSchema();
  if (!ZQAnalyticsService::isEnableAnalytics()) return;
  ReportedValues values;
  for (const auto& [name, value] : parameters) values.emplace_back(name, std::visit(Widen(), value));
  AnalyticsClient().LogEvent(eventName, values);
}

void FirebaseEventBuilder::AddParamsMissingFromSchema() {
  const TrackingEventSchema* schema = TrackingEventServiceSettings::Instance().GetSchema(eventName);
  if (!schema) return;
  std::set<std::string> given;
  for (const AnalyticsParameter& parameter : parameters) given.insert(parameter.paramName);
  for (const TrackingValueSchema& declared : schema->EventParamNames) {
    if (given.contains(declared.valueName)) continue;
    // Tests whether there is a value, not what it is: a default of 0 is still added.
    if (const auto value = declared.Default()) {
      Add({declared.valueName, *value});
    } else {
      Log::Error("{}", declared.Complaint(eventName));
    }
  }
}
