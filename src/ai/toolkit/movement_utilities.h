#pragma once

#include <map>
#include <optional>
#include <typeindex>

#include "platform/core/global.h"
#include "platform/math/color.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

/// Sight and range in the side view. Offsets are local to their objects.
namespace MovementUtilities {

/// An agent's cone of sight, about its x axis.
struct View {
  Vec3 positionOffset{0};
  float fieldOfViewAngle = 90;
  float viewDistance = 10;
  float angleOffset2D = 0;  // clockwise
  Vec3 targetOffset{0};
  LayerMask ignoreLayerMask;
};

struct Sighting {
  Ref<SceneObject> object;  // empty if it is not seen
  float angle = 0;          // off the middle of the view
};

/// With a colour the ray also goes to the development view.
RaycastHit2D RayCast(Vec2 rayOriginPoint, Vec2 rayDirection, float rayDistance, LayerMask mask,
                     std::optional<Color> color = {});
/// The first thing on the way to the target, if any.
Ref<Transform> LineOfSight(const Transform& transform, Vec3 positionOffset, const SceneObject& targetObject,
                           Vec3 targetOffset, LayerMask ignoreLayerMask);
/// Either way round.
bool IsAncestor(const Transform& target, const Transform& hitTransform);

Sighting WithinSight(const Transform& transform, const View& view, const Ref<SceneObject>& targetObject);
/// Of the nearest `limit` colliders, the object that is seen closest to the middle of the view.
Ref<SceneObject> WithinSight2D(const Transform& transform, const View& view, LayerMask objectLayerMask,
                               size_t limit = Physics2D::kNoLimit);
/// Any object in range but its own.
Ref<SceneObject> WithinRangePlatform(const Transform& transform, Vec3 positionOffset, float viewDistance,
                                     LayerMask objectLayerMask, size_t limit = Physics2D::kNoLimit);
inline bool IsObjectWithinRange(const Transform& transform, Vec3 positionOffset, float viewDistance,
                                LayerMask objectLayerMask, size_t limit = Physics2D::kNoLimit) {
  return static_cast<bool>(WithinRangePlatform(transform, positionOffset, viewDistance, objectLayerMask, limit));
}

struct ComponentCache {
  std::map<std::pair<int, std::type_index>, Ref<Component>> gameObjectComponentMap;
};

/// Remembers its answer, an empty one too, until `ClearCache`.
template <class T>
Ref<T> GetComponentForType(const SceneObject& target) {
  const auto [entry, isNew] =
      Global<ComponentCache>().gameObjectComponentMap.try_emplace({target.InstanceId(), typeid(T)});
  if (isNew) entry->second = target.GetComponent<T>();
  return entry->second.template As<T>();
}
inline void ClearCache() { Global<ComponentCache>().gameObjectComponentMap.clear(); }

}  // namespace MovementUtilities
