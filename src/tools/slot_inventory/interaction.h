#pragma once

#include "tools/slot_inventory/inventory.h"

using InteractionList = std::vector<EntityRef<Interaction>>;

/// A screen element that offers interactions, such as a slot.
class IInteractableUi {
 public:
  virtual ~IInteractableUi() = default;

  virtual Transform& MyTransform() const = 0;
  virtual InteractionList Interactions() const = 0;
  virtual void Interact(Ref<IUseInventory> interactor) {}
  virtual void InteractionSelect() {}
  virtual void InteractionDeselect() {}
};

/// Something that a screen offers to do with an item.
class Interaction : public DataEntity {
 public:
  virtual bool IsValid(const IInteractableUi& interactable) const = 0;
  virtual void DoInteract(const IInteractableUi& interactable) const = 0;

  std::string InteractLabel;
  FIELDS(Interaction, InteractLabel)
};

/// An interaction with the item in an inventory's slot. It does nothing for an empty slot, or for anything else.
class SlotInteraction : public Interaction {
 public:
  bool IsValid(const IInteractableUi&) const override { return true; }
  void DoInteract(const IInteractableUi& interactable) const override;

 private:
  virtual void Apply(Inventory& inventory, int slot, const ItemDefinition& definition) const = 0;
};

/// Moves it to a free slot of its own kind.
class ItemEquipInteraction : public SlotInteraction {
  void Apply(Inventory& inventory, int slot, const ItemDefinition& definition) const override;
};

/// Moves it to a free slot that takes anything.
class ItemUnequipInteraction : public SlotInteraction {
  void Apply(Inventory& inventory, int slot, const ItemDefinition& definition) const override;
};

class ItemUpgradeInteraction : public SlotInteraction {
  void Apply(Inventory& inventory, int slot, const ItemDefinition&) const override { inventory.DoUpgrade(slot); }
};
