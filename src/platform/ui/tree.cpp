/*
 * Finds an object's parent, null for a root, and builds the transforms that take its own space to
 * the parent's and to the screen.
 */
#include "platform/ui/tree.h"

namespace UiTree {

SceneObject* Parent(const SceneObject& object) {
  const Ref<Transform> parent = object.GetTransform().Parent();
  return parent ? &parent->Owner() : nullptr;
}

Affine ToParent(const SceneObject& object) {
  const Transform& transform = object.GetTransform();
  const Quat rotation = transform.LocalRotation();
  const Vec3 scale = transform.LocalScale();
  const Vec2 position = transform.LocalPosition();
  // A unit quaternion with w of 1 turns nothing, so the axes are just the scales and two rotations
  // are saved.
  if (rotation.w == 1) return {{scale.x, 0}, {0, scale.y}, position};
  return {rotation * Vec3(scale.x, 0, 0), rotation * Vec3(0, scale.y, 0), position};
}

Affine ToScreen(const SceneObject& object) {
  const Transform& transform = object.GetTransform();
  return {transform.WorldAxes()[0], transform.WorldAxes()[1], transform.Position()};
}

}  // namespace UiTree
