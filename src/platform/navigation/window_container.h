#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/navigation/window.h"
#include "platform/navigation/window_options.h"

class WindowLayers;

ENUM(ContainerKind, Modal, Screen, Activity, Toast)

/// One entry of the layer settings.
struct ContainerSettings {
  std::string name;
  ContainerKind kind = ContainerKind::Modal;
  /// Without it, the layers lie in the order of their entries.
  std::optional<int> sortingOrder;
  WindowTransition transition = WindowTransition::Fade;
  float seconds = 0.15f;
  bool pooling = false;
  /// The template that goes behind each modal.
  AssetRef backdrop;
  FIELDS(ContainerSettings, name, kind, sortingOrder, transition, seconds, pooling, backdrop)
};

/// One layer of windows, on a canvas of its own: what stacks, activities and toasts have in common.
class WindowContainer : public Component {
 public:
  /// Builds a window ahead of its next showing.
  Task<> Preload(WindowOptions options);
  /// True from the start of a push, pop, show or hide until the last one that waits its turn has ended.
  bool IsInTransition() const { return changes > 0; }

 protected:
  /// Runs a change when those asked for before it have ended.
  Task<> InTurn(std::function<Task<>()> change);

  /// A window of the container's kind that is injected and active, but not yet visible.
  Task<Ref<Window>> Acquire(WindowOptions options);
  /// Awaits `Initialize`, and destroys the window if that fails.
  Task<> Prepare(Ref<Window> window, Args args);
  /// Plays the window's transition, in place of any that it is in. `companion` fades with it.
  Task<> Animate(Ref<Window> window, bool entering, bool playAnimation, std::function<void(float)> companion = {});
  /// Awaits `Cleanup`, then pools or destroys the window.
  Task<> Release(Ref<Window> window, Args args);

  /// Awaits a window's hook. Its failure is logged and no more, so that no window can get stuck half open.
  static Task<> Tolerate(std::function<Task<>()> hook);

  virtual bool Accepts(const Window& window) const = 0;
  virtual void OnTransitionChanged() {}

  ContainerSettings settings;
  Ref<WindowLayers> layers;

 private:
  friend class WindowLayers;

  Ref<Window> Build(const std::string& key);

  std::vector<Ref<Window>> idle;
  Task<> lastChange;
  int changes = 0;
};
