/*
 * Handles input on a single slot and draws its content. Clicks and drags both end in
 * InventoryUi::HandleDragEvent, but a click move remembers its origin as the clicked item, while a
 * drag is marked by the floater's existence. For a drag, OnBeginDrag records the origin, OnDrop
 * the destination, and OnEndDrag carries out the move, so the drop has to arrive before the end.
 * The library's events report each stage to listeners.
 */
#include "tools/slot_inventory/ui/item_ui_plug.h"

#include "platform/assets/instantiate.h"
#include "platform/input/input.h"
#include "platform/scene/transform.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/ui/inventory_ui.h"
#include "tools/slot_inventory/ui/ui_tooltip.h"

REGISTER_COMPONENT(ItemUiPlug)
REGISTER_COMPONENT(ItemUiFloater)

namespace {

CorvaneInventory& Library() { return CorvaneInventory::Get(); }

void ShowTooltipIf(TooltipMode style, const ItemUiPlug& plug) {
  // The tooltip reacts only in the mode that the library is set to, so callers can report hovering
  // and engaging alike.
  if (Library().TooltipStyle == style) UiTooltip::Instance()->Show(plug);
}

void HideTooltipIf(TooltipMode style) {
  if (Library().TooltipStyle == style) UiTooltip::Instance()->Hide();
}

void Show(const Ref<Image>& image, bool shown) {
  if (image) image->Owner().SetActive(shown);
}

}  // namespace

void ItemUiPlug::OnCreate() {
  // Remembered because UpdateUi overwrites the colour with clear whenever the type image should
  // not show.
  if (MyTypeImage) m_oriBgColor = MyTypeImage->color;
  HighlightOff();
}

ItemDefinitionPtr ItemUiPlug::GetReferenceItemData() const {
  return Ui && Ui->TargetInventory ? Ui->TargetInventory->Get(ReferenceInventoryIndex).Definition() : nullptr;
}

InteractionList ItemUiPlug::Interactions() const {
  const ItemDefinitionPtr definition = GetReferenceItemData();
  return definition ? definition->extraInteractions : InteractionList();
}

// Pointing and selecting

void ItemUiPlug::OnPointerEnter(const PointerEvent& event) {
  Selectable::OnPointerEnter(event);
  // No tooltip opens while an item is being dragged across the slots.
  if (!InventoryUi::Shared().DragFloater) ShowTooltipIf(TooltipMode::OnHoverOrSelect, *this);
  HighlightOn();
}

void ItemUiPlug::OnPointerExit(const PointerEvent& event) {
  Selectable::OnPointerExit(event);
  HideTooltipIf(TooltipMode::OnHoverOrSelect);
  HighlightOff();
}

void ItemUiPlug::OnSelect() {
  ShowTooltipIf(TooltipMode::OnHoverOrSelect, *this);
  HideTooltipIf(TooltipMode::OnEngage);
  HighlightOn();
  Library().OnSlotSelected(*this);
}

void ItemUiPlug::OnDeselect() {
  HideTooltipIf(TooltipMode::OnHoverOrSelect);
  HighlightOff();
}

// Moving by clicks

void ItemUiPlug::OnPointerClick(const PointerEvent& event) {
  // Keys skip the check for content below, so an empty slot can be submitted too.
  if (event.pointerId == Pointer::kKeys) return OnSubmit();
  // An empty slot matters only as the destination of a move already begun.
  if (!InventoryUi::ClickedItem() && !HasContent()) return;
  event.secondary ? Interact(nullptr) : Engage();
}

// The first click engages this slot, a second on the same slot cancels, and a click on another
// slot moves the stack there.
void ItemUiPlug::Engage() {
  const Ref<ItemUiPlug> engaged = InventoryUi::ClickedItem();
  if (engaged == this) {
    SetAsNotEngaged();
    Library().OnMoveItemCancel(*this);
  } else if (!engaged) {
    SetAsEngaged();
    Library().OnMoveItemBegin(*this);
  } else {
    // A click move borrows the drag fields, so HandleDragEvent sees an origin and a destination as
    // it would after a drag. It also disengages both slots.
    InventoryUi::Shared().DragOrigin = engaged;
    InventoryUi::Shared().DragDestination = this;
    InventoryUi::HandleDragEvent();
    Library().OnMoveItemEnd(*this);
  }
}

void ItemUiPlug::SetAsEngaged() {
  // At most one slot is engaged, so the former one gives up its border first.
  if (const auto engaged = InventoryUi::ClickedItem()) engaged->SetAsNotEngaged();
  InventoryUi::SetClickedItem(this);
  Show(MyEngagedBorder, true);
  ShowTooltipIf(TooltipMode::OnEngage, *this);
}

