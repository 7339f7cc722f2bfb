#include "ui/framework/navigation/window_container_manager.h"

#include "foundation/logging/debug.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/ui/canvas_group.h"

namespace {

/// Popups asked for closer together than this, in seconds, show one after the other.
constexpr float kPopupBurst = 0.15f;

struct LastPreload {
  int64_t frame = -1;
};

Task<> PopDownTo(Ref<WindowStack> stack, int count, bool playAnimation) {
  while (stack->Count() > count) co_await stack->Pop(playAnimation);
}

}  // namespace

Task<> WindowContainerManager::Exclusively(std::function<Task<>()> change) {
  while (IsLoading) co_await NextFrame(DestroyToken());
  IsLoading = true;
  HideToolTip();  // It may point at something that goes or will be covered.
  try {
    co_await change();
  } catch (...) {
    IsLoading = false;
    throw;
  }
  IsLoading = false;
}

Task<> WindowContainerManager::PreLoad(Ref<WindowContainer> container, WindowOptions options) {
  if (options.loadAsync) co_await Assets::Fetch(options.key);
  // One a frame: nobody waits for them yet, and together they would hold it up.
  int64_t& last = Global<LastPreload>().frame;
  while (last == Clock::FrameCount()) co_await NextFrame(container->DestroyToken());
  last = Clock::FrameCount();
  co_await container->Preload(options);
  Debug::Log("Preload success: " + options.key);
}

Task<> WindowContainerManager::PreLoadModals(std::vector<std::string> keys) {
  for (const std::string& key : keys) {
    co_await NextFrame(DestroyToken());
    co_await PreLoadModalAsync(key);
  }
}

Task<> WindowContainerManager::LoadScreenAsync(WindowOptions options, Args data) {
  return Exclusively([=, this] { return IsScreenOpenning(options.key) ? Task<>() : PushScreen(options, data); });
}

Task<> WindowContainerManager::PushScreen(WindowOptions options, Args data) {
  co_await PopDownTo(Modals(), 0, false);
  co_await Screens()->Push(options, data);
}

Task<> WindowContainerManager::PopToRootScreen(bool playAnimation) {
  return Exclusively([=, this] { return PopDownToRoot(playAnimation); });
}

Task<> WindowContainerManager::PopDownToRoot(bool playAnimation) {
  co_await PopDownTo(Modals(), 0, playAnimation);
  co_await PopDownTo(Screens(), 1, playAnimation);
}

Task<> WindowContainerManager::LoadModalAsync(WindowOptions options, Args data) {
  // Another may have been asked for as the one before it closed, and has its turn in the frame that passes here.
  while (Clock::UnscaledTime() - _timeShowPopup < kPopupBurst) {
    do co_await NextFrame(DestroyToken());
    while (IsLoading || IsOpeningAModal());
  }
  _timeShowPopup = Clock::UnscaledTime();
  co_await Exclusively([&] { return Modals()->Push(options, data); });
}

Task<> WindowContainerManager::PopModalAsync(bool playAnimation, Args data) {
  return Exclusively([=, this] { return Modals()->Pop(playAnimation, data); });
}

Task<> WindowContainerManager::RunPopTopmostModalAsync(bool playAnimation, bool isIgnoreBackKey) {
  return Exclusively([=, this] {
    const Ref<ModalWindow> top = GetModal();
    return top && top->dontHandleBackKey && !isIgnoreBackKey ? Task<>() : Modals()->Pop(playAnimation);
  });
}

Task<> WindowContainerManager::PopAllModalAsync() {
  return Exclusively([this] { return PopDownTo(Modals(), 0, false); });
}

Task<> WindowContainerManager::CloseWindow(Ref<StackedWindow> window) {
  return Exclusively([=, this] {
    if (window.As<ModalWindow>()) return Modals()->Remove(window, false);
    return IsOpeningMoreThanAScreen() && window != Screens()->Windows().front() ? Screens()->Remove(window) : Task<>();
  });
}

Task<> WindowContainerManager::FadePopup(Ref<StackedWindow> popup) {
  return Exclusively([=, this] { return Modals()->Remove(popup, true); });
}

Task<> WindowContainerManager::CloseWindow(Ref<StackedWindow> window, std::function<void()> callback) {
  if (window && !window->dontHandleBackKey) {
    // It may wait for its turn, and what it does must not be done twice meanwhile.
    if (window.As<ModalWindow>()) window->GetComponent<CanvasGroup>()->interactable = false;
    co_await CloseWindow(window);
  }
  if (callback) callback();
}

Task<> WindowContainerManager::ClosePopup(bool isIgnoreBackKey) {
  if (IsOpeningAModal()) co_return co_await RunPopTopmostModalAsync(false, isIgnoreBackKey);
  // Counted once the stack is at rest, so that two closes cannot take the bottom screen.
  while (Screens()->IsInTransition()) co_await NextFrame(DestroyToken());
  if (IsOpeningMoreThanAScreen()) co_await PopScreenAsync(true);
}

Task<> WindowContainerManager::ClosePopup(std::function<void()> callback) {
  co_await ClosePopup(false);
  if (callback) callback();
}

Task<> WindowContainerManager::LoadActivityAsync(WindowOptions options, Args data) {
  IsShowingActivity = true;
  try {
    co_await Exclusively([&] {
      IsShowingActivity = true;  // A hide that was ahead in the line has cleared it.
      return Activities()->Show(options, data);
    });
  } catch (...) {
    IsShowingActivity = Activities() && Activities()->Count() > 0;
    throw;
  }
}

Task<> WindowContainerManager::HideActivityAsync(std::string key) {
  co_await Exclusively([&] { return Activities()->Hide(key); });
  TimeHideActivity = Clock::UnscaledTime();
  IsShowingActivity = false;
}

Ref<ActivityWindow> WindowContainerManager::GetActivity(const std::string& key) const {
  return Activities() ? Activities()->Find(key) : nullptr;
}

Task<Ref<ToastWindow>> WindowContainerManager::LoadToast(std::string key, bool playAnimation, Args data) {
  return Toasts()->Show({key, playAnimation, false}, std::move(data));
}

Task<Ref<ToastWindow>> WindowContainerManager::LoadRemembered(Ref<ToastWindow>* memory, std::string key, Args data) {
  Dismiss(*memory);
  // The toast exists at once, and can be dismissed even while it plays its part inside its Initialize.
  const Task<Ref<ToastWindow>> shown = LoadToast(key, false, std::move(data));
  const std::vector<Ref<ToastWindow>> showing = Toasts()->Toasts();
  if (!showing.empty() && showing.back()->Key() == key) *memory = showing.back();
  return shown;
}

void WindowContainerManager::Dismiss(Ref<ToastWindow>& remembered) {
  if (const Ref<ToastWindow> toast = std::exchange(remembered, nullptr)) toast->HideToast();
}

bool WindowContainerManager::IsNamed(const Ref<StackedWindow>& window, std::string_view id) {
  const auto lastPart = [](std::string_view key) { return key.substr(key.rfind('/') + 1); };
  return window && lastPart(window->Owner().name) == lastPart(id);
}
