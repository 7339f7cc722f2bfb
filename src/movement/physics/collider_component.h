#pragma once

#include <functional>

#include "movement/physics/query_shape.h"
#include "platform/scene/component.h"

class ColliderBase;

/// Is told of one overlap, with the way out of it and its depth, and may move the position and the rotation.
using PenetrationDelegate =
    std::function<void(Vec3& position, Quat& rotation, Transform& other, Vec3 direction, float distance)>;

/// An object's box, sphere or capsule collider, whether it is a 2D or a 3D one. The collider loses its friction and
/// bounce, and is switched on and off with this component.
class ColliderComponent : public Component {
 public:
  /// Wraps the first such collider of the object, or of its branch, a 2D one before a 3D one. Empty when there is none.
  static Ref<ColliderComponent> CreateInstance(SceneObject& object, bool includeChildren = true);

  virtual ColliderBase& GetCollider() const = 0;

  /// In 2D these have no depth.
  virtual Vec3 Size() const = 0;
  virtual void SetSize(Vec3 size) = 0;
  virtual Vec3 Offset() const = 0;
  virtual void SetOffset(Vec3 offset) = 0;
  virtual Vec3 BoundsSize() const = 0;
  Vec3 Center() const;
  /// How far its underside is above the object's origin.
  float BottomOffset() const { return Offset().y - Size().y / 2; }

  /// Counts the solids that the shape would overlap if it stood `bottomOffset` above `position`.
  virtual int OverlapBody(Vec3 position, Quat rotation, float bottomOffset) = 0;
  /// Calls `action` for each solid that the collider would overlap with its object there. False when there is none.
  virtual bool ComputePenetration(Vec3& position, Quat& rotation, const PenetrationDelegate& action) = 0;

  void OnEnable() override;
  void OnDisable() override;

 protected:
  QueryShape ShapeAt(Vec3 position, Quat rotation, float bottomOffset) const;
  virtual QueryShape ShapeAround(Vec3 center, Quat rotation) const;
};
