#pragma once

#include <string_view>
#include <unordered_map>

#include "platform/math/geometry.h"
#include "platform/physics/layer_mask.h"
#include "platform/scene/transform.h"

/// Small pieces of arithmetic for the character controller.
namespace CustomUtilities {

inline Vec3 Add(Vec3 a, Vec3 b) { return a + b; }
inline Vec3 Substract(Vec3 a, Vec3 b) { return a - b; }
inline Vec3 Multiply(Vec3 vector, float factor) { return vector * factor; }
inline Vec3 Multiply(Vec3 a, Vec3 b) { return a * b; }

inline Vec3 AddMagnitude(Vec3 vector, float magnitude) { return vector + Math::Normalized(vector) * magnitude; }
inline Vec3 ChangeMagnitude(Vec3 vector, float magnitude) { return Math::Normalized(vector) * magnitude; }
inline Vec3 ChangeDirection(Vec3 vector, Vec3 direction) { return ChangeMagnitude(direction, glm::length(vector)); }
inline Vec3 ChangeDirectionOntoPlane(Vec3 vector, Vec3 normal) {
  return ChangeDirection(vector, Math::ProjectOnPlane(vector, normal));
}
inline std::pair<float, Vec3> GetMagnitudeAndDirection(Vec3 vector) {
  return {glm::length(vector), Math::Normalized(vector)};
}
inline Vec3 GetPerpendicularDirection(Vec3 a, Vec3 b) { return Math::Normalized(glm::cross(a, b)); }

/// Lays a motion onto the ground, keeping its length and its heading. One straight up gives zero.
Vec3 ProjectOnTangent(Vec3 input, Vec3 planeNormal, Vec3 up);
/// Turns a motion along the line where the ground meets an obstacle.
Vec3 DeflectVector(Vec3 input, Vec3 groundNormal, Vec3 planeNormal, bool keepMagnitude = false);

/// A peak of `height` at `center` that falls to 0 over half of `width` on each side.
float GetTriangleValue(float center, float height, float width, float at);

/// `a` and `b` may come in either order.
inline bool isBetween(float value, float a, float b, bool inclusive = false) {
  const auto [low, high] = std::minmax(a, b);
  return inclusive ? value >= low && value <= high : value > low && value < high;
}
inline bool isCloseTo(float value, float target, float tolerance) { return std::abs(value - target) <= tolerance; }
inline bool isCloseTo(Vec3 value, Vec3 target, float tolerance) { return glm::distance(value, target) <= tolerance; }
inline void SetPositive(float& value) { value = std::max(value, 0.0f); }

inline Vec3 TransformVectorUnscaled(const Transform& transform, Vec3 vector) { return transform.Rotation() * vector; }
inline Vec3 InverseTransformVectorUnscaled(const Transform& transform, Vec3 vector) {
  return glm::conjugate(transform.Rotation()) * vector;
}
inline Vec3 RotatePointAround(Vec3 point, Vec3 center, float degrees, Vec3 axis) {
  return center + Math::AngleAxis(degrees, axis) * (point - center);
}
using Math::SignedAngle;

inline bool BelongsToLayerMask(int layer, LayerMask mask) { return mask.Contains(layer); }

inline bool IsNullOrEmpty(std::string_view text) { return text.empty(); }

/// The component of an object, looked up once. An object that has none is asked again each time.
template <class T>
Ref<T> GetOrRegisterValue(std::unordered_map<Ref<Transform>, Ref<T>>& cache, const Ref<Transform>& key,
                          bool addIfNull = false) {
  if (!key) return nullptr;
  if (const auto known = cache.find(key); known != cache.end() && known->second) return known->second;
  const Ref<T> found = [&] {
    if constexpr (std::is_abstract_v<T>) {
      return key->GetComponent<T>();
    } else {
      return addIfNull ? key->Owner().GetOrAddComponent<T>() : key->GetComponent<T>();
    }
  }();
  if (!found) return nullptr;
  std::erase_if(cache, [](const auto& entry) { return !entry.second; });
  return cache[key] = found;
}

}  // namespace CustomUtilities
