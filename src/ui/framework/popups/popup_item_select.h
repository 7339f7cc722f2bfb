#pragma once

#include <vector>

#include "ui/framework/popups/popup_item_select_data.h"
#include "ui/framework/popups/question.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class UIItemSelect;

/// Lets the player pick what a choose-one reward will be. Its argument is a `PopupItemSelectData`, which hears of the
/// pick in whatever way the popup closes.
class PopupItemSelect : public BasePopup, public IQuestion {
 public:
  Task<> Initialize(Args args) override;
  /// The pick is saved at once.
  void HandleOnClick(int index);

  void OnCreate() override;
  void OnBackdropClick() override;
  void DidPopExit(Args args) override;

 private:
  void Refresh();
  int RememberedIndex() const;

  std::vector<Ref<UIItemSelect>> items;
  Ref<BaseButton> buttonClaim;
  Ref<Button> buttonCurrentClose;
  FIELDS(PopupItemSelect, items, buttonClaim, buttonCurrentClose)

  PopupItemSelectData _data;
  ItemList localData;
  int indexSelect = -1;
};
