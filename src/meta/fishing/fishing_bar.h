#pragma once

#include "platform/scene/transform.h"

/// The bars of both stages of a cast are measured in eleven units.
inline constexpr float kBarUnits = 11;

inline float BarUnit(const Transform& left, const Transform& right) {
  return (right.LocalPosition().x - left.LocalPosition().x) / kBarUnits;
}

/// Moves it along the bar.
inline void SetBarPosition(Transform& target, float x) {
  const Vec3 position = target.LocalPosition();
  target.SetLocalPosition({x, position.y, position.z});
}
