/*
 * Applies a screen's equip, unequip and upgrade actions to the item behind a slot. The shared
 * DoInteract resolves the element to an inventory, an index and a definition, and each action
 * supplies only its Apply. Equip and unequip pick an empty slot and leave the transfer to DoMove.
 */
#include "tools/slot_inventory/interaction.h"

#include "foundation/logging/debug.h"
#include "platform/scene/transform.h"
#include "tools/slot_inventory/ui/inventory_ui.h"
#include "tools/slot_inventory/ui/item_ui_plug.h"

REGISTER_TYPE(ItemEquipInteraction)
REGISTER_TYPE(ItemUnequipInteraction)
REGISTER_TYPE(ItemUpgradeInteraction)

void SlotInteraction::DoInteract(const IInteractableUi& interactable) const {
  const auto plug = interactable.MyTransform().GetComponent<ItemUiPlug>();
  if (const ItemDefinitionPtr definition = plug ? plug->GetReferenceItemData() : nullptr) {
    Apply(*plug->Ui->TargetInventory, plug->ReferenceInventoryIndex, *definition);
  }
}

void ItemEquipInteraction::Apply(Inventory& inventory, int slot, const ItemDefinition& definition) const {
  const CategoryLogger logger = LogManager::GetLogger<ItemEquipInteraction>();
  // Any slot with a restriction counts as equipped, so only items in unrestricted slots go on from
  // here.
  if (inventory.RestrictionOf(slot)) return Debug::LogWarning(logger, "Already equipped: " + definition.title);
  // The slot must have exactly the item's restriction, so an item without one is matched with
  // unrestricted slots.
  const int goal = inventory.GetFirstSlotIndexOfType(definition.restriction, true);
  if (goal >= 0) {
    inventory.DoMove(inventory, inventory, slot, goal);
  } else {
    Debug::LogWarning(
        logger, "No slot found for restriction: " + (definition.restriction ? definition.restriction->title : ""));
  }
}

void ItemUnequipInteraction::Apply(Inventory& inventory, int slot, const ItemDefinition& definition) const {
  const int goal = inventory.GetFirstEmptySlot(false);
  if (goal >= 0) {
    inventory.DoMove(inventory, inventory, slot, goal);
  } else {
    Debug::LogWarning(LogManager::GetLogger<ItemUnequipInteraction>(),
                      "No empty slot found for unequipping: " + definition.title);
  }
}
