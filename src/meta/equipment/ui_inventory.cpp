/*
 * Lays a flat list of items out as a scrolling grid whose cells are rows of kColumns slots.
 * SetData stores the list with its click, darkening and update settings, and Refresh then marks
 * the filter buttons and reloads; SetDataItem fills a row from that stored state. A filter button
 * filters nothing here: SetEquipmentType keeps the category and tells the owner's callback, and
 * the buttons are marked anew at the next Refresh.
 */
#include "meta/equipment/ui_inventory.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "platform/ui/label.h"
#include "ui/framework/widgets/show.h"

void UIInventoryItem::SetData(int row, const ItemList& all, UIBaseItem::ClickAction onClick, bool canShowInfo,
                              const std::vector<bool>& blackItems) {
  ItemList items(UIInventory::kColumns);
  std::vector<bool> black(UIInventory::kColumns);
  // Row 2 starts at index 6. With seven items it gets the last one, and its other two slots stay
  // null and undimmed.
  for (size_t i = 0, index = row * items.size(); i < items.size(); ++i, ++index) {
    if (index < all.size()) items[i] = all[index];
    // The list of dark items may be shorter than the items, or empty; what it does not reach is
    // not dark.
    black[i] = index < std::min(all.size(), blackItems.size()) && blackItems[index];
  }
  ListBaseItem->SetData(std::move(items), std::move(onClick), canShowInfo, black);
}

void UIInventory::OnStart() {
  for (int i = 0; i < std::ssize(buttonSorts); ++i) {
    // A button's position is cast to its category, so buttonSorts has to follow the order of the
    // enum.
    buttonSorts[i]->AddListener(this, [this, i] { SetEquipmentType(static_cast<InventoryCategory>(i)); });
  }
  if (buttonSortAll) buttonSortAll->AddListener(this, [this] { SetEquipmentType(InventoryCategory::All); });
}

void UIInventory::SetData(ItemList items, UIBaseItem::ClickAction onClick, bool canShowInfo,
                          std::vector<bool> itemBlack, int minQuantity, bool isScrollToTop,
                          UIInventoryItem::UpdateAction onUpdate) {
  _datas = std::move(items);
  // This comes before the padding, after which an empty list would hold null items and no longer
  // count as empty.
  ShowPart(hint, _datas.empty());
  if (std::ssize(_datas) < minQuantity) _datas.resize(minQuantity);
  _onClick = std::move(onClick);
  _canShowInfo = canShowInfo;
  _blackItems = std::move(itemBlack);
  _onUpdateItem = std::move(onUpdate);
  Refresh(isScrollToTop);
}

void UIInventory::Refresh(bool isScrollToTop) {
  if (buttonSortAll) {
    buttonSortAll->SetActiveButton(sortEquipmentType == InventoryCategory::All, true);
    textEquipment->SetText(LocalizeUtils::GetEquipmentType(static_cast<int>(sortEquipmentType)));
  }
  for (int i = 0; i < std::ssize(buttonSorts); ++i) {
    buttonSorts[i]->SetActiveButton(i == static_cast<int>(sortEquipmentType), true);
  }
  // Without a delegate there is no earlier position to keep, so the first load starts at the top.
  Reload(isScrollToTop || !scrollRect->Delegate() ? 0 : scrollRect->NormalizedScrollPosition());
}

Task<> UIInventory::OnRefresh() {
  RefillActiveCells();
  return {};
}

void UIInventory::SetDataItem(Ref<ListCell> cell, int index) {
  const Ref<UIInventoryItem> row = cell.As<UIInventoryItem>();
  row->SetData(index, _datas, _onClick, _canShowInfo, _blackItems);
  row->SetRefresh(Ref<IRefresh>(this));
  row->OnUpdate(_onUpdateItem);
}

void UIInventory::SetEquipmentType(InventoryCategory category) {
  sortEquipmentType = category;
  if (_onSelectEquipmentType) _onSelectEquipmentType(category);
}

Ref<UIBaseItem> UIInventory::GetItemTutorial() const {
  for (const Ref<ListCell>& row : scrollRect->ActiveCells()) {
    for (const Ref<UIBaseItem>& slot : row.As<UIInventoryItem>()->Slots()) {
      // The cast gives null for padding slots and for items that are not an ItemState, so both are
      // passed over.
      const auto item = std::dynamic_pointer_cast<ItemState>(slot->Data());
      if (item && item->Definition().equipmentType == EquipmentType::Armor) return slot;
    }
  }
  return {};
}

REGISTER_COMPONENT(UIInventoryItem)
REGISTER_COMPONENT(UIInventory)
