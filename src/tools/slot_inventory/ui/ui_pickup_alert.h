#pragma once

#include "platform/core/task.h"
#include "platform/math/curve.h"
#include "tools/slot_inventory/inventory.h"

/// Floats an icon down for what enters the player's inventory, and up for what leaves it.
class UiPickupAlert : public Component {
 public:
  void OnCreate() override;

  virtual void PlayerSpawn(Ref<IUseInventory> agent);
  virtual void OnInventoryAdd(const ItemStack& data) { DoAlert(data, false).Forget(); }
  virtual void OnInventoryRemove(const ItemStack& data) { DoAlert(data, true).Forget(); }
  virtual Task<> DoAlert(ItemStack data, bool isRemoval);

  Ref<IUseInventory> TargetAgent;
  /// How far an alert has travelled after so many seconds, in steps of 50.
  ::Curve Curve;
  FIELDS(UiPickupAlert, Curve)

 private:
  Subscriptions watching;
};
