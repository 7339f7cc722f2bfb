/*
 * Runs the item menu: Show stores the request and reveals the permitted buttons, and a button's
 * click passes its interaction to Run.
 */
#include "tools/slot_inventory/sample/ui_popup_context.h"

#include "platform/ui/button.h"

REGISTER_COMPONENT(UiPopupContext)
REGISTER_COMPONENT(ExampleItemPlug)

void UiPopupContext::OnStart() {
  upgradeButton->onClick.Subscribe(this, &UiPopupContext::Upgrade);
  equipButton->onClick.Subscribe(this, &UiPopupContext::Equip);
  unequipButton->onClick.Subscribe(this, &UiPopupContext::Unequip);
  Hide();
}

void UiPopupContext::Show(UiPopupContextData data) {
  _data = std::move(data);
  Owner().SetActive(true);
  upgradeButton->Owner().SetActive(_data.canUpgrade);
  equipButton->Owner().SetActive(_data.canEquip);
  unequipButton->Owner().SetActive(_data.canUnequip);
}

void UiPopupContext::Run(EntityRef<Interaction> interaction) {
  if (_data.target) interaction->DoInteract(*_data.target);
  // The menu closes after a choice even when there was no target to act on.
  Hide();
}
