#pragma once

#include "platform/ui/toggle.h"
#include "ui/framework/windows/base_loading_menu.h"

/// A screen with a rail of tabs, of which some may be closed.
class RailMenu : public BaseLoadingMenu {
 public:
  void OnStart() override;
  Task<> Refresh() override;

 protected:
  /// Whether the tab may open. With `tellsWhy` a refusal is explained to the player.
  virtual bool CanOpenTab(int index, bool tellsWhy) { return true; }
  /// The player has pressed a tab that may open.
  virtual void OnTabChosen(int index) {}

  Ref<Tabs> tabs;
  std::vector<Ref<SceneObject>> locks;  // by tab: what shows while it is closed
  FIELDS(RailMenu, tabs, locks)

 private:
  void ShowTab(int index);
};
