/*
 * Compares, wraps and steps single numbers. The angle functions all rest on wrapping the
 * difference into one turn, and the damped step runs the vector form along x so that both share
 * one formula.
 */
#include "platform/math/scalar.h"

#include "platform/math/geometry.h"

namespace Math {

bool Approximately(float a, float b) {
  // The tolerance grows with the larger value. The comparison is strict, so the tiny floor is what
  // lets 0 equal 0.
  return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), kEpsilon * 8);
}

float MoveTowards(float current, float target, float maxDelta) {
  if (std::abs(target - current) <= maxDelta) return target;
  return current + Sign(target - current) * maxDelta;
}

float Repeat(float value, float length) {
  if (length == 0) return 0;
  // Repeat(-30, 360) gives -30 + 360 = 330. The clamp catches rounding that lands just outside the
  // range.
  return Clamp(value - std::floor(value / length) * length, 0, length);
}

float PingPong(float value, float length) { return length - std::abs(Repeat(value, length * 2) - length); }

float DeltaAngle(float from, float to) {
  const float delta = Repeat(to - from, 360);
  // From 10 to 350 the wrapped difference is 340, which becomes -20.
  return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float from, float to, float t) { return from + DeltaAngle(from, to) * Clamp01(t); }

float MoveTowardsAngle(float current, float target, float maxDelta) {
  const float delta = DeltaAngle(current, target);
  // Returns `target` itself on arrival, but a partial step is not wrapped: from 350 towards 10 by
  // 15 gives 365.
  return std::abs(delta) < maxDelta ? target : MoveTowards(current, current + delta, maxDelta);
}

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  Vec3 alongX(velocity, 0, 0);
  const Vec3 next = SmoothDamp(Vec3(current, 0, 0), Vec3(target, 0, 0), alongX, smoothTime, maxSpeed, deltaTime);
  velocity = alongX.x;
  return next.x;
}

double Round(double value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  return Round(value * scale) / scale;
}

}  // namespace Math
