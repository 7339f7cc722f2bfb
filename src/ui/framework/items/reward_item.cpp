/*
 * Shows a reward and opens its info popup on a tap. The handler is attached once and reads Data at
 * the time of the tap, so refilling the view needs no new subscription.
 */
#include "ui/framework/items/reward_item.h"

#include "config/attributes/attribute_type.h"
#include "config/core/localize_utils.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(UIRewardItem)

void UIRewardItem::OnStart() {
  if (!buttonCick) return;
  buttonCick->onClick.Subscribe(this, [this] {
    if (CanShowInfo && Data) PopupUtility::ShowItemInfo(Data, GetTransform().Position(), true).Forget();
  });
}

// The flag has no effect here; a subclass can override this overload to use it.
void UIRewardItem::SetData(ItemPtr item, bool) { IBaseItem::SetData(std::move(item)); }

void UIRewardItem::UpdateQuantity() {
  const bool isPercent = Data->ItemType == ItemType::AttributeType &&
                         AttributeExtensions::IsAttributePercent(static_cast<AttributeType>(Data->DbKey));
  if (!isPercent) return IBaseItem::UpdateQuantity();
  // The cast keeps the fraction: a Quantity of 1250 is passed on as 12.5, not 12.
  textQuantity->SetText(LocalizeUtils::GetPercent(static_cast<float>(Data->Quantity) / 100));
}
