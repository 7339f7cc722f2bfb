#pragma once

#include <vector>

#include "platform/navigation/window_container.h"

/// A stack of screens or of modals. Pushes and pops take place one at a time, in the order in which they were asked
/// for, and nothing in this layer or below can be tapped meanwhile.
class WindowStack : public WindowContainer {
 public:
  /// Ends when the window has entered.
  Task<> Push(WindowOptions options, Args args = {});
  /// Takes whichever window is on top when its turn comes; on an empty stack it does nothing.
  Task<> Pop(bool playAnimation = true, Args args = {});
  /// Takes this window, wherever it lies. Does nothing if it has gone.
  Task<> Remove(Ref<StackedWindow> window, bool playAnimation = true);

  /// From the bottom up. A window counts from the start of its entry to the end of its exit.
  std::vector<Ref<StackedWindow>> Windows() const;
  int Count() const { return static_cast<int>(Windows().size()); }
  /// Empty for an empty stack.
  Ref<StackedWindow> Top() const;

  void OnCreate() override;

 protected:
  virtual void BeforeInitialize(StackedWindow& window) {}
  /// The transitions. `below` may be empty.
  virtual Task<> Enter(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) = 0;
  virtual Task<> Exit(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) = 0;
  virtual void AfterPop() {}

 private:
  void OnTransitionChanged() override { blocker->SetActive(IsInTransition()); }
  Task<> RunPush(WindowOptions options, Args args);
  Task<> RunPop(bool playAnimation, Args args);
  Task<> RunRemove(Ref<StackedWindow> window, bool playAnimation);

  std::vector<Ref<StackedWindow>> windows;
  Ref<SceneObject> blocker;
};

/// The screens. Only the top one is active.
class ScreenContainer : public WindowStack {
 protected:
  bool Accepts(const Window& window) const override { return dynamic_cast<const ScreenWindow*>(&window); }
  Task<> Enter(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) override;
  Task<> Exit(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) override;
};

/// The popups. All stay active, each over a backdrop of its own.
class ModalContainer : public WindowStack {
 protected:
  bool Accepts(const Window& window) const override { return dynamic_cast<const ModalWindow*>(&window); }
  void BeforeInitialize(StackedWindow& window) override;
  Task<> Enter(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) override;
  Task<> Exit(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) override;
  void AfterPop() override;

 private:
  Task<> AnimateWithBackdrop(Ref<ModalWindow> modal, bool entering, bool playAnimation);
};
