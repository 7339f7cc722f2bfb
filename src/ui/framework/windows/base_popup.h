#pragma once

#include <functional>

#include "platform/core/event.h"
#include "platform/navigation/window.h"
#include "ui/framework/windows/decorator.h"

class Button;
class IGameData;

/// A popup has closed.
struct OnClosePopup {};

/// The base of every popup. A subclass that overrides one of these hooks calls it too. See docs/how-to.md.
class BasePopup : public ModalWindow {
 public:
  // The buttons of these names close the popup, unless its template names others.
  static constexpr const char* nameButtonClose = "Button (Close)";
  static constexpr const char* nameButtonTapToClose = "Button (Tap to close)";

  /// Starts the decorators.
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;

  /// What the close buttons call.
  virtual void Close() { Close(nullptr); }
  /// Closes this popup and no other. The callbacks run even if it refuses the back key and so stays open.
  virtual void Close(std::function<void()> callback);
  /// Closes it even if it refuses the back key.
  virtual Task<> ForceClose();

  /// Closes a popup that has a close button.
  void OnBackdropClick() override;

  void Inject(Scope& scope) override;
  void OnBind() override;
  void OnCreate() override;

  /// Once, when the popup closes in whatever way.
  Event<> callbackExit;

 protected:
  Ref<Button> buttonClose;
  Ref<Button> buttonTapToClose;
  FIELDS(BasePopup, buttonClose, buttonTapToClose)

  Ref<IGameData> gameData;  // empty in a test scene

 private:
  void RunExitCallbacks() { std::exchange(callbackExit, {})(); }

  WindowDecorators decorators;
};
