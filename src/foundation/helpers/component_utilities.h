#pragma once

#include "platform/core/log.h"
#include "platform/scene/transform.h"

namespace ComponentUtilities {

/// The first T2 under a T1 that lies on the caller's line of ancestors or in its own subtree. This is how the parts of
/// a unit find each other without reaching into a neighbour under the same root.
template <class T1, class T2 = T1>
Ref<T2> GetComponentInBranch(const Component& caller, bool includeInactive = true) {
  const Inactive inactive = includeInactive ? Inactive::Include : Inactive::Skip;
  const Transform& own = caller.GetTransform();
  const auto candidates = own.Root().GetComponentsInChildren<T1>(inactive);
  if (candidates.empty()) Log::Warning("Root component: No objects found with {} component", TypeName(typeid(T1)));
  for (const Ref<T1>& candidate : candidates) {
    const Transform& theirs = candidate.template As<Component>()->GetTransform();
    if (!own.IsChildOf(theirs) && !theirs.IsChildOf(own)) continue;
    if (Ref<T2> found = theirs.GetComponentInChildren<T2>(inactive)) return found;
  }
  return nullptr;
}

/// `target` is an object or one of its components. A missing T is added to the object itself.
template <class T>
Ref<T> GetOrAddComponent(const auto& target, bool includeChildren = false) {
  SceneObject& object = target.Owner();
  const Ref<T> found = includeChildren ? object.GetComponentInChildren<T>() : object.GetComponent<T>();
  return found ? found : object.AddComponent<T>();
}

/// Adds a missing T1 only to an object that carries a T2.
template <class T1, class T2>
Ref<T1> GetOrAddComponent(const auto& target) {
  SceneObject& object = target.Owner();
  return object.GetComponent<T2>() ? object.GetOrAddComponent<T1>() : object.GetComponent<T1>();
}

}  // namespace ComponentUtilities
