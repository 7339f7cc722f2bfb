#pragma once

#include <memory>

#include "meta/heroes/hero_page.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/utils/item_rules.h"

class ItemState;
class UIBaseItem;
class UIInventory;
class UISlotEquipment;

/// The gear page of the inventory: what the heroes wear, and the grid of all that they do not. Every hero wears the
/// same.
class UIEquipment : public HeroPage {
 public:
  void SetActive(bool active, Args data) override;
  Task<> Refresh() override;
  void RefreshInventory(bool isScrollToTop);
  void OnSelectEquipmentType(InventoryCategory category);

  Task<> RunTutorial();
  Ref<UIBaseItem> GetItemEquipmentTut() const;

  void OnCreate() override;
  void OnDisable() override;

 private:
  void HandleOnClickButtonFuse();
  void HandleOnClickButtonRecycle();
  void NoteWeapon(const ItemState& changed);

  std::vector<Ref<UISlotEquipment>> SlotEquipments;
  Ref<UIInventory> inventory;
  Ref<BaseButton> buttonFuse;
  Ref<BaseButton> buttonRecycle;
  FIELDS(UIEquipment, SlotEquipments, inventory, buttonFuse, buttonRecycle)

  InventoryCategory _equipmentType = InventoryCategory::All;
  bool isChangedWeapon = false;  // and the hero has yet to show it
  bool hasFollowed = false;      // the hand of a lesson, to a piece
};
