/*
 * Takes a click through its tests and then opens the target. Enter waits for the server's time if
 * needed, checks the connection, then the lock, and calls Open only when both pass. OnRefresh is
 * separate from this: it uses the rule to show or hide the button's place in the menu.
 */
#include "ui/framework/menu/open_window_button.h"

#include "domain/player/player_data.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/scene/transform.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/await_time.h"
#include "ui/framework/popup_utility.h"

void OpenWindowButton::OnClicked() { Enter().Forget(); }

Task<> OpenWindowButton::Enter() {
  const auto tellAnalytics = [this] {
    if (!report.empty()) ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, report, 0);
  };
  // The click is reported once either way: before the tests if refused clicks count, otherwise
  // only after they pass.
  if (reportsRefused) tellAnalytics();
  // Relies on the order of ConnectionTest: Synced and OnlineAndSynced wait here, None and Online
  // do not.
  if (connection >= ConnectionTest::Synced) co_await AwaitServerTime();
  // The connection is tested first, and its failure skips the lock test, so one click does not
  // bring both refusals.
  if (!IsConnected() || !IsUnlocked()) co_return;
  if (!reportsRefused) tellAnalytics();
  co_await Open();
}

bool OpenWindowButton::IsConnected() const {
  switch (connection) {
    case ConnectionTest::None:
      return true;
    case ConnectionTest::Online:
      return PopupUtility::ConnectInternet(true, true);
    case ConnectionTest::Synced:
      return PopupUtility::IsInitTimeServer(true);
    case ConnectionTest::OnlineAndSynced:
      return PopupUtility::ConnectInternet(true, true) && PopupUtility::IsInitTimeServer(true);
  }
  return false;
}

bool OpenWindowButton::IsUnlocked() const {
  if (feature == EFeature::None) return true;
  if (lock != FeatureLock::Listed) return Utils::IsUnlockFeature(feature, lock == FeatureLock::Strict);
  if (PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(feature)) return true;
  PopupUtility::ShowToastMessage(Utils::LocalizeUnlockFeature(feature)).Forget();
  return false;
}

Task<> OpenWindowButton::Open() {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // If several targets are set, goTo wins over screen, and screen over modal.
  if (goTo) return PopupUtility::GoTo(*goTo);
  return screen ? windows->LoadScreenAsync(screen.key) : windows->LoadModalAsync(modal.key);
}

Task<> OpenWindowButton::OnRefresh() {
  if (rule.empty()) return {};
  // This tests whether there is an answer, not whether it is true. An empty one leaves the parent
  // as it is.
  if (const std::optional<bool> due = MenuEntry{feature, rule}.IsDue(*scope)) {
    GetTransform().Parent()->Owner().SetActive(*due);
  }
  return {};
}

REGISTER_COMPONENT(OpenWindowButton)
