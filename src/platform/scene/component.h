#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>

#include "platform/core/ref.h"
#include "platform/scene/component_search.h"
#include "platform/scene/scene_object.h"

namespace detail {

class Lifecycle;

/// The hooks that run every frame or step. A component is only on the lists of those that its class overrides.
enum class Tick { PhysicsStep, Frame, LateFrame, EndOfFrame };
constexpr size_t kTickCount = 4;

struct ComponentTraits {
  std::array<bool, kTickCount> ticks{};
  bool starts = false;
  int executionOrder = 0;
};

}  // namespace detail

/// A piece of behaviour on a SceneObject. Override the hooks that it needs; the others cost nothing. An exception ends
/// only the hook that threw, and is logged.
class Component : public Object, public ComponentSearch<Component> {
 public:
  /// Redeclare it in a class whose hooks must run before (lower) or after those of others.
  static constexpr int kExecutionOrder = 0;

  /// Once, when its template has been read and before injection: fills the references that the template left out.
  virtual void OnBind() {}
  /// Once, as soon as its object is first active, even if this component is disabled.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  /// Once, before its first frame or physics step, and so after whoever spawned it has set it up.
  virtual void OnStart() {}
  virtual void OnPhysicsStep() {}
  virtual void OnFrame() {}
  /// After every OnFrame and the animations.
  virtual void OnLateFrame() {}
  /// After layout, before drawing.
  virtual void OnEndOfFrame() {}
  virtual void OnDisable() {}
  /// Only if OnCreate ran. The object and its tree can still be read.
  virtual void OnDestroy() {}

  virtual void OnAppPause(bool paused) {}
  virtual void OnAppFocus(bool focused) {}
  virtual void OnAppQuit() {}

  /// The object, or one above it, got another parent.
  virtual void OnParentChanged() {}
  /// The object gained or lost a child, or their order changed. It must not change the tree.
  virtual void OnChildrenChanged() {}
  virtual void OnLayerChanged() {}

  /// Asking for the object or its transform throws once the component is destroyed.
  SceneObject& Owner() const { return *owner; }
  Transform& GetTransform() const { return owner->GetTransform(); }

  /// Its own switch.
  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool on);
  /// True between OnEnable and OnDisable.
  bool IsActiveAndEnabled() const { return running; }

  /// Cancelled the next time this component is disabled, by its own switch or with its object, or is destroyed.
  CancelToken DisableToken() const;
  /// See SceneObject::RentalToken.
  CancelToken RentalToken() const;

  /// Removes this component alone, at the end of the frame. `Owner().Destroy()` destroys the object.
  void DestroyComponent();
  void DestroyComponentNow();

 protected:
  Component() = default;
  Component(const Component&) = delete;

 private:
  friend class SceneObject;
  friend class detail::Lifecycle;
  template <class T>
  friend std::shared_ptr<T> MakeComponent();

  void BindIfActive();
  void CreateIfDue();
  void SyncEnabled();
  void RunDestroyHook();
  void RunHook(void (Component::*hook)(), const char* name);

  Ref<SceneObject> owner;
  detail::ComponentTraits traits;
  /// Its places on the tick lists, while it is on them.
  std::array<uint32_t, detail::kTickCount> tickSlots{};
  mutable std::optional<CancelSource> disabled;
  bool enabled = true;
  bool bound = false;
  bool created = false;
  bool running = false;
  bool started = false;
  bool ticking = false;
  bool destroying = false;
};

namespace detail {

// An inherited hook is still a member of Component; an override is T's, or out of reach.
using InheritedHook = void (Component::*)();
template <class T>
concept InheritsOnStart = std::same_as<decltype(&T::OnStart), InheritedHook>;
template <class T>
concept InheritsOnPhysicsStep = std::same_as<decltype(&T::OnPhysicsStep), InheritedHook>;
template <class T>
concept InheritsOnFrame = std::same_as<decltype(&T::OnFrame), InheritedHook>;
template <class T>
concept InheritsOnLateFrame = std::same_as<decltype(&T::OnLateFrame), InheritedHook>;
template <class T>
concept InheritsOnEndOfFrame = std::same_as<decltype(&T::OnEndOfFrame), InheritedHook>;

template <class T>
inline constexpr ComponentTraits kTraitsOf{
    .ticks = {!InheritsOnPhysicsStep<T>, !InheritsOnFrame<T>, !InheritsOnLateFrame<T>, !InheritsOnEndOfFrame<T>},
    .starts = !InheritsOnStart<T>,
    .executionOrder = T::kExecutionOrder};

}  // namespace detail

template <class T>
std::shared_ptr<T> MakeComponent() {
  auto component = std::make_shared<T>();
  static_cast<Component&>(*component).traits = detail::kTraitsOf<T>;
  return component;
}
