/*
 * Keeps each object's place relative to its parent and derives the world place from it when
 * needed. Setters store the local value and mark the branch as stale; UpdateWorld later combines
 * it with the parent's world place. Below a stale transform everything is stale, a rule that lets
 * Invalidate stop early. Changes of parent go through Unlink and then Link, which keep the owning
 * list, the parent pointer and the root's scene pointer in step.
 */
#include "platform/scene/transform.h"

#include <algorithm>
#include <stdexcept>

#include "platform/core/log.h"
#include "platform/scene/scenes.h"

namespace {

// An axis with a zero divisor gives 0 instead of infinity: (6, 4, 2) by (2, 0, 1) is (3, 0, 2).
Vec3 DivideOrZero(Vec3 value, Vec3 divisor) {
  for (int axis = 0; axis < 3; ++axis) value[axis] = divisor[axis] != 0 ? value[axis] / divisor[axis] : 0;
  return value;
}

}  // namespace

void Transform::SetLocalPosition(Vec3 position) {
  if (std::exchange(localPosition, position) != position) Invalidate();
}

void Transform::SetLocalRotation(Quat rotation) {
  if (std::exchange(localRotation, rotation) != rotation) Invalidate();
}

void Transform::SetLocalScale(Vec3 scale) {
  if (std::exchange(localScale, scale) != scale) Invalidate();
}

void Transform::SetPosition(Vec3 position) {
  // Under an unrotated parent at (10, 0, 0) with scale 2, the world position (14, 0, 0) becomes
  // the local (2, 0, 0).
  SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}

void Transform::SetRotation(Quat rotation) {
  // The conjugate is the inverse only for a unit quaternion, so rotations must be normalised.
  SetLocalRotation(parent ? glm::conjugate(parent->Rotation()) * rotation : rotation);
}

Vec3 Transform::InverseTransformPoint(Vec3 point) const {
  // The outermost parent is undone first. Each level then takes off position, rotation and scale,
  // the reverse of the order in which UpdateWorld applies them.
  if (parent) point = parent->InverseTransformPoint(point);
  return DivideOrZero(glm::conjugate(localRotation) * (point - localPosition), localScale);
}

void Transform::UpdateWorld() const {
  glm::mat3 axes = glm::mat3_cast(localRotation);
  for (int axis = 0; axis < 3; ++axis) axes[axis] *= localScale[axis];
  if (parent) {
    const WorldPlace& above = parent->World();
    // Rotation and scale are carried along separately because the combined axes can be skewed,
    // when a rotated child has an unevenly scaled parent, and would not split cleanly into the
    // two.
    world = {above.axes * axes, above.axes * localPosition + above.position, above.rotation * localRotation,
             above.scale * localScale};
  } else {
    world = {axes, localPosition, localRotation, localScale};
  }
  // The parent was brought up to date above, so a fresh transform never sits below a stale one.
  stale = false;
}

void Transform::Invalidate() {
  // Everything below a stale transform is stale already.
  if (std::exchange(stale, true)) return;
  for (const auto& child : children) child->transform->Invalidate();
}

Transform& Transform::Root() const { return parent ? parent->Root() : const_cast<Transform&>(*this); }

// A transform counts as its own child. SetParent relies on this to refuse the object itself as
// parent, and DestroyNow to include the root of the tree.
bool Transform::IsChildOf(const Transform& ancestor) const {
  return this == &ancestor || (parent && parent->IsChildOf(ancestor));
}

