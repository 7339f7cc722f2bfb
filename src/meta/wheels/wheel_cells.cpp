/*
 * Fills the cells of the reel, each class for one kind of entry. `JackpotSlotController` picks the
 * prototype by `wheelType` and then calls `SetData`, again for each entry that a recycled cell
 * takes over. The entry is kept in `data`, which the later casts and taps read.
 */
#include "meta/wheels/wheel_cells.h"

#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"

Task<> UIResourceLuckyWheelItem::SetData(LuckyWheelItemPtr entry) {
  data = std::move(entry);
  // The cast throws when the entry is of another kind, so the prototype's `wheelType` has to agree
  // with its class.
  return uiItem->SetData(dynamic_cast<const RuntimeResourceLuckyWheelItem&>(*data).Data);
}

const RuntimeBuffBountyHuntLuckyWheelItem& UIBuffLuckyWheelItem::Buff() const {
  return dynamic_cast<const RuntimeBuffBountyHuntLuckyWheelItem&>(*data);
}

Task<> UIBuffLuckyWheelItem::SetData(LuckyWheelItemPtr entry) {
  data = std::move(entry);
  m_Quantity->SetText(Buff().Description);
  // The icon loads on its own, and the returned task covers just the frame.
  Utils::ShowSprite(m_Icon, data->GetIcon()).Forget();
  return Utils::ShowSprite(m_FrameBG, data->GetFrameBackground());
}

void UIBuffLuckyWheelItem::OnStart() {
  m_Button->AddListener(this, [this] {
    // The entry is read at the tap, not when the listener is added, so a recycled cell explains
    // what it shows now. Before the first `SetData` a tap does nothing.
    if (data) PopupUtility::ShowToolTip(Buff().title, Buff().GetDescription(), GetTransform().Position()).Forget();
  });
}

Task<> UIValkyrieLuckyWheelItem::SetData(LuckyWheelItemPtr entry) {
  data = std::move(entry);
  return Utils::ShowSprite(_icon, data->GetIcon());
}

REGISTER_COMPONENT(UIResourceLuckyWheelItem)
REGISTER_COMPONENT(UIBuffLuckyWheelItem)
REGISTER_COMPONENT(UIValkyrieLuckyWheelItem)
