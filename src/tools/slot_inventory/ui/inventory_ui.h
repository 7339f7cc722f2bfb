#pragma once

#include <map>
#include <vector>

#include "tools/slot_inventory/inventory.h"

class GridLayout;
class ItemUiPlug;

ENUM(DragDropAction, Cancel, Move, Discard)

/// A grid of the slots of one inventory, of the kinds that it lists.
class InventoryUi : public Component {
 public:
  /// What all screens share. At most one move is under way across them.
  struct AllScreens {
    void DestroyFloater();
    /// Ends the move, whatever came of it.
    void EndMove();

    Event<> OnAnyClickedItemChanged;
    Event<> OnAnyInventoryUiOpened;
    Event<> OnAnyInventoryUiClosed;
    Ref<ItemUiPlug> DragOrigin;
    Ref<ItemUiPlug> DragDestination;
    Ref<SceneObject> DragFloater;
    Ref<ItemUiPlug> m_clickedItem;
  };

  static AllScreens& Shared();
  /// The engaged view.
  static Ref<ItemUiPlug> ClickedItem() { return Shared().m_clickedItem; }
  static void SetClickedItem(Ref<ItemUiPlug> plug);
  static DragDropAction DetectDragDropAction();
  /// Carries out the move from the origin to the destination. Without a destination the stack is dropped.
  static void HandleDragEvent();

  void OnCreate() override;
  void OnDisable() override;

  virtual void LoadInventoryOfPlayer(Ref<IUseInventory> avatar) { SetTargetInventory(avatar->Inventory); }
  virtual void SetTargetInventory(Ref<Inventory> inv);
  void ReloadCurrentInventory() { SetTargetInventory(TargetInventory); }
  void AddNewSlot(int inventoryIndex);
  virtual void UpdateUi(int inventoryIndex);
  virtual void ClearUi();
  virtual void DestroyedCleanup(Inventory& inv);
  void OpenUi();
  void CloseUi();

  Ref<SceneObject> Container;
  Ref<GridLayout> GridUi;
  std::vector<SlotKind> Restrictions;
  bool BindOnInventoryInit = true;
  FIELDS(InventoryUi, Container, GridUi, Restrictions, BindOnInventoryInit)

  std::vector<Ref<ItemUiPlug>> Slots;
  Ref<Inventory> TargetInventory;
  /// From an inventory's slot to its place in `Slots`.
  std::map<int, size_t> IndexMap;
  Event<> OnClosed;
  Event<> OnOpened;
};
