// Small components that the main menu's template is put together from.

#include <algorithm>

#include "platform/core/wait.h"
#include "platform/scene/component.h"
#include "platform/ui/button.h"
#include "platform/ui/tab_strip.h"
#include "ui/framework/features/ui_button_feature.h"
#include "ui/framework/windows/base_menu.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// Tells the screen on its object that its parts have slid in, as they do each time that it shows.
class EntryAnimation : public Component {
 public:
  void OnEnable() override {
    CallAfter(seconds, DisableToken(), [this] { GetComponent<BaseMenu>()->OnAnimatedFinished(); }, TimeKind::Unscaled);
  }

 private:
  float seconds = 0.5f;
  FIELDS(EntryAnimation, seconds)
};

/// The places along the bottom, to which Q, E and the shoulder buttons lead from the one in the middle.
class MenuDock : public Component, public ITabStrip, public IRefresh {
 public:
  std::vector<Ref<Selectable>> TabControls() const override {
    std::vector<Ref<Selectable>> open;
    for (const Ref<Button>& place : GetComponentsInChildren<Button>()) {
      const auto feature = place->GetComponent<UIButtonFeature>();
      if (!feature || feature->IsActived()) open.push_back(place);
    }
    return open;
  }

  int OpenTab() const override {
    const auto places = TabControls();
    return static_cast<int>(std::ranges::find(places, home) - places.begin());
  }

  Task<> OnRefresh() override {
    co_await NextFrame(DisableToken());  // The places are brought up to date first.
    keys->SetActive(TabControls().size() > 1);
  }

 private:
  Ref<Selectable> home;
  Ref<SceneObject> keys;  // their names
  FIELDS(MenuDock, home, keys)
};

REGISTER_COMPONENT(EntryAnimation)
REGISTER_COMPONENT(MenuDock)
