#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <numbers>

/// Arithmetic on single numbers. Angles are in degrees unless a name says otherwise.
namespace Math {

inline constexpr float kPi = std::numbers::pi_v<float>;
inline constexpr float kDegToRad = kPi / 180;
inline constexpr float kRadToDeg = 180 / kPi;
inline constexpr float kInfinity = std::numeric_limits<float>::infinity();
inline constexpr float kEpsilon = std::numeric_limits<float>::denorm_min();

/// Unlike std::clamp this is defined for min > max, which tables and empty lists can produce.
template <class T>
constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
  return value < min ? min : value > max ? max : value;
}
constexpr float Clamp01(float value) { return Clamp(value, 0, 1); }

/// -1 for a negative value, otherwise 1: a facing is never zero.
constexpr float Sign(float value) { return value < 0 ? -1.0f : 1.0f; }

constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

/// Where `value` lies between `from` and `to`, in [0, 1]; 0 when the two are equal.
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

/// Like Lerp, but eases in and out.
constexpr float SmoothStep(float from, float to, float t) {
  t = Clamp01(t);
  return LerpUnclamped(from, to, t * t * (3 - 2 * t));
}

/// Equal but for rounding error.
bool Approximately(float a, float b);

/// Steps towards `target` by at most `maxDelta`, and never past it.
float MoveTowards(float current, float target, float maxDelta);

/// `value` wrapped into [0, length].
float Repeat(float value, float length);

/// `value` folded so that it runs from 0 to `length` and back.
float PingPong(float value, float length);

/// The shortest turn from one angle to another, in (-180, 180].
float DeltaAngle(float from, float to);
float LerpAngle(float from, float to, float t);
float MoveTowardsAngle(float current, float target, float maxDelta);

/// One step of a critically damped spring that reaches `target` in about `smoothTime` seconds. The caller keeps
/// `velocity` between steps, and passes kInfinity for no speed limit.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);

/// The nearest whole number; a half goes to the even neighbour.
template <std::floating_point T>
T Round(T value) {
  return std::nearbyint(value);
}

/// Rounds to a number of decimal places; a half goes to the even neighbour.
double Round(double value, int decimals);

/// Drops the fraction. Unlike a cast this is defined for every input: it stops at the type's limits, and NaN gives 0.
template <std::integral Int>
constexpr Int Truncate(double value) {
  using Limits = std::numeric_limits<Int>;
  if (value != value) return 0;
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  return static_cast<Int>(value);
}
constexpr int ToInt(double value) { return Truncate<int>(value); }
constexpr int64_t ToInt64(double value) { return Truncate<int64_t>(value); }
inline int RoundToInt(double value) { return ToInt(Round(value)); }
inline int FloorToInt(double value) { return ToInt(std::floor(value)); }
inline int CeilToInt(double value) { return ToInt(std::ceil(value)); }

}  // namespace Math
