#pragma once

#include <memory>
#include <span>
#include <string>

#include "services/analytics/analytics_parameter.h"

/// Collects the parameters of one analytics event, and is dropped once that is fired.
class IEventBuilder {
 public:
  virtual ~IEventBuilder() = default;

  virtual IEventBuilder& Add(AnalyticsParameter parameter) = 0;
  virtual IEventBuilder& AddRange(std::span<const AnalyticsParameter> range) = 0;
  virtual void Fire() = 0;
};

/// Completes an event with the defaults of its schema and hands it to the analytics client.
class FirebaseEventBuilder : public IEventBuilder {
 public:
  static std::unique_ptr<IEventBuilder> Create(std::string eventName, const AnalyticsParameters& initValue = {});

  explicit FirebaseEventBuilder(std::string eventName) : eventName(std::move(eventName)) {}

  IEventBuilder& Add(AnalyticsParameter parameter) override;
  IEventBuilder& AddRange(std::span<const AnalyticsParameter> range) override;
  void Fire() override;

 private:
  void AddParamsMissingFromSchema();

  const std::string eventName;
  AnalyticsParameters parameters;
};
