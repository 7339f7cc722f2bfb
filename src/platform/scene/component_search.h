#pragma once

#include <vector>

#include "platform/core/ref.h"

class Component;
class SceneObject;

/// Whether a search looks into inactive objects. The object that it starts from always counts.
enum class Inactive { Skip, Include };

namespace detail {

enum class SearchReach { Self, Children, Parents };

struct ComponentQuery {
  bool (*matches)(Component&);
  Inactive inactive = Inactive::Skip;
  /// Receives every match; if null, the search stops at the first.
  std::vector<Component*>* all = nullptr;
};

Component* Search(const SceneObject& start, SearchReach reach, const ComponentQuery& query);

template <class T>
bool IsA(Component& component) {
  return dynamic_cast<T*>(&component) != nullptr;
}

template <class T>
std::vector<Ref<T>> AsRefs(const std::vector<Component*>& components) {
  std::vector<Ref<T>> refs;
  refs.reserve(components.size());
  for (Component* component : components) refs.emplace_back(dynamic_cast<T*>(component));
  return refs;
}

}  // namespace detail

/// The searches that scene objects and components share. T is a component class, a base class or an interface.
/// An object's own components come first, in their order; children are searched depth first.
template <class Self>
class ComponentSearch {
 public:
  template <class T>
  Ref<T> GetComponent() const {
    return First<T>(detail::SearchReach::Self, Inactive::Include);
  }
  template <class T>
  Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const {
    return First<T>(detail::SearchReach::Children, inactive);
  }
  template <class T>
  Ref<T> GetComponentInParent(Inactive inactive = Inactive::Include) const {
    return First<T>(detail::SearchReach::Parents, inactive);
  }
  template <class T>
  std::vector<Ref<T>> GetComponents() const {
    return All<T>(detail::SearchReach::Self, Inactive::Include);
  }
  template <class T>
  std::vector<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const {
    return All<T>(detail::SearchReach::Children, inactive);
  }
  template <class T>
  std::vector<Ref<T>> GetComponentsInParent(Inactive inactive = Inactive::Include) const {
    return All<T>(detail::SearchReach::Parents, inactive);
  }

 private:
  template <class T>
  Ref<T> First(detail::SearchReach reach, Inactive inactive) const {
    const SceneObject& start = static_cast<const Self*>(this)->Owner();
    return dynamic_cast<T*>(detail::Search(start, reach, {detail::IsA<T>, inactive}));
  }
  template <class T>
  std::vector<Ref<T>> All(detail::SearchReach reach, Inactive inactive) const {
    std::vector<Component*> found;
    detail::Search(static_cast<const Self*>(this)->Owner(), reach, {detail::IsA<T>, inactive, &found});
    return detail::AsRefs<T>(found);
  }
};
