/*
 * Fills, places and hides the tooltip used by the inventory and merchant windows. Showing a slot
 * looks up its item and goes on through the rectangle overload, which sets the texts before it
 * activates the object. The closing of either kind of window hides it again.
 */
#include "tools/slot_inventory/ui/ui_tooltip.h"

#include "platform/scene/transform.h"
#include "platform/ui/label.h"
#include "tools/slot_inventory/ui/inventory_ui.h"
#include "tools/slot_inventory/ui/merchant_ui.h"

REGISTER_COMPONENT(UiTooltip)

void UiTooltip::OnCreate() {
  Singleton::OnCreate();
  // The base call can leave this object dead, and then it must not subscribe.
  if (!IsAlive()) return;
  InventoryUi::Shared().OnAnyInventoryUiClosed.Subscribe(this, &UiTooltip::Hide);
  MerchantUi::Shared().OnClosed.Subscribe(this, &UiTooltip::Hide);
  Hide();
}

void UiTooltip::Show(const RectTransform& rt, std::string title, std::string description) {
  SetTexts(std::move(title), std::move(description));
  Owner().SetActive(true);
  // Half the size is taken off the position: a 100 by 60 slot at (400, 300) puts the tooltip at
  // (350, 270). This meets the corner when the slot's pivot is its centre.
  GetTransform().SetPosition(rt.GetTransform().Position() - ToVec3(rt.ScreenRect().Size() / 2.f));
}

void UiTooltip::Show(const ItemUiPlug& plug) {
  GetTransform().SetAsLastSibling();
  // A slot without an item changes neither texts nor visibility, so a tooltip already on show
  // stays as it was.
  if (const ItemDefinitionPtr definition = plug.GetReferenceItemData()) {
    Show(plug.GetRectTransform(), definition->GetUiTitle(), definition->GetDescriptionComplex());
  }
}

void UiTooltip::Hide() {
  SetTexts("", "");
  Owner().SetActive(false);
}

void UiTooltip::SetTexts(std::string title, std::string description) {
  // In a scene without a tooltip, the one that is made on demand has no labels.
  if (Title) Title->SetText(std::move(title));
  if (Description) Description->SetText(std::move(description));
}
