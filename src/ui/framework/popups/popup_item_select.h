#pragma once

#include <vector>

#include "ui/framework/popups/popup_item_select_data.h"
#include "ui/framework/popups/question.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class UIItemSelect;

/// Lets the player pick what a choose-one reward will be. Its argument is a `PopupItemSelectData`.
class PopupItemSelect : public BasePopup, public IQuestion {
 public:
  Task<> Initialize(Args args) override;
  /// The pick is saved at once.
  void HandleOnClick(int index);

  void OnCreate() override;

 private:
  void Refresh();
  int RememberedIndex() const;
  /// With nothing left to choose, it only closes.
  void CloseWithPick(const std::function<void(ItemPtr)>& report);

  std::vector<Ref<UIItemSelect>> items;
  Ref<BaseButton> buttonClaim;
  Ref<Button> buttonCurrentClose;
  FIELDS(PopupItemSelect, items, buttonClaim, buttonCurrentClose)

  PopupItemSelectData _data;
  ItemList localData;
  int indexSelect = -1;
};
