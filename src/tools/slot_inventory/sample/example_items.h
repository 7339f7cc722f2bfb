#pragma once

#include "config/equipment/base_equipment.h"
#include "tools/slot_inventory/inventory.h"

class ExampleArmor : public BaseEquipment {};
class ExampleWeapon : public BaseEquipment {};

/// An item that is only carried and traded.
class ExampleGoods : public ItemDefinition {};

/// Using it uses one up.
class ExamplePotion : public UseableItemDefinition {
 public:
  void UseBegin(Ref<IUseInventory> user) override { user->Inventory->DoTake(*this, 1); }
  void UseFinish(Ref<IUseInventory>) override {}
  void UseCancel(Ref<IUseInventory>) override {}
};

/// Adds the sample's entities to the database. They are kept out of it otherwise, or the game would hand them out.
class ExampleEntities : public Component {
 public:
  static constexpr int kExecutionOrder = -100;

  void OnCreate() override;
};
