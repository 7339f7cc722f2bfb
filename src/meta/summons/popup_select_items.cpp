/*
 * Lets the player pick one item from a list, which may be split into categories by equipment type.
 * The items are sorted into rows, and the views show the row of the current category. Every row
 * entry shares one selection object, which holds the index in the source list, so a pick survives
 * a change of category. Claiming hands that index to the caller's callback.
 */
#include "meta/summons/popup_select_items.h"

#include <algorithm>

#include "config/equipment/base_equipment.h"
#include "foundation/datalab/data_lab.h"
#include "ui/framework/buttons/base_button.h"

void PopupSelectItems::OnCreate() {
  BasePopup::OnCreate();
  claimButton->AddListener(this, &PopupSelectItems::Claim);
  for (int i = 0; i < std::ssize(_categoryButtons); ++i) {
    // The position of a button is the category it selects, so the buttons must follow the values
    // of the equipment type.
    _categoryButtons[i]->AddListener(this, [this, i] { OnSelectCategory(i); });
  }
}

Task<> PopupSelectItems::Initialize(Args args) {
  args.Read(_sourceData);
  // Has to come before OnSelectCategory, because it also chooses the category to open with.
  BuildRows();
  claimButton->SetActiveButton(false);
  OnSelectCategory(_currentSelect);
  return BasePopup::Initialize(args);
}

void PopupSelectItems::BuildRows() {
  _currentSelectedItem->currentSelectIndex = -1;
  _selectedDatas.clear();
  for (int i = 0; i < std::ssize(_sourceData.items); ++i) {
    const ItemPtr& item = _sourceData.items[i];
    const int kind =
        _sourceData.isUseCategory ? static_cast<int>(DataLab::Require<BaseEquipment>(item->DbKey)->equipmentType) : 0;
    // Rows are created as their kinds first appear. Kinds 2, 0, 2 give row 2 with indices 0 and 2,
    // then row 0 with index 1, and the popup opens on category 2.
    auto row = std::ranges::find(_selectedDatas, kind, &ItemSelectRowData::id);
    if (row == _selectedDatas.end()) row = _selectedDatas.insert(row, {.id = kind});
    row->rowItems.push_back(
        {item, i, _currentSelectedItem, [this](int index) { OnSelected(index); }, _sourceData.isPreview});
  }
  _currentSelect = _selectedDatas.empty() ? 0 : _selectedDatas.front().id;
}

void PopupSelectItems::Refresh() {
  const auto row = std::ranges::find(_selectedDatas, _currentSelect, &ItemSelectRowData::id);
  // A category without items has no row, and then all views are hidden.
  const size_t shown = row == _selectedDatas.end() ? 0 : row->rowItems.size();
  for (size_t i = 0; i < _itemSelects.size(); ++i) {
    _itemSelects[i]->Owner().SetActive(i < shown);
    if (i < shown) _itemSelects[i]->SetData(row->rowItems[i]);
  }
}

void PopupSelectItems::OnSelectCategory(int category) {
  _currentSelect = category;
  for (int i = 0; i < std::ssize(_categoryButtons); ++i) _categoryButtons[i]->SetActiveButton(i == category, true);
  Refresh();
}

void PopupSelectItems::OnSelected(int index) {
  _currentSelectedItem->currentSelectIndex = index;
  // An index of -1 means that nothing is picked, and nothing can be claimed.
  claimButton->SetActiveButton(index != -1, index != -1);
  Refresh();
}

void PopupSelectItems::Claim() {
  // The callback and the index are copied, so that running them does not depend on what the popup
  // holds by then.
  Close([claim = _sourceData._onClaimItem, index = _currentSelectedItem->currentSelectIndex] { claim(index); });
}

REGISTER_COMPONENT(PopupSelectItems)
