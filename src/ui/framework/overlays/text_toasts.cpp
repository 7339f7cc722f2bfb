/*
 * Each toast sets its label and then starts a timer that hides it. Initialize passes the argument
 * to Show, and when the wait ends the virtual HideToast runs, so a ToastMessage also marks itself
 * completed then.
 */
#include "ui/framework/overlays/text_toasts.h"

#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"

void TimedTextToast::Show(std::string text, TimeKind clock) {
  txtContent->SetText(std::move(text));
  HideAfterDelay(clock);
}

void TimedToast::HideAfterDelay(TimeKind clock) {
  CallAfter(timeDelay, timer.Renew(), [this] { HideToast(); }, clock);
}

void TimedToast::HideToast() {
  timer.Cancel();
  ScreenNavigator::ContainerManager()->HideToast(Ref<ToastWindow>(this)).Forget();
}

Task<> ToastMessage::Initialize(Args args) {
  // Reset for each showing, because the last HideToast left it true.
  IsCompleted.Set(false);
  Show(args.Get<std::string>(0), TimeKind::Unscaled);
  return {};
}

void ToastMessage::HideToast() {
  TimedToast::HideToast();
  IsCompleted.Set(true);
}

Task<> ToastLevelUp::Initialize(Args args) {
  Show(std::to_string(args.Get<int>(0)), TimeKind::Scaled);
  return {};
}

REGISTER_COMPONENT(ToastMessage)
REGISTER_COMPONENT(ToastLevelUp)
