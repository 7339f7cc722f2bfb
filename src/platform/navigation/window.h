#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/core/task.h"
#include "platform/data/args.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

ENUM(WindowTransition, None, Fade, Pop)

/// The component at the root of a window's template. Its container makes the object, injects it, activates it unseen,
/// awaits `Initialize` and only then shows it. A pooled window goes through the same for every showing, and its
/// RentalToken() ends with each. Windows come and go on unscaled time. See docs/windows.md.
class Window : public Component {
 public:
  /// In place of its container's.
  std::optional<WindowTransition> transition;
  FIELDS(Window, transition)

  /// If it fails the window is not shown, and the failure goes to whoever opened it.
  virtual Task<> Initialize(Args args) { return {}; }
  /// The last hook of a showing.
  virtual Task<> Cleanup(Args args) { return {}; }

  /// The key of its template.
  const std::string& Key() const { return key; }

 private:
  friend class WindowContainer;
  std::string key;
  bool pooled = false;
  CancelSource fading;
};

/// A window of a stack. A push makes the new window enter and the one below exit; a pop, the other way round. The Will
/// hooks are awaited before the transition, and the Did hooks follow it, when the stack has its new top.
class StackedWindow : public Window {
 public:
  /// For whoever handles the back key: the containers themselves pop any window.
  bool dontHandleBackKey = false;
  FIELDS(StackedWindow, dontHandleBackKey)

  virtual Task<> WillPushEnter(Args args) { return {}; }
  virtual void DidPushEnter(Args args) {}
  virtual Task<> WillPushExit(Args args) { return {}; }
  virtual void DidPushExit(Args args) {}
  virtual Task<> WillPopEnter(Args args) { return {}; }
  virtual void DidPopEnter(Args args) {}
  virtual Task<> WillPopExit(Args args) { return {}; }
  virtual void DidPopExit(Args args) {}
};

/// A full screen. It is inactive while another screen lies above it.
class ScreenWindow : public StackedWindow {
 public:
  /// The last popup above this screen has closed.
  virtual void EnterByPopupAction() {}
};

/// A popup, over a backdrop that dims and blocks all that lies below.
class ModalWindow : public StackedWindow {
 public:
  /// 0 leaves what is behind undimmed, though still out of reach.
  float backdropAlpha = 1;
  FIELDS(ModalWindow, backdropAlpha)

  virtual void OnBeforeInitialize() {}
  /// A click beside the popup.
  virtual void OnBackdropClick() {}

 private:
  friend class ModalContainer;
  Ref<SceneObject> backdrop;
};

/// An overlay that is shown and hidden by its key, such as a loading screen.
class ActivityWindow : public Window {};

/// A short-lived overlay. Several of one key may show together.
class ToastWindow : public Window {
 public:
  /// Each kind of toast says how it leaves.
  virtual void HideToast() {}

  /// Calls `onChangeValue` once a frame with a value that rises from 0 to 1, and then `onFinish`. Each frame counts as
  /// one physics step, so it also runs in a pause. Cancelling it, or destroying the toast, ends it without more calls.
  Task<> StartEffect(float duration, std::function<void(float)> onChangeValue, std::function<void()> onFinish = {},
                     CancelToken cancel = {});
};
