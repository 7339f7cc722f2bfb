#pragma once

#include "tools/slot_inventory/inventory.h"

class Button;

/// The sample's player: it fills its inventory, announces it, walks with A and D, and toggles the character panel.
class ExampleUseInventory : public NetworkBehaviour, public IUseInventory {
 public:
  void OnBind() override;
  void OnCreate() override;
  void OnStartClient() override;
  void OnFrame() override;

 private:
  EntityRef<LootTable> startingItems;
  Ref<Button> toggleInventoryButton;
  float walkSpeed = 0;
  FIELDS(ExampleUseInventory, Named("inventory", Inventory), startingItems, toggleInventoryButton, MyTransform,
         walkSpeed)
};
