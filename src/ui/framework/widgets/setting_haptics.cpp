/*
 * Flips a two-state switch on each click of its button, redraws it, and passes the new state first
 * to the owner's callback and then to the device.
 */
#include "ui/framework/widgets/setting_haptics.h"

#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(UISettingHaptics)

void UISettingHaptics::OnStart() { button->onClick.Subscribe(this, &UISettingHaptics::OnClicked); }

// Sets and draws the state without calling the callback or the device; that is left to OnClicked.
void UISettingHaptics::SetUp(bool active, OnHapticsChanged changed) {
  isActive = active;
  onChanged = std::move(changed);
  Refresh();
}

void UISettingHaptics::Refresh() {
  activeGO->SetActive(isActive);
  deActiveGO->SetActive(!isActive);
  activeText->SetKey(isActive ? onLocalize : offLocalize);
}

void UISettingHaptics::OnClicked() {
  isActive = !isActive;
  Refresh();
  if (onChanged) onChanged(isActive);
  Device::SetHapticsEnabled(isActive);
}
