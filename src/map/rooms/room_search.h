#pragma once

#include <vector>

#include "platform/scene/transform.h"

/// The components on or below the root, but for those in a branch that is switched off. It also serves while the root
/// is being built, when nothing is active yet.
template <class T>
std::vector<Ref<T>> SwitchedOnBelow(const SceneObject& root) {
  std::vector<Ref<T>> found = root.GetComponents<T>();
  for (const Ref<Transform>& child : root.GetTransform().Children()) {
    if (!child->Owner().IsActiveSelf()) continue;
    for (const Ref<T>& below : SwitchedOnBelow<T>(child->Owner())) found.push_back(below);
  }
  return found;
}
