// Small components that the main menu's template is put together from.

#include "platform/core/wait.h"
#include "platform/data/asset_ref.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/base_menu.h"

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

/// Opens a screen or a popup that takes no arguments.
class OpenWindowButton : public BaseButtonExtendAction {
 public:
  void OnClicked() override {
    if (!report.empty()) ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, report, 0);
    const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
    (screen.key.empty() ? windows->LoadModalAsync(modal.key) : windows->LoadScreenAsync(screen.key)).Forget();
  }

 private:
  AssetRef screen;
  AssetRef modal;
  std::string report;  // the name under which analytics hear of a click, if they do
  FIELDS(OpenWindowButton, screen, modal, report)
};

REGISTER_COMPONENT(EntryAnimation)
REGISTER_COMPONENT(OpenWindowButton)
