#pragma once

#include <concepts>
#include <optional>
#include <string_view>
#include <typeinfo>

#include "platform/core/ref.h"
#include "platform/scene/transform.h"

class Scope;
struct TemplateNode;

/// Where and how a new object starts. All of it is in place before any hook but OnBind runs.
struct Placement {
  Ref<Transform> parent;
  /// In the world. Without them the object keeps its own local values.
  std::optional<Vec3> position;
  std::optional<Quat> rotation;
  /// Injects every component of the tree.
  Scope* scope = nullptr;
  /// In place of the object's own switch.
  std::optional<bool> active;
};

/// Builds the objects of a template, reads their fields, runs OnBind, injects, and only then activates them. The root
/// is named after the key. Throws AssetError or JsonError, and then leaves nothing behind.
Ref<SceneObject> Instantiate(std::string_view key, const Placement& placement = {});
Ref<SceneObject> Instantiate(const TemplateNode& node, const Placement& placement = {});
inline Ref<SceneObject> Instantiate(std::string_view key, Ref<Transform> parent) {
  return Instantiate(key, Placement{.parent = parent});
}

/// A copy of a live tree, with the listed fields of its components. A `Ref` into the tree points into the copy.
Ref<SceneObject> CloneObject(const SceneObject& source, const Placement& placement = {});
inline Ref<SceneObject> CloneObject(const SceneObject& source, Ref<Transform> parent) {
  return CloneObject(source, Placement{.parent = parent});
}

namespace detail {

[[noreturn]] void DiscardForLackOf(const std::type_info& component, SceneObject& object);
Ref<Component> CloneComponent(const Component& source, const Placement& placement);

}  // namespace detail

/// Like the other `Instantiate`, but gives the root's T. It is an error when there is none.
template <class T>
Ref<T> Instantiate(std::string_view key, const Placement& placement = {}) {
  const Ref<SceneObject> object = Instantiate(key, placement);
  const Ref<T> component = object->GetComponent<T>();
  if (!component) detail::DiscardForLackOf(typeid(T), *object);
  return component;
}
template <class T>
Ref<T> Instantiate(std::string_view key, Ref<Transform> parent) {
  return Instantiate<T>(key, Placement{.parent = parent});
}

/// Clones the component's object, and gives the component's counterpart: `CloneObject(*rowTemplate, list)`.
template <std::derived_from<Component> T>
Ref<T> CloneObject(const T& source, const Placement& placement = {}) {
  return detail::CloneComponent(source, placement).template As<T>();
}
template <std::derived_from<Component> T>
Ref<T> CloneObject(const T& source, Ref<Transform> parent) {
  return CloneObject(source, Placement{.parent = parent});
}
