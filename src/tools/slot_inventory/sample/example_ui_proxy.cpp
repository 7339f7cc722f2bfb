/*
 * Shows and hides the character panel, opening it whenever the merchant screen raises OnOpened.
 */
#include "tools/slot_inventory/sample/example_ui_proxy.h"

#include "tools/slot_inventory/ui/merchant_ui.h"

REGISTER_COMPONENT(ExampleUiProxy)

void ExampleUiProxy::OnCreate() {
  Singleton::OnCreate();
  MerchantUi::Shared().OnOpened.Subscribe(this, &ExampleUiProxy::Show);
}

void ExampleUiProxy::Show() {
  WrapperObject->SetActive(true);
  if (!SelectOnShow->Slots.empty()) SelectOnShow->Slots.front()->Select();
}

void ExampleUiProxy::Hide() {
  // Releases the engaged slot, so that a move begun by a click does not outlive the panel.
  if (const auto engaged = InventoryUi::ClickedItem()) engaged->SetAsNotEngaged();
  if (WrapperObject) WrapperObject->SetActive(false);
}