void Transform::SetParent(Ref<Transform> newParent, bool keepWorldPlace) {
  SceneObject& object = Owner();
  if (newParent.WasDestroyed()) throw EmptyRefError("The new parent of " + object.Path() + " was destroyed");
  if (newParent == parent || object.destroying) return;
  if (newParent && newParent->IsChildOf(*this)) throw std::logic_error(object.Path() + " cannot be its own parent");

  // The world place and the scene must be read before Unlink, which clears the parent: below a
  // root, an object's own scene pointer is null.
  const WorldPlace before = World();
  Scene& scene = object.GetScene();
  Link(Unlink(), newParent.Get(), newParent ? nullptr : &scene);
  if (keepWorldPlace) {
    SetPosition(before.position);
    SetRotation(before.rotation);
    // Scale is divided axis by axis: a world scale of 6 under a parent scale of 2 becomes a local
    // 3.
    SetLocalScale(parent ? DivideOrZero(before.scale, parent->WorldScale()) : before.scale);
  }
  // Comes after the placing, so that activation hooks see the object where it will stay.
  object.ApplyActivation();
  if (!object.IsAlive()) return;
  for (const auto& component : GetComponentsInChildren<Component>(Inactive::Include)) {
    if (component) Guarded("OnParentChanged", [&] { component->OnParentChanged(); });
  }
}

Transform::Objects& Transform::Siblings() const { return parent ? parent->children : Owner().scene->roots; }

void Transform::Link(std::shared_ptr<SceneObject> object, Transform* newParent, Scene* scene) {
  // Parent and scene are both set before Siblings is called, which uses them to choose the list.
  // The object must not be in any list at this point.
  parent = newParent;
  object->scene = scene;
  Siblings().push_back(std::move(object));
  Invalidate();
  if (parent) parent->NotifyChildrenChanged();
}

// The result may be the only owner left, so a caller must pass it on to Link or keep the object
// alive by other means.
std::shared_ptr<SceneObject> Transform::Unlink() {
  Objects& siblings = Siblings();
  const auto place = siblings.begin() + SiblingIndex();
  auto object = std::move(*place);
  siblings.erase(place);
  // The former parent hears of it last, when the list no longer holds the object.
  if (const Transform* former = std::exchange(parent, nullptr)) former->NotifyChildrenChanged();
  return object;
}

void Transform::NotifyChildrenChanged() const {
  // This runs in the middle of a move, which an exception must not cut short. A hook may add a component.
  const auto& components = Owner().Components();
  // An index stays valid when the vector grows, and reading the size each time includes components
  // added by a hook.
  for (size_t i = 0; i < components.size(); ++i) {
    Guarded("OnChildrenChanged", [&] { components[i]->OnChildrenChanged(); });
  }
}

// A negative index turns into a huge unsigned one, so at() throws for it as it does for one past
// the end.
Transform& Transform::Child(int index) const { return *children.at(static_cast<size_t>(index))->transform; }

std::vector<Ref<Transform>> Transform::Children() const {
  std::vector<Ref<Transform>> all;
  all.reserve(children.size());
  for (const auto& child : children) all.emplace_back(child->transform);
  return all;
}

Ref<Transform> Transform::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  for (const auto& child : children) {
    // The whole path is tried as a name first, so a child whose name contains a slash can be
    // found. For "Tabs/Shop" the search then goes on for "Shop" in each child named "Tabs" until
    // one has it.
    if (child->name == path) return child->transform;
    if (slash == std::string_view::npos || child->name != path.substr(0, slash)) continue;
    if (auto found = child->transform->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Ref<Transform> Transform::FindDescendant(std::string_view name) const {
  for (const auto& child : children) {
    if (child->name == name) return child->transform;
    // Goes deep before wide: a match below the first child wins over a second child of that name.
    if (auto found = child->transform->FindDescendant(name)) return found;
  }
  return nullptr;
}

int Transform::SiblingIndex() const {
  // From the back, because the newest objects are those that come and go.
  const Objects& siblings = Siblings();
  // The loop has no other end than finding this transform, so it must be in the list.
  int index = static_cast<int>(siblings.size()) - 1;
  while (siblings[static_cast<size_t>(index)]->transform != this) --index;
  return index;
}

void Transform::SetSiblingIndex(int index) {
  Objects& siblings = Siblings();
  const auto from = siblings.begin() + SiblingIndex();
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (from == to) return;
  // Shifts only the objects in between. In A, B, C, D, moving B to 3 gives A, C, D, B, and moving
  // D to 1 gives A, D, B, C.
  from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
  if (parent) parent->NotifyChildrenChanged();
}
