#pragma once

#include <vector>

#include "platform/ui/button.h"
#include "platform/ui/tab_strip.h"

class ToggleGroup;

/// A check box, a switch or a tab: a button that stays on or off.
class Toggle : public Button {
 public:
  Event<bool> onValueChanged;

  bool IsOn() const { return isOn; }
  void SetOn(bool on);
  void SetOnWithoutNotify(bool on);

  void OnBind() override;

 protected:
  void OnClicked() override;

 private:
  void Set(bool on, bool notify);
  void Show();
  ToggleGroup* Group() const;

  bool isOn = false;
  std::vector<Ref<SceneObject>> whenOn;  // shown only while it is on
  std::vector<Ref<SceneObject>> whenOff;
  FIELDS(Toggle, isOn, whenOn, whenOff)
};

/// Keeps at most one of the toggles among its object's children on.
class ToggleGroup : public Component {
 public:
  bool allowSwitchOff = false;  // a tap on the one that is on switches it off
  FIELDS(ToggleGroup, allowSwitchOff)

  /// With the index of the toggle that came on.
  Event<int> onSelected;
  /// With the index of the one that the player has pressed and that is on now, also if it was on before.
  Event<int> onPressed;

  std::vector<Toggle*> Toggles() const;
  /// -1 while none is on.
  int SelectedIndex() const;
  void Select(int index);

 protected:
  friend class Toggle;

  virtual void OnSelectionChanged() {}
};

/// A row of toggles, each of which shows one page. The first is on unless another is.
class Tabs : public ToggleGroup, public ITabStrip {
 public:
  std::vector<Ref<SceneObject>> pages;
  FIELDS(Tabs, pages)

  std::vector<Ref<Selectable>> TabControls() const override;
  int OpenTab() const override { return SelectedIndex(); }

  void OnEnable() override;

 protected:
  void OnSelectionChanged() override;
};
