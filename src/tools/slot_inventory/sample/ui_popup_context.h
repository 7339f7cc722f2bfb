/*
 * Declares the item menu, the request it is opened with, and the slot that opens it. A slot hands
 * itself over as the target, and the menu keeps that request until the next Show replaces it.
 */
#pragma once

#include "foundation/helpers/singleton.h"
#include "tools/slot_inventory/ui/item_ui_plug.h"

class Button;

// The flags default to true, so a caller that names only target and interactor offers all three
// buttons.
struct UiPopupContextData {
  Ref<IInteractableUi> target;
  Ref<IUseInventory> interactor;
  bool canUpgrade = true;
  bool canEquip = true;
  bool canUnequip = true;
};

/// The sample's menu of what can be done with an item.
class UiPopupContext : public Singleton<UiPopupContext, SingletonPolicy::Replaceable> {
 public:
  void OnStart() override;

  void Show(UiPopupContextData data);
  void Hide() { Owner().SetActive(false); }
  void Upgrade() { Run(upgradeInteraction); }
  void Equip() { Run(equipInteraction); }
  void Unequip() { Run(unequipInteraction); }

 private:
  void Run(EntityRef<Interaction> interaction);

  Ref<Button> upgradeButton;
  Ref<Button> equipButton;
  Ref<Button> unequipButton;
  EntityRef<Interaction> upgradeInteraction;
  EntityRef<Interaction> equipInteraction;
  EntityRef<Interaction> unequipInteraction;
  FIELDS(UiPopupContext, upgradeButton, equipButton, unequipButton, upgradeInteraction, equipInteraction,
         unequipInteraction)

  UiPopupContextData _data;
};

/// A slot whose right click opens that menu.
class ExampleItemPlug : public ItemUiPlug {
 public:
  // The menu replaces the slot's direct use; nothing happens to the item until a button is
  // pressed.
  void Interact(Ref<IUseInventory> interactor) override { UiPopupContext::Instance()->Show({this, interactor}); }
};
