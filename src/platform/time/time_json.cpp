// How dates and durations are written in assets, saves and server traffic.

#include "platform/data/json_reader.h"
#include "platform/time/date_time.h"

namespace {

template <class T>
void ReadText(const Json& json, T& value, const JsonReader& reader, std::string_view expected) {
  // Outside strict reading, null leaves the value as it was, so a default set beforehand survives.
  if (json.IsNull() && !reader.IsStrict()) return;
  const std::optional<T> parsed = T::TryParse(json.AsString());
  if (!parsed) json.Expected(expected);
  value = *parsed;
}

}  // namespace

void ReadJson(const Json& json, DateTime& value, JsonReader& reader) {
  ReadText(json, value, reader, "a date such as \"2025-03-09T14:05:00Z\"");
}

void ReadJson(const Json& json, TimeSpan& value, JsonReader& reader) {
  // The whole seconds that fit in 64-bit ticks, 922337203685. A number below this cannot overflow
  // in FromSeconds; a larger one, or NaN, fails the comparison and takes the text branch.
  constexpr double kMaxSeconds = INT64_MAX / TimeSpan::kTicksPerSecond;
  if (json.IsNumber() && std::abs(json.AsDouble()) < kMaxSeconds) {
    value = TimeSpan::FromSeconds(json.AsDouble());
  } else {
    ReadText(json, value, reader, "a duration such as \"01:30:00\"");
  }
}

Json WriteJson(const DateTime& value, JsonWriter& writer) { return value.ToIso8601(); }

// A duration read as a number is written as text too: 90 becomes "00:01:30".
Json WriteJson(const TimeSpan& value, JsonWriter& writer) { return value.ToString(); }
