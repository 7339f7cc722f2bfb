/*
 * Shows a worn item in its slot and flashes when a different one takes its place. SetData compares
 * the new item with the one it kept from the last call, so it relies on being called after each
 * change.
 */
#include "meta/equipment/worn_slots.h"

#include "platform/core/wait.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/image.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kFlashSeconds = 1.1f;

}  // namespace

void UIWornSlot::SetData(ItemPtr item, bool canActiveFX, bool canShowInfor, UIBaseItem::ClickAction onClick) {
  ShowPart(uiitem, item != nullptr);
  if (item) {
    uiitem->SetData(item, std::move(onClick), {}, 0, 0, item, canShowInfor).Forget();
    // The first fill does not flash, or every slot would light up when the page opens. Nor does
    // setting the same item again.
    if (canActiveFX && !isFirstInit && !item->IsSameItem(dataOld)) SetActiveFx().Forget();
  } else {
    ShowPart(fx, false);
  }
  dataOld = std::move(item);
  isFirstInit = false;
}

Task<> UIWornSlot::SetActiveFx() {
  // Switching off first restarts an effect that is still playing.
  fx->SetActive(false);
  fx->SetActive(true);
  // Renewing the source drops the wait of an earlier flash, which would otherwise cut this one
  // short.
  co_await Delay(kFlashSeconds, _cancellation.Renew() | DestroyToken());
  fx->SetActive(false);
}

Task<> UISlotEquipment::Init(EquipmentType type) {
  return Utils::ShowSprite(icon, Utils::GetSpriteAtlasInventory(EnumName(type)));
}

void UISlotEquipment::Interactable(bool interactable) {
  Ref<CanvasGroup> group = GetComponent<CanvasGroup>();
  // The group is added on first use, so the prefab need not have one.
  if (!group) group = Owner().AddComponent<CanvasGroup>();
  group->blocksRaycasts = interactable;
}

REGISTER_COMPONENT(UISlotEquipment)
