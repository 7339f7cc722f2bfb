/*
 * Draws one inventory as a grid of slots and carries out the moves between slots.
 * SetTargetInventory builds the grid and subscribes to the inventory, whose OnChanged then redraws
 * single slots through IndexMap. Drag and click moves share one state in AllScreens: the slots
 * fill in origin and destination, HandleDragEvent picks the action, and EndMove resets everything.
 */
#include "tools/slot_inventory/ui/inventory_ui.h"

#include <algorithm>

#include "platform/assets/instantiate.h"
#include "platform/scene/transform.h"
#include "platform/ui/layout.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/ui/hotbar.h"

REGISTER_COMPONENT(InventoryUi)

namespace {

// Null for a missing view and for one that belongs to no screen.
Ref<Inventory> InventoryOf(const Ref<ItemUiPlug>& plug) {
  return plug && plug->Ui ? plug->Ui->TargetInventory : nullptr;
}

/// A hotbar takes a reference; the inventory does not change.
void AssignToHotbar(const Ref<ItemUiPlug>& origin, HotbarUiPlug& destination) {
  // A slot that is cooling down or locked accepts nothing, and dropping a slot on itself changes
  // nothing.
  if (!origin || origin == &destination || destination.IsOnCooldown || destination.HotbarPanel->IsLocked()) return;
  if (!origin.IsExactly<HotbarUiPlug>()) {
    const auto usable = std::dynamic_pointer_cast<IUseableDataEntity>(origin->GetReferenceItemData());
    if (usable) destination.UpdateUiForHotbarPlug(usable);
  } else if (const auto from = origin.As<HotbarUiPlug>(); !from->IsOnCooldown) {
    // Handed over before the origin is emptied; the other way round there would be no target left
    // to pass on. The destination's former target is replaced, not swapped.
    destination.UpdateUiForHotbarPlug(from->TargetData);
    from->UpdateUiForHotbarPlug(nullptr);
  }
}

}  // namespace

InventoryUi::AllScreens& InventoryUi::Shared() { return Global<AllScreens>(); }

void InventoryUi::AllScreens::DestroyFloater() {
  // The field is nulled before the object is destroyed, so IsDragging is false at once and a
  // second call does nothing.
  if (const auto floater = std::exchange(DragFloater, nullptr)) floater->Destroy();
}

void InventoryUi::AllScreens::EndMove() {
  // The list holds copies, so the loop is unaffected when SetAsNotEngaged resets m_clickedItem on
  // the way.
  for (const Ref<ItemUiPlug>& plug : {m_clickedItem, DragOrigin, DragDestination}) {
    if (plug) plug->SetAsNotEngaged();
  }
  DestroyFloater();
  SetClickedItem(nullptr);
  DragOrigin = DragDestination = nullptr;
}

void InventoryUi::SetClickedItem(Ref<ItemUiPlug> plug) {
  Shared().m_clickedItem = std::move(plug);
  // Raised even when the value stays the same, so listeners can hear it more than once per move.
  Shared().OnAnyClickedItemChanged();
}

DragDropAction InventoryUi::DetectDragDropAction() {
  if (!Shared().DragOrigin) return DragDropAction::Cancel;
  return Shared().DragDestination ? DragDropAction::Move : DragDropAction::Discard;
}

void InventoryUi::HandleDragEvent() {
  const Ref<ItemUiPlug> origin = Shared().DragOrigin, destination = Shared().DragDestination;
  const Ref<Inventory> from = InventoryOf(origin), to = InventoryOf(destination);
  // Tested first, because a hotbar destination takes a reference and must not lead to a request to
  // move the stack.
  if (destination.IsExactly<HotbarUiPlug>()) {
    AssignToHotbar(origin, *destination.As<HotbarUiPlug>());
  } else if (from && DetectDragDropAction() == DragDropAction::Discard) {
    from->DoDiscard(origin->ReferenceInventoryIndex);
  } else if (from && to) {
    // This only requests the move; the slots are redrawn when the inventories report a change.
    from->CmdRequestMove(NetworkPipeline::NetId(*from), NetworkPipeline::NetId(*to), origin->ReferenceInventoryIndex,
                         destination->ReferenceInventoryIndex, from->BehaviourIndex(), to->BehaviourIndex());
  }
  Shared().EndMove();
}

