#pragma once

#include <functional>

#include "ui/framework/popups/item_select_views.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;

/// The argument of "PopupSelectItems" and "PopupSelectItemSet".
struct PopupSelectItemsData {
  ItemList items;
  std::function<void(int)> _onClaimItem;  // with the index of the pick
  bool isPreview = false;                 // only to look at
  bool isUseCategory = false;             // equipment, by its kinds
};

/// Lets the player pick one of several items.
class PopupSelectItems : public BasePopup {
 public:
  void OnCreate() override;
  Task<> Initialize(Args args) override;

 private:
  void BuildRows();
  void Refresh();
  void OnSelectCategory(int category);
  void OnSelected(int index);
  void Claim();

  Ref<BaseButton> claimButton;
  std::vector<Ref<BaseButton>> _categoryButtons;  // by `EquipmentType`
  std::vector<Ref<UIItemSelect>> _itemSelects;
  FIELDS(PopupSelectItems, claimButton, _categoryButtons, _itemSelects)

  std::shared_ptr<ItemCurrentSelectRef> _currentSelectedItem = std::make_shared<ItemCurrentSelectRef>();
  std::vector<ItemSelectRowData> _selectedDatas;  // one for each kind, or one for all
  PopupSelectItemsData _sourceData;
  int _currentSelect = 0;
};
