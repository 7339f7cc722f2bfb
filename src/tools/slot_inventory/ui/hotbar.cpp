/*
 * Runs the quick-use slots and the panel that groups them. A slot points at a usable definition,
 * while counts and use go through the inventory of the panel's owner, so SetOwner must have run
 * before a slot is filled or used. Each accepted change raises OnChanged with the slot's dock id,
 * and the panel answers by clearing duplicates.
 */
#include "tools/slot_inventory/ui/hotbar.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/ui/image.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/ui/inventory_ui.h"

REGISTER_COMPONENT(HotbarUiPlug)
REGISTER_COMPONENT(HotbarUiPanel)

void HotbarUiPlug::OnCreate() {
  ItemUiPlug::OnCreate();
  UpdateUi({}, {});
  CooldownFillImage->fillAmount = 0;
}

void HotbarUiPlug::OnFrame() {
  IsOnCooldown = m_cooldownTimeRemaining >= 0 && TargetData;
  if (IsOnCooldown) m_cooldownTimeRemaining -= Clock::DeltaTime();
  // Guards the division below against a cooldown time of zero.
  const bool fills = IsOnCooldown && TargetData->UseCooldownTime > 0;
  // With 3 of 4 seconds left the fill is 0.75; the max keeps the last step below zero from giving
  // a negative fill.
  m_cooldownNormalized = fills ? std::max(m_cooldownTimeRemaining, 0.f) / TargetData->UseCooldownTime : 0;
  CooldownFillImage->fillAmount = m_cooldownNormalized;
}

bool HotbarUiPlug::AcceptsDrag(Vec2) const { return !HotbarPanel->IsLocked() && HasContent(); }

void HotbarUiPlug::OnPointerClick(const PointerEvent& event) {
  if (!InventoryUi::ClickedItem() && !HasContent()) return;
  // A secondary click empties the slot, unless the panel is locked.
  if (event.secondary) return UpdateUiForHotbarPlug(nullptr);
  HotbarPanel->IsLocked() ? Interact(nullptr) : Engage();
}

// The argument is ignored: the item is used for the panel's owner, who must still hold at least
// one.
void HotbarUiPlug::Interact(Ref<IUseInventory>) {
  const auto definition = std::dynamic_pointer_cast<ItemDefinition>(TargetData);
  if (IsOnCooldown || !definition || !HotbarPanel->InventoryOwner->Inventory->Contains(*definition, 1)) return;
  m_cooldownTimeRemaining = TargetData->UseCooldownTime;
  // Set here as well as in OnFrame, so a second press within the same frame is refused.
  IsOnCooldown = true;
  TargetData->UseBegin(HotbarPanel->InventoryOwner);
}

void HotbarUiPlug::UpdateUi(const ItemStack& content, SlotKind) {
  const auto usable = std::dynamic_pointer_cast<IUseableDataEntity>(content.Definition());
  // An empty stack clears the slot, but an item that cannot be used leaves it as it was.
  if (HotbarPanel && (usable || !content.Definition())) UpdateUiForHotbarPlug(usable);
}

void HotbarUiPlug::UpdateUiForHotbarPlug(std::shared_ptr<IUseableDataEntity> data) {
  if (HotbarPanel->IsLocked()) return;
  Clear();
  TargetData = std::move(data);
  if (TargetData) {
    const int count = HotbarPanel->InventoryOwner->Inventory->GetCountOfItem(TargetData->GetDbKey());
    SetItemSprite(Sprite::Find(TargetData->Icon));
    if (StackSizeBox) StackSizeBox->SetActive(true);
    // At a count of 0 the empty text hides the box that was just switched on; the reference itself
    // stays.
    SetStackSizeText(count >= 1 ? std::to_string(count) : "");
  }
  OnChanged(m_dockId);
}

void HotbarUiPlug::Clear() {
  // Calls the base version by name, because this class's own UpdateUi leads back to Clear and
  // would recurse.
  ItemUiPlug::UpdateUi({}, {});
  TargetData = nullptr;
}

void HotbarUiPanel::OnCreate() {
  CorvaneInventory::Get().OnInventoryInit.Subscribe(this, &HotbarUiPanel::SetOwner);
  for (int dockId = 0; const auto& slot : HotbarSlots) {
    slot->OnChanged.Subscribe(this, &HotbarUiPanel::SlotWasModified);
    // The id is the slot's position in HotbarSlots, which SlotWasModified uses to find it again.
    slot->SetDockId(dockId++);
  }
  Show();
}

void HotbarUiPanel::Initialize(const std::vector<int>& dbKeys) {
  for (int index = 0; const int key : dbKeys) AssignHotbarReference(index++, key);
}

void HotbarUiPanel::AssignHotbarReference(int hotbarIndex, int dbKey) {
  auto& keys = RuntimeIndexAssignments;
  // A key already present is skipped but its place still counts: {5, 5, 8} gives {5, -1, 8}.
  if (std::ranges::count(keys, dbKey) > 0) return;
  if (hotbarIndex >= std::ssize(keys)) keys.resize(static_cast<size_t>(hotbarIndex) + 1, -1);
  keys.at(static_cast<size_t>(hotbarIndex)) = dbKey;
}

void HotbarUiPanel::SetLockState(bool isLocked) {
  locked = isLocked;
  locked ? OnLocked() : OnUnlocked();
}

void HotbarUiPanel::SlotWasModified(int dockId) {
  const Ref<HotbarUiPlug> modified = HotbarSlots.at(static_cast<size_t>(dockId));
  for (const auto& slot : HotbarSlots) {
    // Uses Clear, which raises no OnChanged, so removing a duplicate does not start another round.
    if (slot != modified && slot->TargetData && slot->TargetData == modified->TargetData) slot->Clear();
  }
}

void HotbarUiPanel::Show() {
  PanelWrapper->SetActive(open = true);
  OnOpened();
}

void HotbarUiPanel::Hide() {
  PanelWrapper->SetActive(open = false);
  OnClosed();
}
