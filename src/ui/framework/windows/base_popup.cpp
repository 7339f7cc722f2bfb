/*
 * Closes popups through the window container and runs their exit callbacks once. OnBind finds the
 * buttons by name and OnCreate subscribes them to Close. DidPopExit also stops the decorators and
 * announces the closing on the bus.
 */
#include "ui/framework/windows/base_popup.h"

#include "foundation/helpers/generic_utils.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/game_data_access.h"

void BasePopup::Inject(Scope& scope) { gameData = scope.TryResolve<IGameData>(); }

void BasePopup::OnBind() {
  const auto find = [&](const char* name) {
    return Utils::FindChildComponentByRecursion<Button>(GetTransform(), name);
  };
  if (!buttonClose) buttonClose = find(nameButtonClose);
  if (!buttonTapToClose) buttonTapToClose = find(nameButtonTapToClose);
}

void BasePopup::OnCreate() {
  for (const Ref<Button>& button : {buttonClose, buttonTapToClose}) {
    if (button) button->onClick.Subscribe(this, [this] { Close(); });
  }
}

Task<> BasePopup::Initialize(Args) {
  decorators.Start(*this);
  return {};
}

void BasePopup::Close(std::function<void()> callback) {
  // The popup may be gone when this runs, hence the test of self. RunExitCallbacks empties the
  // event before firing it, so DidPopExit can call it too without a repeat.
  const auto afterClose = [self = Ref(this), callback] {
    if (self) self->RunExitCallbacks();
    if (callback) callback();
  };
  ScreenNavigator::ContainerManager()->CloseWindow(this, afterClose).Forget();
}

void BasePopup::OnBackdropClick() {
  // Clicks the button instead of closing directly, so a hidden or disabled close button also
  // blocks the backdrop.
  if (buttonClose && buttonClose->IsActiveAndEnabled() && buttonClose->IsInteractable()) buttonClose->Click();
}

Task<> BasePopup::ForceClose() { return ScreenNavigator::ContainerManager()->CloseWindow(this); }

void BasePopup::DidPopExit(Args) {
  RunExitCallbacks();
  decorators.Stop();
  Bus::Publish(OnClosePopup{});
}

REGISTER_COMPONENT(BasePopup)
