#pragma once

#include "platform/ui/tab_strip.h"
#include "ui/framework/buttons/base_button.h"

class Animator;

/// A tab whose decorations follow its state, and which plays a flourish when it is selected.
class ButtonTab : public BaseButton {
 public:
  using BaseButton::SetActiveButton;
  void SetActiveButton(bool isActive, bool canClick = false, bool isColorDefault = true) override;
  void SetReference() override;
  Task<> DelayActiveAnimator();
  bool IsOpen() const { return isOpen; }

 private:
  std::vector<Ref<SceneObject>> goActive;
  std::vector<Ref<SceneObject>> goDeactive;
  Ref<Animator> animator;
  FIELDS(ButtonTab, goActive, goDeactive, animator)
  bool isOpen = false;
};

/// A row of tabs of which one is selected and some may be closed. Its owner shows the pages.
class UIListButtonTab : public Component, public ITabStrip {
 public:
  using TabAction = std::function<void(int)>;

  /// A tab without a flag is closed. Without `onClickFailedTab`, a closed tab says that it is coming soon.
  void Init(int indexTab, std::vector<bool> canClicks, TabAction onClickTab, TabAction onClickFailedTab = {});
  void SetData(int indexTab);
  void Refresh();
  Ref<BaseButton> GetButton(int index) const { return ButtonTabs.at(index); }
  std::vector<Ref<Selectable>> TabControls() const override;
  int OpenTab() const override { return _indexTab; }

  void OnCreate() override;

 private:
  bool CanOpen(int index) const { return index < std::ssize(_canShowClick) && _canShowClick[index]; }
  void Press(int index);

  std::vector<Ref<ButtonTab>> ButtonTabs;
  std::vector<Ref<SceneObject>> goLines;  // each follows the tab of its index
  FIELDS(UIListButtonTab, ButtonTabs, goLines)
  int _indexTab = 0;
  TabAction _onClickTab;
  TabAction _onClickFailedTab;
  std::vector<bool> _canShowClick;
};
