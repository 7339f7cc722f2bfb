#pragma once

#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/utils/item_rules.h"

/// A row of the item grid.
class UIInventoryItem : public ListCell {
 public:
  using UpdateAction = std::function<void(IBaseItem&)>;

  /// Shows the row's share of all the items. Those marked in `blackItems` are dark.
  void SetData(int row, const ItemList& all, UIBaseItem::ClickAction onClick, bool canShowInfo,
               const std::vector<bool>& blackItems);
  void SetRefresh(const Ref<IRefresh>& target) { ListBaseItem->SetRefresh(target); }
  void OnUpdate(const UpdateAction& callback) { ListBaseItem->OnUpdate(callback); }
  const std::vector<Ref<UIBaseItem>>& Slots() const { return ListBaseItem->UIItem; }

 private:
  Ref<UIListBaseItem> ListBaseItem;
  FIELDS(UIInventoryItem, ListBaseItem)
};

/// The scrolling grid of items, three to a row, which the pages of gear and runes and the fuse and recycle screens
/// share. Its filter buttons only tell its owner, who hands it another list.
class UIInventory : public BaseEnhancedScroller, public IRefresh {
 public:
  static constexpr int kColumns = 3;
  static constexpr int kLeastSlots = 9;

  UIInventory() { cellViewSize = 140; }

  /// Fills up with empty slots to `minQuantity`. Without `onClick`, a click on an item tells about it.
  void SetData(ItemList items, UIBaseItem::ClickAction onClick = {}, bool canShowInfo = true,
               std::vector<bool> itemBlack = {}, int minQuantity = kLeastSlots, bool isScrollToTop = false,
               UIInventoryItem::UpdateAction onUpdate = {});
  /// Without `isScrollToTop` it keeps its place.
  void Refresh(bool isScrollToTop);
  Task<> OnRefresh() override;

  void SetEquipmentType(InventoryCategory category);
  void SetSelectEquipmentType(std::function<void(InventoryCategory)> callback) {
    _onSelectEquipmentType = std::move(callback);
  }
  void SetOnUpdate(UIInventoryItem::UpdateAction callback) { _onUpdateItem = std::move(callback); }
  /// The first piece of armour in view, if any.
  Ref<UIBaseItem> GetItemTutorial() const;

  int CountData() const override { return _datas.empty() ? 0 : static_cast<int>(_datas.size()) / kColumns + 1; }
  void SetDataItem(Ref<ListCell> row, int index) override;
  void OnStart() override;

 private:
  std::vector<Ref<BaseButton>> buttonSorts;  // in the order of the categories
  Ref<BaseButton> buttonSortAll;
  Ref<Label> textEquipment;
  Ref<SceneObject> hint;  // shown while there is nothing
  FIELDS(UIInventory, buttonSorts, buttonSortAll, textEquipment, hint)

  InventoryCategory sortEquipmentType = InventoryCategory::All;
  std::function<void(InventoryCategory)> _onSelectEquipmentType;
  ItemList _datas;
  UIBaseItem::ClickAction _onClick;
  bool _canShowInfo = true;
  std::vector<bool> _blackItems;
  UIInventoryItem::UpdateAction _onUpdateItem;
};
