/*
 * Prepares the player's inventory when its client side starts, then handles input each frame. The
 * inventory is initialized first, the server adds the starting items, and the local player alone
 * announces itself and asks for a refresh.
 */
#include "tools/slot_inventory/sample/example_use_inventory.h"

#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/scene/transform.h"
#include "platform/ui/button.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/sample/example_ui_proxy.h"

REGISTER_COMPONENT(ExampleUseInventory)

void ExampleUseInventory::OnBind() {
  // Fills in only what was not assigned beforehand.
  if (!Inventory) Inventory = GetComponent<::Inventory>();
  if (!toggleInventoryButton) toggleInventoryButton = GetComponentInChildren<Button>();
}

void ExampleUseInventory::OnCreate() {
  toggleInventoryButton->onClick.Subscribe(this, [] { ExampleUiProxy::Instance()->Toggle(); });
}

void ExampleUseInventory::OnStartClient() {
  Inventory->Initialize(this, true);
  if (isServer) {
    for (const LootItem& loot : startingItems->Items) {
      if (loot.Item) Inventory->DoAdd(ItemStack::Of(loot.Item.Get(), loot.Amount), true);
    }
  }
  if (!isLocalPlayer) return;
  // Announced before the refresh is requested, so that listening screens are already bound to this
  // inventory.
  CorvaneInventory::Get().OnInventoryInit(this);
  Inventory->CmdRefreshAllFromServer();
}

void ExampleUseInventory::OnFrame() {
  if (!isLocalPlayer) return;
  if (CorvaneInventory::GetPressedToggleInventory()) ExampleUiProxy::Instance()->Toggle();
  // D counts as positive and A as negative; held equally, they cancel out and the player stands
  // still.
  const float heading = Input::Value(Control::D) - Input::Value(Control::A);
  MyTransform->Translate({heading * walkSpeed * Clock::DeltaTime(), 0, 0});
}