void InventoryUi::OnCreate() {
  if (!Container) Container = Owner();
  if (BindOnInventoryInit) CorvaneInventory::Get().OnInventoryInit.Subscribe(this, &InventoryUi::LoadInventoryOfPlayer);
}

void InventoryUi::OnDisable() {
  OnClosed();
  Shared().OnAnyInventoryUiClosed();
  // Without the floater an unfinished drag no longer counts as one, so its end neither moves nor
  // discards the stack.
  Shared().DestroyFloater();
}

void InventoryUi::OpenUi() {
  Log::Info("Open UI");
  Container->SetActive(true);
  Shared().OnAnyInventoryUiOpened();
  OnOpened();
  if (!Slots.empty()) Slots.front()->Select();
}

void InventoryUi::CloseUi() {
  Container->SetActive(false);
  Shared().OnAnyInventoryUiClosed();
  OnClosed();
  Selectable::ClearSelection();
}

// A null inventory is ignored and the current one stays. Passing the current one again rebuilds
// the grid, which is how ReloadCurrentInventory works.
void InventoryUi::SetTargetInventory(Ref<Inventory> inv) {
  if (!inv) return;
  // Must come before TargetInventory changes, since ClearUi unsubscribes UpdateUi from the
  // inventory stored there.
  ClearUi();
  // Skipped on a reload, so these two subscriptions are not added twice.
  if (inv != TargetInventory) {
    if (TargetInventory) TargetInventory->OnInitialized.UnsubscribeAll(this);
    if (TargetInventory) TargetInventory->OnDestroyed.UnsubscribeAll(this);
    inv->OnInitialized.Subscribe(this, &InventoryUi::ReloadCurrentInventory);
    inv->OnDestroyed.Subscribe(this, &InventoryUi::DestroyedCleanup);
    TargetInventory = inv;
  }
  // The grid stays empty for now; OnInitialized calls back through ReloadCurrentInventory.
  if (!inv->IsInitialized()) return;

  for (int index = 0; index < std::ssize(inv->Content); ++index) {
    if (std::ranges::count(Restrictions, inv->RestrictionOf(index)) > 0) AddNewSlot(index);
  }
  inv->OnChanged.Subscribe(this, &InventoryUi::UpdateUi);
  if (!NetworkPipeline::StaticIsServer()) inv->CmdRefreshAllFromServer();
}

void InventoryUi::AddNewSlot(int inventoryIndex) {
  const auto slot = Instantiate(InventoryRuntime::Instance()->ItemSlotTemplate, GridUi->GetTransform());
  const auto plug = slot->GetComponentInChildren<ItemUiPlug>();
  plug->ReferenceInventoryIndex = inventoryIndex;
  plug->Ui = this;
  // Read before the push, the size is the new slot's place: showing inventory slots 2 and 5 maps 2
  // to 0 and 5 to 1.
  IndexMap[inventoryIndex] = Slots.size();
  Slots.push_back(plug);
  UpdateUi(inventoryIndex);
}

void InventoryUi::UpdateUi(int inventoryIndex) {
  const auto place = IndexMap.find(inventoryIndex);
  // Changes to slots whose kind this grid does not list end here.
  if (place == IndexMap.end()) return;
  Slots.at(place->second)
      ->UpdateUi(TargetInventory->Get(inventoryIndex), TargetInventory->RestrictionOf(inventoryIndex));
}

void InventoryUi::ClearUi() {
  if (TargetInventory) TargetInventory->OnChanged.Unsubscribe(this, &InventoryUi::UpdateUi);
  for (const auto& plug : std::exchange(Slots, {})) {
    if (plug) plug->SlotOwnerObject->Destroy();
  }
  IndexMap.clear();
}

void InventoryUi::DestroyedCleanup(Inventory& inv) {
  // A late notice from an inventory that is no longer shown must not clear the present grid.
  if (TargetInventory == &inv) ClearUi();
}