void ItemUiPlug::SetAsNotEngaged() {
  // Only the engaged slot may reset the shared value; for another slot this just removes the
  // border.
  if (InventoryUi::ClickedItem() == this) InventoryUi::SetClickedItem(nullptr);
  Show(MyEngagedBorder, false);
  HideTooltipIf(TooltipMode::OnEngage);
}

// Moving by dragging

bool ItemUiPlug::IsDragging() { return static_cast<bool>(InventoryUi::Shared().DragFloater); }

bool ItemUiPlug::AcceptsDrag(Vec2) const { return Library().CanDragPlugs && HasContent(); }

void ItemUiPlug::OnBeginDrag(const PointerEvent&) {
  auto& move = InventoryUi::Shared();
  // Removes a floater left by a drag that never ended.
  move.DestroyFloater();
  UiTooltip::Instance()->Hide();
  const auto runtime = InventoryRuntime::Instance();
  // From here until the floater is destroyed, IsDragging is true for all slots.
  move.DragFloater = Instantiate(runtime->ItemFloaterTemplate, GetTransform());
  move.DragFloater->GetTransform().SetParent(runtime->GameCanvas->GetTransform());
  // The floater gets a copy of the picture and text, so a redraw of the slot during the drag does
  // not change it.
  move.DragFloater->GetComponent<ItemUiFloater>()->Set(GetItemSprite(), GetStackSizeText());
  move.DragOrigin = this;
  Library().OnMoveItemBegin(*this);
}

void ItemUiPlug::OnDrag(const PointerEvent& event) {
  if (IsDragging()) InventoryUi::Shared().DragFloater->GetTransform().SetPosition(ToVec3(event.position));
}

void ItemUiPlug::OnDrop(const PointerEvent&) {
  if (!IsDragging()) return;
  // Only noted here. If no slot takes the drop, the destination stays null and OnEndDrag discards
  // the stack.
  InventoryUi::Shared().DragDestination = this;
  Library().OnMoveItemEnd(*this);
}

void ItemUiPlug::OnEndDrag(const PointerEvent&) {
  // The move may be over already, as after a sale or when a screen was disabled; then nothing must
  // be moved or discarded.
  if (IsDragging()) InventoryUi::HandleDragEvent();
}

// Looks

void ItemUiPlug::UpdateUi(const ItemStack& content, SlotKind restriction) {
  SlotRestriction = restriction;
  const Sprite icon = content.Definition() ? Sprite::Find(content.Definition()->icon) : Sprite();
  // A single item shows no number: a stack of 1 hides the box, a stack of 5 shows "5".
  if (StackSizeBox) StackSizeBox->SetActive(content.stackSize > 1);
  SetItemSprite(icon);
  SetTypeSprite(restriction ? Sprite::Find(restriction->UiIcon) : Sprite());
  // The slot's kind is visible only while a restricted slot has no item icon, and in its original
  // colour.
  if (MyTypeImage) MyTypeImage->color = restriction && !icon ? m_oriBgColor : Color::kClear;
  SetStackSizeText(content.stackSize > 1 ? std::to_string(content.stackSize) : "");
}

void ItemUiPlug::SetItemSprite(Sprite sprite) {
  if (!MyItemImage) return;
  // The sprite must be tested before the next line moves it away.
  MyItemImage->color = sprite ? Color::kWhite : Color::kClear;
  MyItemImage->sprite = std::move(sprite);
}

Sprite ItemUiPlug::GetItemSprite() const { return MyItemImage ? MyItemImage->sprite : Sprite(); }

void ItemUiPlug::SetTypeSprite(Sprite sprite) {
  if (MyTypeImage) MyTypeImage->sprite = std::move(sprite);
}

Sprite ItemUiPlug::GetTypeSprite() const { return MyTypeImage ? MyTypeImage->sprite : Sprite(); }

void ItemUiPlug::SetStackSizeText(std::string text) {
  if (!StackSizeText) return;
  // Empty text hides the box, but other text does not bring it back; callers switch it on
  // themselves beforehand.
  if (text.empty() && StackSizeBox) StackSizeBox->SetActive(false);
  StackSizeText->SetText(std::move(text));
}

std::string ItemUiPlug::GetStackSizeText() const { return StackSizeText ? StackSizeText->Text() : ""; }
void ItemUiPlug::HighlightOn() { Show(MyHighlight, true); }
void ItemUiPlug::HighlightOff() { Show(MyHighlight, false); }

void ItemUiFloater::Set(Sprite sprite, std::string text) {
  MyImage->sprite = std::move(sprite);
  StackSizeText->SetText(std::move(text));
}
