/*
 * Runs pushes, pops and removals of windows as queued changes, with hooks around the transitions.
 * Push, Pop and Remove only queue; the Run methods do the work when their turn comes, and leave
 * the transition to the subclass's Enter and Exit. The Will hooks go through Tolerate and the Did
 * hooks through Guarded, so that one that throws does not stop the change. A failing Initialize
 * does end a push.
 */
#include "platform/navigation/window_stack.h"

#include "platform/assets/instantiate.h"
#include "platform/core/log.h"
#include "platform/navigation/window_layers.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"

namespace {

/// Stops every pointer, unseen.
class PointerBlock : public Widget {
 public:
  bool StopsPointer() const override { return true; }
};

void Notify(const Ref<StackedWindow>& window, void (StackedWindow::*hook)(Args), const Args& args) {
  if (window) Guarded("a window's hook", [&] { (window.Get()->*hook)(args); });
}

// The window is tested when the hook is called, not when the closure is made, as an earlier hook
// may have destroyed it.
std::function<Task<>()> Hook(Ref<StackedWindow> window, Task<> (StackedWindow::*hook)(Args), Args args) {
  return [=] { return window ? (window.Get()->*hook)(args) : Task<>(); };
}

}  // namespace

void WindowStack::OnCreate() {
  blocker = SceneObject::Create("Transition", GetTransform(), false);
  blocker->AddComponent<PointerBlock>();
  // A canvas of its own keeps it in front of the windows that are added while it is up.
  blocker->AddComponent<Canvas>()->sortingOrder = GetComponent<Canvas>()->sortingOrder;
  RectTransform::Of(*blocker).Fill();
}

std::vector<Ref<StackedWindow>> WindowStack::Windows() const {
  std::vector<Ref<StackedWindow>> alive = windows;
  std::erase(alive, nullptr);
  return alive;
}

Ref<StackedWindow> WindowStack::Top() const {
  const auto alive = Windows();
  return alive.empty() ? nullptr : alive.back();
}

Task<> WindowStack::Push(WindowOptions options, Args args) {
  return InTurn([=, this] { return RunPush(options, args); });
}

Task<> WindowStack::Pop(bool playAnimation, Args args) {
  return InTurn([=, this] { return RunPop(playAnimation, args); });
}

Task<> WindowStack::Remove(Ref<StackedWindow> window, bool playAnimation) {
  return InTurn([=, this] { return RunRemove(window, playAnimation); });
}

Task<> WindowStack::RunPush(WindowOptions options, Args args) {
  const auto window = (co_await Acquire(options)).As<StackedWindow>();
  BeforeInitialize(*window);
  co_await Prepare(window, args);
  // Read after Initialize, which may take many frames: the window that was on top before may be
  // gone by now. If Initialize fails, the stack has not been touched.
  const Ref<StackedWindow> below = Top();
  co_await Tolerate(Hook(below, &StackedWindow::WillPushExit, args));
  co_await Tolerate(Hook(window, &StackedWindow::WillPushEnter, args));
  if (!window) co_return;
  windows.push_back(window);
  co_await Enter(window, below, options.playAnimation);
  Notify(below, &StackedWindow::DidPushExit, args);
  Notify(window, &StackedWindow::DidPushEnter, args);
}

Task<> WindowStack::RunPop(bool playAnimation, Args args) {
  windows = Windows();
  if (windows.empty()) co_return;
  const Ref<StackedWindow> window = windows.back();
  const Ref<StackedWindow> below = windows.size() > 1 ? windows[windows.size() - 2] : nullptr;
  co_await Tolerate(Hook(window, &StackedWindow::WillPopExit, args));
  // Enter switched a covered screen off; it must be active again before its hook runs and before
  // the leaving one fades and reveals it.
  if (below) below->Owner().SetActive(true);
  co_await Tolerate(Hook(below, &StackedWindow::WillPopEnter, args));
  co_await Exit(window, below, playAnimation);
  // This is still the leaving window's entry, even if the window was destroyed meanwhile, as no
  // other change alters the list during this turn.
  windows.pop_back();
  Notify(window, &StackedWindow::DidPopExit, args);
  Notify(below, &StackedWindow::DidPopEnter, args);
  co_await Release(window, args);
  AfterPop();
}

Task<> WindowStack::RunRemove(Ref<StackedWindow> window, bool playAnimation) {
  // The window may have left while this call waited its turn.
  if (!window || std::ranges::count(windows, window) == 0) co_return;
  if (window == Top()) co_return co_await RunPop(playAnimation, {});
  // A window below the top leaves without a transition: removing B from A, B, C calls the hooks of
  // B alone and leaves C on top.
  co_await Tolerate(Hook(window, &StackedWindow::WillPopExit, {}));
  std::erase(windows, window);
  Notify(window, &StackedWindow::DidPopExit, {});
  co_await Release(window, {});
}

Task<> ScreenContainer::Enter(Ref<StackedWindow> window, Ref<StackedWindow> below, bool playAnimation) {
  co_await Animate(window, true, playAnimation);
  // Done only after the transition, so that the old screen stays visible behind the new one while
  // that fades in.
  if (below) below->Owner().SetActive(false);
}

Task<> ScreenContainer::Exit(Ref<StackedWindow> window, Ref<StackedWindow>, bool playAnimation) {
  return Animate(window, false, playAnimation);
}

void ModalContainer::BeforeInitialize(StackedWindow& window) {
  Guarded("a window's hook", [&] { static_cast<ModalWindow&>(window).OnBeforeInitialize(); });
}

Task<> ModalContainer::Enter(Ref<StackedWindow> window, Ref<StackedWindow>, bool playAnimation) {
  const Ref<SceneObject> backdrop = Instantiate(settings.backdrop, GetTransform());
  // Taking the window's place among the siblings puts the backdrop directly behind it.
  backdrop->GetTransform().SetSiblingIndex(window->GetTransform().SiblingIndex());
  // The backdrop is tied to the rental, so Release takes it away even when the window itself is
  // pooled, and the next showing makes a new one.
  window->RentalToken()
      .OnCancel([backdrop] {
        if (!backdrop) return;
        backdrop->SetActive(false);
        backdrop->Destroy();
      })
      .Keep();
  const Ref<ModalWindow> modal = window.As<ModalWindow>();
  modal->backdrop = backdrop;
  if (const auto button = backdrop->GetComponent<Button>()) {
    button->onClick.Subscribe(modal.Get(), &ModalWindow::OnBackdropClick);
  }
  return AnimateWithBackdrop(modal, true, playAnimation);
}

Task<> ModalContainer::Exit(Ref<StackedWindow> window, Ref<StackedWindow>, bool playAnimation) {
  return AnimateWithBackdrop(window.As<ModalWindow>(), false, playAnimation);
}

Task<> ModalContainer::AnimateWithBackdrop(Ref<ModalWindow> modal, bool entering, bool playAnimation) {
  if (!modal) return {};
  const Ref<CanvasGroup> veil = modal->backdrop->GetOrAddComponent<CanvasGroup>();
  // The backdrop follows the window's own alpha: at 0.5, with a backdropAlpha of 0.6, it gets 0.3.
  return Animate(modal, entering, playAnimation, [=](float alpha) { veil->alpha = alpha * modal->backdropAlpha; });
}

void ModalContainer::AfterPop() {
  const Ref<ScreenContainer> screens = layers->Find<ScreenContainer>();
  // While another popup remains, the screen is still covered and is not told.
  if (Top() || !screens || !screens->Top()) return;
  Guarded("a window's hook", [&] { screens->Top().As<ScreenWindow>()->EnterByPopupAction(); });
}
