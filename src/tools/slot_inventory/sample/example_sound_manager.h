/*
 * Declares a component that keeps its clip names and the coin's definition as fields and answers
 * inventory events with them.
 */
#pragma once

#include "tools/slot_inventory/inventory.h"

/// The sample's sounds for moving and gaining items.
class ExampleSoundManager : public Component {
 public:
  void OnCreate() override;

 private:
  void SpawnHook(Ref<IUseInventory> player);
  void OnLift() const;
  // Putting an item back sounds like lifting it: both play ClipMoveBegin.
  void OnCancel() const { OnLift(); }
  void OnDrop() const;
  void OnSelectedSlot() const;
  void OnNewAdded(const ItemStack& data) const;

  std::string ClipMoveBegin;
  std::string ClipMoveEnd;
  std::string ClipPickup;
  std::string ClipSelected;
  std::string ClipVictory;
  std::string ClipCoin;
  EntityRef<ItemDefinition> coinItemDefinition;
  FIELDS(ExampleSoundManager, ClipMoveBegin, ClipMoveEnd, ClipPickup, ClipSelected, ClipVictory, ClipCoin,
         coinItemDefinition)

  Subscriptions hooks;
};
