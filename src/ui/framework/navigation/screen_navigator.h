#pragma once

#include <string>

#include "platform/input/input_action.h"
#include "ui/framework/navigation/window_container_manager.h"

class IBattleScreen;
class SystemPopupManager;

/// The game's one window manager, which outlives every scene. It adds the back key, the popups that a battle opens by
/// message, and the way in to the system popups.
class ScreenNavigator : public WindowContainerManager {
 public:
  /// Empty while there is no navigator, as is the `ContainerManager`.
  static Ref<ScreenNavigator> Instance() { return Current().As<ScreenNavigator>(); }
  static Ref<WindowContainerManager> ContainerManager() { return Instance(); }

  static void InitBeforeSceneLoad();

  static Ref<ScreenWindow> GetScreenLast() { return Instance()->GetScreen(); }
  static Ref<ModalWindow> GetPopupLast() { return Instance()->GetModal(); }
  static bool IsOnlyMainMenuOpen();
  /// Closes windows until the main menu is alone, or until nothing more will close.
  static Task<> CloseAllScreen(bool isIgnoreBackKey = false);

  static Task<> ShowPopupPause() { return ShowOverBattle("PopupPause"); }
  /// Waits until no popup is open. It is dropped if the battle screen is then not on top.
  static Task<> ShowPopupBoon(std::string path, Args data);
  /// Hides the toasts of a battle: the room cleared and the boon gained.
  static void HideToasts();

  void ShowSystemPopup(std::string activityName, int priority, Args data);

  void LockEscapeKey() { _escapeAction.Disable(); }
  void UnlockEscapeKey() { _escapeAction.Enable(); }
  Task<> HandleBackKeyOperationAsync();

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override { _escapeAction.Disable(); }

 private:
  static Task<> ShowOverBattle(std::string popup);
  Task<> HandlerShowPopupAngleRoom() { return ShowOverBattle("PopupAngleRoom"); }
  Task<> HandlerShowPopupLuckyBoon() { return ShowOverBattle("PopupLuckyBoon"); }
  Task<> OnBackKey();
  void PauseIfDue(IBattleScreen& battle) const;

  Ref<SystemPopupManager> systemPopupManager;
  bool boots = false;  // shows "TapToPlay" on its first frame; the start scene sets it, test scenes do not
  FIELDS(ScreenNavigator, systemPopupManager, boots)

  InputAction _escapeAction{"back"};
};
