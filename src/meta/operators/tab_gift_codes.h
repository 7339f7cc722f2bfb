/*
 * Declares the tab where an operator composes, creates and looks up gift codes, and the popup that
 * lists who redeemed one. The tab collects rewards in a list of its own, shows them in an item
 * view and sends them along with the form's fields when a code is created. The popup shares no
 * state with the tab: it gets the code and the players as window arguments.
 */
#pragma once

#include "server/gift_codes/gift_code_models.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class Dropdown;
class OperatorService;
class TextInput;
class Toggle;
class UIListBaseItem;

/// The console's page that makes gift codes and looks them up.
class UITabOperatorGiftcode : public UIBaseTabContent {
 public:
  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  // The typed name in upper case, which is the form used for every lookup here. It may be empty.
  std::string GiftCode() const;
  // Redraws _itemViews from _listItemGiftcodes; each handler that changes the list ends with it.
  void ShowRewards();

  void GiftcodeAddItemActionHandler();
  void GiftcodeAddAllUnlockActionHandler();
  void RemoveLastItemActionHandler();
  void ClearGiftcodeActionHandler();
  Task<> GiftCodeCreateActionHandler();
  Task<> GiftcodeInfoActionHandler();
  void GiftcodeDeactiveActionHandler();
  Task<> GiftcodeReceiverActionHandler();
  void GiftcodeNameCopyActionHandler();

  // Serves two purposes: the name for a code to be created, and the code to look up, deactivate or
  // copy.
  Ref<TextInput> _giftcodeNameField;
  Ref<Toggle> _giftcodeRandomNameField;
  Ref<Toggle> _giftcodeCreateMultipleField;
  Ref<TextInput> _numberCodeField;
  Ref<TextInput> _expirationDateInputField;
  Ref<TextInput> _usageLimitField;
  // Its captions must be names of ItemType, since the chosen one is parsed back into the enum.
  Ref<Dropdown> _itemTypeField;
  Ref<TextInput> _itemIdField;
  // For equipment and runes this number is the rarity, as the unlock-all list fills it in.
  Ref<TextInput> _itemBranchField;
  Ref<TextInput> _itemQuantityField;
  Ref<TextInput> _itemPromoteField;
  Ref<UIListBaseItem> _itemViews;
  Ref<BaseButton> _giftcodeAddItem;
  Ref<BaseButton> _addAllUnlock;
  Ref<BaseButton> _removeLastItemBtn;
  Ref<BaseButton> _clearAllBtn;
  Ref<BaseButton> _giftcodeCreateBtn;
  Ref<BaseButton> _giftcodeInfoBtn;
  Ref<BaseButton> _giftcodeDeactiveBtn;
  Ref<BaseButton> _giftcodeReceiverBtn;
  Ref<BaseButton> _giftcodeNameCopy;
  FIELDS(UITabOperatorGiftcode, _giftcodeNameField, _giftcodeRandomNameField, _giftcodeCreateMultipleField,
         _numberCodeField, _expirationDateInputField, _usageLimitField, _itemTypeField, _itemIdField, _itemBranchField,
         _itemQuantityField, _itemPromoteField, _itemViews, _giftcodeAddItem, _addAllUnlock, _removeLastItemBtn,
         _clearAllBtn, _giftcodeCreateBtn, _giftcodeInfoBtn, _giftcodeDeactiveBtn, _giftcodeReceiverBtn,
         _giftcodeNameCopy)

  Ref<OperatorService> operators;
  // The rewards of the next code, in the order added. It is not cleared after a code is created,
  // so the same rewards can be used again.
  std::vector<ItemReward> _listItemGiftcodes;
};

/// Who redeemed a gift code. Its arguments are the code and the players' ids.
class PopupOperatorGiftcodeReceivedInfo : public BasePopup {
 public:
  // Expects the code as argument 0 and a vector of player ids as argument 1.
  Task<> Initialize(Args args) override;

 private:
  Ref<Label> _giftcode;
  Ref<PageList> _scroller;
  FIELDS(PopupOperatorGiftcodeReceivedInfo, _giftcode, _scroller)
};
