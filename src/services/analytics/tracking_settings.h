#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/settings/service_settings.h"
#include "platform/data/fields.h"
#include "services/analytics/analytics_parameter.h"

ENUM(TrackingTypeSchema, Int, Long, Float, Double, String, Object)

/// A parameter that an event carries even when its sender leaves it out.
struct TrackingValueSchema {
  /// Empty when the text does not read as the declared type.
  std::optional<AnalyticsParameter::Value> Default() const;
  /// What to say when it does not.
  std::string Complaint(std::string_view eventName) const;

  std::string valueName;
  TrackingTypeSchema valueType = TrackingTypeSchema::Int;
  std::string valueDefault;
  FIELDS(TrackingValueSchema, valueName, valueType, valueDefault)
};

struct TrackingEventSchema {
  std::string EventName;
  std::vector<TrackingValueSchema> EventParamNames;
  FIELDS(TrackingEventSchema, EventName, EventParamNames)
};

/// The default parameters of analytics events.
class TrackingEventServiceSettings : public ServiceSettingsSingleton<TrackingEventServiceSettings> {
 public:
  std::string PackageName() const override { return "Tracking"; }
  /// The first of that name, or null.
  const TrackingEventSchema* GetSchema(std::string_view eventName) const;

  std::vector<TrackingEventSchema> _trackingSchemas;
  FIELDS(TrackingEventServiceSettings, _trackingSchemas)
};

/// What the attribution service calls the two kinds of revenue.
class AdjustEventToken : public ServiceSettingsSingleton<AdjustEventToken> {
 public:
  std::string PackageName() const override { return "Tracking"; }

  std::string ad_revenue;
  std::string in_app_purchase;
  FIELDS(AdjustEventToken, ad_revenue, in_app_purchase)
};
