#pragma once

#include <ranges>

#include "platform/draw/affine.h"
#include "platform/scene/transform.h"

/// Walks of the object tree that the UI makes on every frame, and that therefore allocate nothing.
namespace UiTree {

SceneObject* Parent(const SceneObject& object);

/// The tree must not lose children while this is walked.
inline auto Children(const SceneObject& object) {
  const Transform* transform = &object.GetTransform();
  return std::views::iota(0, transform->ChildCount()) |
         std::views::transform([transform](int index) { return &transform->Child(index).Owner(); });
}

/// Visits the object's enabled components of one kind.
template <class T, class Visit>
void ForEach(const SceneObject& object, Visit visit) {
  // By index, because a visit may add a component. The first is the transform.
  for (size_t i = 1; i < object.Components().size(); ++i) {
    Component& component = *object.Components()[i];
    if (!component.IsEnabled()) continue;
    if (auto* found = dynamic_cast<T*>(&component)) visit(*found);
  }
}

/// The object's enabled component of one kind, or null.
template <class T>
T* Find(const SceneObject& object) {
  T* first = nullptr;
  ForEach<T>(object, [&](T& found) { first = first ? first : &found; });
  return first;
}

/// From the object's own space to its parent's, and to the screen.
Affine ToParent(const SceneObject& object);
Affine ToScreen(const SceneObject& object);

}  // namespace UiTree
