#pragma once

#include "platform/assets/instantiate.h"
#include "platform/input/input.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "support/add_template.h"
#include "support/player_test.h"
#include "ui/framework/navigation/screen_navigator.h"

/// A new player in front of an empty navigator.
class WindowTest : public PlayerTest {
 protected:
  WindowTest() { Step(); }

  /// Long enough for any transition, and for the next popup to count as a later one.
  void Settle() { Run(0.6); }

  void Back() {
    InputFeed::Press(Control::Escape);
    Step();
    InputFeed::Release(Control::Escape);
    Settle();
  }

  /// The object of that name in the topmost window of that key.
  Ref<SceneObject> Part(const std::string& window, std::string_view name) const {
    return windows->GetTransform().FindDescendant(window)->FindDescendant(name)->Owner();
  }

  void Click(const std::string& window, std::string_view button) {
    Part(window, button)->GetComponent<Button>()->Click();
    Settle();
  }

  /// The keys of what is open, from back to front and without the toasts.
  std::string Open() const {
    std::vector<std::string> keys;
    for (const Ref<Window>& window : windows->GetComponentsInChildren<Window>(Inactive::Include)) {
      if (!window.Is<ToastWindow>()) keys.push_back(window->Key());
    }
    return Strings::Join(keys, " ");
  }

  /// What the toasts say.
  std::string Toasts() const { return UiInspect::TextOf(windows->Find<ToastContainer>()->Owner()); }

  Ref<ScreenNavigator> windows = Instantiate<ScreenNavigator>("Navigator");
};
