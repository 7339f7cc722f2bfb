#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/math/vector.h"
#include "platform/scene/component.h"

/// An object's place in the world and in the tree. A figure faces left either by a half turn about y or by a negative
/// x scale; WorldAxes mirrors for both.
class Transform final : public Component {
 public:
  Vec3 LocalPosition() const { return localPosition; }
  Quat LocalRotation() const { return localRotation; }
  Vec3 LocalScale() const { return localScale; }
  Vec3 LocalEulerAngles() const { return ToEulerDegrees(localRotation); }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalEulerAngles(Vec3 degrees) { SetLocalRotation(EulerDegrees(degrees)); }

  Vec3 Position() const { return World().position; }
  Quat Rotation() const { return World().rotation; }
  /// The product of the scales from the root down.
  Vec3 WorldScale() const { return World().scale; }
  Vec3 EulerAngles() const { return ToEulerDegrees(Rotation()); }
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetEulerAngles(Vec3 degrees) { SetRotation(EulerDegrees(degrees)); }
  void Translate(Vec3 worldOffset) { SetPosition(Position() + worldOffset); }

  /// The local axes turned by Rotation(), without any scale.
  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }

  /// Its columns are the local axes in the world, with every scale and mirroring.
  const glm::mat3& WorldAxes() const { return World().axes; }
  Vec3 TransformPoint(Vec3 local) const { return WorldAxes() * local + Position(); }
  /// An axis that is scaled to nothing gives 0.
  Vec3 InverseTransformPoint(Vec3 world) const;

  Ref<Transform> Parent() const { return parent; }
  Transform& Root() const;
  /// Becomes the last child; with no parent, a root of its scene. It keeps its place in the world, or else its local
  /// values.
  void SetParent(Ref<Transform> newParent, bool keepWorldPlace = true);
  /// Also true for the transform itself.
  bool IsChildOf(const Transform& ancestor) const;

  int ChildCount() const { return static_cast<int>(children.size()); }
  Transform& Child(int index) const;
  /// A copy, so the tree may change while it is walked.
  std::vector<Ref<Transform>> Children() const;
  /// The child of this name, or the descendant at this path ("Panel/Title"), active or not.
  Ref<Transform> Find(std::string_view path) const;
  /// The first descendant of this name, depth first.
  Ref<Transform> FindDescendant(std::string_view name) const;

  int SiblingIndex() const;
  /// The index is clamped to the siblings.
  void SetSiblingIndex(int index);
  void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }

 private:
  friend class Scene;
  friend class SceneObject;
  using Objects = std::vector<std::shared_ptr<SceneObject>>;

  struct WorldPlace {
    glm::mat3 axes{1};
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};
  };

  const WorldPlace& World() const {
    if (stale) UpdateWorld();
    return world;
  }
  void UpdateWorld() const;
  void Invalidate();

  Objects& Siblings() const;
  /// Hands the object to a parent, or else to a scene as a root.
  void Link(std::shared_ptr<SceneObject> object, Transform* newParent, Scene* scene);
  std::shared_ptr<SceneObject> Unlink();
  void NotifyChildrenChanged() const;

  Vec3 localPosition{0};
  Quat localRotation{1, 0, 0, 0};
  Vec3 localScale{1};
  Transform* parent = nullptr;
  Objects children;
  mutable WorldPlace world;
  mutable bool stale = true;
};
