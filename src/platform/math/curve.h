#pragma once

#include <initializer_list>
#include <vector>

class Json;
class JsonReader;
class JsonWriter;

/// A point of a curve, with the slopes at which the curve arrives and leaves.
struct CurveKey {
  float time = 0;
  float value = 0;
  float inTangent = 0;
  float outTangent = 0;

  friend bool operator==(const CurveKey&, const CurveKey&) = default;
};

/// A value that changes with time: cubic Hermite segments between keys, level before the first and after the last.
/// An infinite tangent makes its segment a step.
class Curve {
 public:
  Curve() = default;
  Curve(std::initializer_list<CurveKey> keys) : Curve(std::vector(keys)) {}
  explicit Curve(std::vector<CurveKey> keys);

  static Curve Constant(float value);
  static Curve Linear(float startTime = 0, float startValue = 0, float endTime = 1, float endValue = 1);
  static Curve EaseInOut(float startTime = 0, float startValue = 0, float endTime = 1, float endValue = 1);

  /// Joins the keys with straight segments, whatever their tangents.
  static Curve Straight(std::vector<CurveKey> keys);

  /// 0 for a curve without keys.
  float Evaluate(float time) const;

  const std::vector<CurveKey>& Keys() const { return keys; }
  bool IsEmpty() const { return keys.empty(); }

  /// The time of the last key.
  float Duration() const { return keys.empty() ? 0 : keys.back().time; }

  friend bool operator==(const Curve&, const Curve&) = default;

 private:
  std::vector<CurveKey> keys;  // in order of time
};

/// As a field: a number (a constant), "linear" or "ease" (both from 0 to 1), `{"linear": [[time, value], ...]}` for
/// straight segments, or a list of keys, each `[time, value]` (flat), `[time, value, tangent]` or
/// `[time, value, inTangent, outTangent]`.
void ReadJson(const Json& json, Curve& value, JsonReader& reader);
Json WriteJson(const Curve& value, JsonWriter& writer);
