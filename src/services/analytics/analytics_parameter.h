#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

/// A named value of an analytics event. An empty text is kept as no value at all.
struct AnalyticsParameter {
  using Value = std::variant<std::monostate, int, int64_t, float, double, std::string>;

  AnalyticsParameter(std::string name, Value value) : paramName(std::move(name)), paramValue(std::move(value)) {
    if (paramValue == Value(std::string())) paramValue = std::monostate();
  }
  bool operator==(const AnalyticsParameter&) const = default;

  std::string paramName;
  Value paramValue;
};

using AnalyticsParameters = std::vector<AnalyticsParameter>;
