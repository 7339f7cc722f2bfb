/*
 * Binds choices to the cells of a list. A row passes each entry to a cell, which shows the item
 * and its mark, and a tap sends the cell's index to the handler it was last given.
 */
#include "ui/framework/popups/item_select_views.h"

#include "platform/ui/button.h"
#include "ui/framework/items/item_slot.h"

void UIItemSelect::OnCreate() {
  buttonSelect->onClick.Subscribe(this, [this] {
    // A copy, because the handler binds this view anew.
    if (const auto onClick = _onClick) onClick(_index);
  });
}

void UIItemSelect::SetData(ItemPtr item, int indexSelect, int index, std::function<void(int)> onClick, bool isPreview) {
  _onClick = std::move(onClick);
  _index = index;
  baseItem->SetData(std::move(item)).Forget();
  for (const Ref<SceneObject>& mark : goSelects) mark->SetActive(indexSelect == index && !isPreview);
}

void UIItemSelect::SetData(const ItemSelectData& entry) {
  // Without a shared pick, -1 matches no index counted from 0, so nothing is marked.
  const int picked = entry.currentSelect ? entry.currentSelect->currentSelectIndex : -1;
  SetData(entry.item, picked, entry.index, entry.onSelected, entry.isPreview);
  // Only this overload touches the button's visibility; it is set both ways because a cell may be
  // bound again.
  buttonSelect->Owner().SetActive(!entry.isPreview);
}

void UIListItemSelect::SetData(const ItemSelectRowData& row) {
  for (size_t i = 0; i < _items.size(); ++i) {
    // With four cells and three entries, the last cell is hidden and keeps its old data.
    _items[i]->Owner().SetActive(i < row.rowItems.size());
    if (i < row.rowItems.size()) _items[i]->SetData(row.rowItems[i]);
  }
}

REGISTER_COMPONENT(UIItemSelect)
REGISTER_COMPONENT(UIListItemSelect)
