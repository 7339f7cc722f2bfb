#pragma once

#include <functional>
#include <limits>
#include <string>
#include <string_view>

#include "platform/navigation/overlay_containers.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"

/// Opens and closes the game's windows, one change at a time. Reach it as `ScreenNavigator::ContainerManager()`.
///
/// A window's hooks run inside such a change, so they may ask for another one but must not await it.
class WindowContainerManager : public WindowLayers {
 public:
  /// Closes every popup first. Does nothing when that screen is on top already.
  Task<> LoadScreenAsync(WindowOptions options, Args data = {});
  Task<> PreLoadScreenAsync(WindowOptions options) { return PreLoad(Screens(), std::move(options)); }
  Task<> PopScreenAsync(bool playAnimation) { return Screens()->Pop(playAnimation); }
  /// Closes every popup, and every screen but the bottom one.
  Task<> PopToRootScreen(bool playAnimation);

  /// A popup asked for on the heels of another waits until no popup is open; a later one stacks on top.
  Task<> LoadModalAsync(WindowOptions options, Args data = {});
  Task<> PreLoadModalAsync(WindowOptions options) { return PreLoad(Modals(), std::move(options)); }
  /// One after another.
  Task<> PreLoadModals(std::vector<std::string> keys);
  /// Closes the top popup even if it refuses the back key.
  Task<> PopModalAsync(bool playAnimation, Args data = {});
  /// Closes the top popup unless it refuses the back key.
  Task<> RunPopTopmostModalAsync(bool playAnimation, bool isIgnoreBackKey = false);
  Task<> PopAllModalAsync();

  /// Closes that popup or screen wherever it lies, and no other. The bottom screen stays. A window that closes by
  /// itself does so with this; the others below close whatever is on top.
  Task<> CloseWindow(Ref<StackedWindow> window);
  /// Like `CloseWindow`, for a popup that is to be seen going.
  Task<> FadePopup(Ref<StackedWindow> popup);
  /// Closes the window unless it refuses the back key. Then the callback runs, whether or not it closed.
  Task<> CloseWindow(Ref<StackedWindow> window, std::function<void()> callback);
  /// Closes the top popup or, when there is none, the top screen unless it is the only one.
  Task<> ClosePopup(bool isIgnoreBackKey = false);
  /// Closes as the other `ClosePopup` does. Then the callback runs, whether or not anything closed.
  Task<> ClosePopup(std::function<void()> callback);

  Task<> LoadActivityAsync(WindowOptions options, Args data = {});
  Task<> HideActivityAsync(std::string key);
  void HideActivity(std::string key) { HideActivityAsync(std::move(key)).Forget(); }

  Task<> PreLoadToastAsync(WindowOptions options) { return PreLoad(Toasts(), std::move(options)); }
  Task<Ref<ToastWindow>> LoadToast(std::string key, bool playAnimation = false, Args data = {});
  Task<> HideToast(Ref<ToastWindow> toast) { return Toasts()->Hide(std::move(toast)); }
  Task<> HideToast(std::string key) { return Toasts()->HideAll(std::move(key)); }

  // The latest toast of each of four kinds is remembered, so that it can be dismissed. The next takes its place.
  Task<> LoadToastCleaRoom(std::string key) { return LoadRemembered(&_toastClearRoom, std::move(key), {}); }
  Task<> LoadToastGetBoon(std::string key, Arg data) { return LoadRemembered(&_toastGetBoon, std::move(key), {data}); }
  Task<> LoadToastMassage(std::string key, Arg data) { return LoadRemembered(&_toastMessage, std::move(key), {data}); }
  Task<Ref<ToastWindow>> LoadToolTip(std::string key, Args data) {
    return LoadRemembered(&_toolTip, std::move(key), std::move(data));
  }
  void HideToastClearRoom() { Dismiss(_toastClearRoom); }
  void HideToastGetBoon() { Dismiss(_toastGetBoon); }
  void HideToastMassage() { Dismiss(_toastMessage); }
  void HideToolTip() { Dismiss(_toolTip); }

  /// The top popup or screen, if it is a T.
  template <class T = ModalWindow>
  Ref<T> GetModal() const {
    return TopOf(Modals()).template As<T>();
  }
  template <class T = ScreenWindow>
  Ref<T> GetScreen() const {
    return TopOf(Screens()).template As<T>();
  }
  Ref<ActivityWindow> GetActivity(const std::string& key) const;

  /// How many popups are open.
  int GetModelOpening() const { return Modals() ? Modals()->Count() : 0; }
  bool IsOpeningAModal() const { return GetModelOpening() > 0; }
  bool IsOpeningMoreThanAScreen() const { return Screens() && Screens()->Count() > 1; }
  bool IsActivityShowing(const std::string& key) const { return static_cast<bool>(GetActivity(key)); }
  /// Whether the top window is that one. Folders do not count.
  bool IsScreenOpenning(std::string_view id) const { return IsNamed(TopOf(Screens()), id); }
  bool IsModalOpening(std::string_view id) const { return IsNamed(TopOf(Modals()), id); }

  bool IsLoading = false;  // a change is under way, and the others wait
  bool IsBackKeyOperated = false;
  bool IsShowingActivity = false;  // follows the last activity that was shown or hidden
  double TimeHideActivity = 0;     // unscaled

 protected:
  Ref<ScreenContainer> Screens() const { return Find<ScreenContainer>(); }
  Ref<ModalContainer> Modals() const { return Find<ModalContainer>(); }
  Ref<ActivityContainer> Activities() const { return Find<ActivityContainer>(); }
  Ref<ToastContainer> Toasts() const { return Find<ToastContainer>(); }

 private:
  static Ref<StackedWindow> TopOf(const Ref<WindowStack>& stack) { return stack ? stack->Top() : nullptr; }
  static bool IsNamed(const Ref<StackedWindow>& window, std::string_view id);
  static void Dismiss(Ref<ToastWindow>& remembered);
  static Task<> PreLoad(Ref<WindowContainer> container, WindowOptions options);

  /// Waits until nothing loads, and holds `IsLoading` until the change has ended, in whatever way.
  Task<> Exclusively(std::function<Task<>()> change);
  Task<> PushScreen(WindowOptions options, Args data);
  Task<> PopDownToRoot(bool playAnimation);
  Task<Ref<ToastWindow>> LoadRemembered(Ref<ToastWindow>* memory, std::string key, Args data);

  double _timeShowPopup = -std::numeric_limits<double>::infinity();
  Ref<ToastWindow> _toastClearRoom;
  Ref<ToastWindow> _toastGetBoon;
  Ref<ToastWindow> _toastMessage;
  Ref<ToastWindow> _toolTip;
};
