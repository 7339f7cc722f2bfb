/*
 * Finds the declared parameters of an event by its name and turns their default texts into typed
 * values. The event builder asks for these when an event is fired. The asset check runs the same
 * conversion over the schemas, so both judge a default alike.
 */
#include "services/analytics/tracking_settings.h"

#include <algorithm>

#include "platform/assets/asset_check.h"
#include "platform/text/number_text.h"

REGISTER_TYPE(TrackingEventServiceSettings)
REGISTER_TYPE(AdjustEventToken)

std::optional<AnalyticsParameter::Value> TrackingValueSchema::Default() const {
  switch (valueType) {
    case TrackingTypeSchema::Int:
      return TryParse<int>(valueDefault);
    case TrackingTypeSchema::Long:
      return TryParse<int64_t>(valueDefault);
    case TrackingTypeSchema::Float:
      return TryParse<float>(valueDefault);
    case TrackingTypeSchema::Double:
      return TryParse<double>(valueDefault);
    case TrackingTypeSchema::String:
      return valueDefault;
    default:
      // An Object comes out as a filled optional that holds the empty alternative, so it counts as
      // a default and raises no complaint.
      return std::monostate();
  }
}

std::string TrackingValueSchema::Complaint(std::string_view eventName) const {
  return fmt::format("The default \"{}\" of {} in {} is no {}", valueDefault, valueName, eventName, valueType);
}

const TrackingEventSchema* TrackingEventServiceSettings::GetSchema(std::string_view eventName) const {
  const auto found = std::ranges::find(_trackingSchemas, eventName, &TrackingEventSchema::EventName);
  // Points into the vector, so it is good only until the schemas change.
  return found == _trackingSchemas.end() ? nullptr : &*found;
}

ASSET_CHECK(TrackingSchemas) {
  check.Try([&] {
    // Walks the list itself, as GetSchema would hide a second schema of the same name.
    for (const TrackingEventSchema& schema : TrackingEventServiceSettings::Instance()._trackingSchemas) {
      for (const TrackingValueSchema& declared : schema.EventParamNames) {
        if (!declared.Default()) check.Fail("TrackingEventServiceSettings", declared.Complaint(schema.EventName));
      }
    }
  });
}
