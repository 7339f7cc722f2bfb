#pragma once

#include "platform/assets/string_tables.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Label;
class UIPauseResourcesView;
class UIPauseSettingView;

/// Stops the game. Unless the player abandons the battle, closing it resumes through the countdown.
class PausingPopup : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;

 protected:
  Ref<BaseButton> buttonMainMenu;  // abandons
  FIELDS(PausingPopup, buttonMainMenu)

  bool _isGotoMainMenu = false;
};

/// The optional argument of "PopupPause".
struct PopupPauseModalData {
  bool isShowResource = true;
};

/// The pause of a run. One face lists what the run has earned, and the other holds the settings.
class PopupPause : public PausingPopup {
 public:
  Task<> Initialize(Args args) override;
  void SetUI(bool showResource);
  void SettingClick() { SetUI(false); }
  void MainMenuClick();

  void OnStart() override;

 private:
  /// Gives the run up, and leaves for the menu.
  static Task<> HandleClosePopup();

  Ref<UIPauseResourcesView> resourceView;
  Ref<UIPauseSettingView> settingView;
  Ref<BaseButton> settingButton;
  Ref<Label> title;
  LocalizedString titleOfRun;
  LocalizedString titleOfSettings;
  FIELDS(PopupPause, resourceView, settingView, settingButton, title, titleOfRun, titleOfSettings)
};

/// The pause of a battle that is no run, such as the arena's.
class PopupBasePause : public PausingPopup {
 public:
  virtual void HandleBackToMenu();
  virtual Task<> HandleActionYes();
  /// Closes the pause as well as the question.
  virtual void HandleActionNo();

  void OnStart() override;
};
