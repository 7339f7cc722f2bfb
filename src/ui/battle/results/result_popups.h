#pragma once

#include "config/core/base_item.h"
#include "platform/draw/sprite.h"
#include "platform/navigation/window.h"
#include "ui/battle/time_freezing.h"

class Button;
class Image;
class Label;
class UIAutoBaseItem;
enum class GameMode;

/// The end of a battle. Its button leads to the menu.
class ResultPopup : public TimeFreezing<ModalWindow> {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args) override { LoadMainMenu().Forget(); }
  void HandleOnClose();

  void OnCreate() override;

 protected:
  virtual void PlayFanfare(GameMode gameMode) const = 0;
  virtual Task<> LoadMainMenu();

 private:
  Ref<Button> buttonMainMenu;
  FIELDS(ResultPopup, buttonMainMenu)
};

/// The end of a run: it lists what the run has paid, which is its argument.
class RunResultPopup : public ResultPopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  Ref<UIAutoBaseItem> ListBaseItem;
  Ref<SceneObject> nothing;  // in the place of its items
  FIELDS(RunResultPopup, ListBaseItem, nothing)
};

/// The run was won. The campaign's last world has words, a crest and a sunrise of its own.
class PopupVictory : public RunResultPopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  void PlayFanfare(GameMode gameMode) const override;

  Ref<Image> crest;
  Ref<Label> title;
  Ref<Label> heading;
  Sprite lastCrest;
  std::vector<Ref<SceneObject>> lastOnly;
  FIELDS(PopupVictory, crest, title, heading, lastCrest, lastOnly)
};

/// The run was lost.
class PopupDefeat : public RunResultPopup {
  void PlayFanfare(GameMode gameMode) const override;
};

/// The hero fell in the tutorial. Its button starts that again.
class PopupDefeatTutorial : public ModalWindow {
 public:
  void OnCreate() override;

 private:
  void OnClickButtonMainMenu();
  static void LoadTutorial();

  Ref<Button> button;
  FIELDS(PopupDefeatTutorial, button)
};
