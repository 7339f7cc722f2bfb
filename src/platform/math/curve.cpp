/*
 * Builds curves from keys and samples them. The constructor sorts the keys by time, which the
 * binary search in `Evaluate` relies on.
 */
#include "platform/math/curve.h"

Curve::Curve(std::vector<CurveKey> unordered) : keys(std::move(unordered)) {
  // Stable, so keys that share a time keep their order, and at that very time the last of them
  // counts.
  std::ranges::stable_sort(keys, {}, &CurveKey::time);
}

Curve Curve::Constant(float value) { return {CurveKey{0, value}}; }

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
  return Straight({{startTime, startValue}, {endTime, endValue}});
}

Curve Curve::Straight(std::vector<CurveKey> keys) {
  Curve curve(std::move(keys));
  for (size_t index = 1; index < curve.keys.size(); ++index) {
    CurveKey& from = curve.keys[index - 1];
    CurveKey& to = curve.keys[index];
    // Keys at the same time have no slope; 0 avoids a division by zero.
    from.outTangent = to.inTangent = to.time == from.time ? 0 : (to.value - from.value) / (to.time - from.time);
  }
  return curve;
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
  return {{startTime, startValue}, {endTime, endValue}};
}

float Curve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  // The first key strictly later than `time`, so `span` below is never zero.
  const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;

  const CurveKey& from = *std::prev(next);
  const CurveKey& to = *next;
  if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;
  const float span = to.time - from.time;
  const float t = (time - from.time) / span;
  const float rest = 1 - t;
  // The first part eases between the values: from 0 to 1 with flat tangents, t = 0.25 gives 0.156.
  // The second adds the slopes and vanishes at both keys.
  return from.value + (to.value - from.value) * t * t * (3 - 2 * t) +
         span * t * rest * (from.outTangent * rest - to.inTangent * t);
}
