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
  std::vector<const Transform*> line;  // from the caller up; a pool's root may hold hundreds of others
  for (const Transform* each = &own; each; each = each->Parent().Get()) line.push_back(each);
  for (; !line.empty(); line.pop_back()) {
    const Transform& ancestor = *line.back();
    if (!includeInactive && !ancestor.Owner().IsActiveSelf()) break;
    const auto candidates =
        &ancestor == &own ? own.GetComponentsInChildren<T1>(inactive) : ancestor.GetComponents<T1>();
    for (const Ref<T1>& candidate : candidates) {
      const Transform& theirs = candidate.template As<Component>()->GetTransform();
      if (Ref<T2> found = theirs.GetComponentInChildren<T2>(inactive)) return found;
    }
  }
  if (!own.Root().GetComponentInChildren<T1>(inactive)) {
    Log::Warning("Root component: No objects found with {} component", TypeName(typeid(T1)));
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
