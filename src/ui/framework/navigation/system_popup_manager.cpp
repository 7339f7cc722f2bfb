/*
 * Lets a system popup replace the earlier ones if its priority is high enough, then records it
 * once its activity has loaded.
 */
#include "ui/framework/navigation/system_popup_manager.h"

#include "foundation/logging/debug.h"
#include "ui/framework/navigation/screen_navigator.h"

Task<> SystemPopupManager::ShowSystemPopup(std::string activityName, int priority, Args data) {
  // Equal priority passes: after a popup of 100, one of 99 is dropped and another of 100 takes
  // over.
  if (!m_OrderPopups.empty() && priority < m_OrderPopups.front().priority) co_return;

  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // The list is emptied first, so the new popup is recorded without the ones it replaces.
  for (const Shown& popup : std::exchange(m_OrderPopups, {})) windows->HideActivity(popup.id);
  windows->ClosePopup(false).Forget();
  co_await windows->LoadActivityAsync(activityName, data);

  if (const auto popup = windows->GetActivity(activityName).As<ISystemPopup>()) {
    AddPopup(*popup);
  } else {
    Debug::LogError("Popup must implement ISystemPopup");
  }
}

void SystemPopupManager::AddPopup(const ISystemPopup& popup) {
  m_OrderPopups.push_back({popup.Priority(), popup.Id()});
  std::ranges::stable_sort(m_OrderPopups, {}, &Shown::priority);
}

void SystemPopupManager::RemovePopup(const ISystemPopup& popup) {
  std::erase_if(m_OrderPopups, [&](const Shown& shown) { return shown.id == popup.Id(); });
}

REGISTER_COMPONENT(SystemPopupManager)
