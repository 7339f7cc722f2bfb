#pragma once

#include <functional>
#include <optional>
#include <string>

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class UIAutoBaseItem;
class UIBaseItem;
class UIListBaseItem;

/// Shows what the player has just received. Arguments: the items, what to do on its close button, and a title.
class PopupRewardItem : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  using BasePopup::Close;
  /// The back key and a forced close do not come through here, and so skip `onClose`.
  void Close(std::function<void()> callback) override;

 private:
  Ref<Label> textTitle;
  Ref<UIAutoBaseItem> item;
  FIELDS(PopupRewardItem, textTitle, item)

  std::function<void()> onClose;
};

/// A notice about some items. Arguments: the items, what to do on OK, a title, a description, and whether OK spends
/// them.
class PopupUseItem : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  void OnCreate() override;

 private:
  void HandleOnClickButtonOK();

  Ref<Label> textTitle;
  Ref<Label> textDesc;
  Ref<UIListBaseItem> item;
  Ref<Button> buttonOk;
  FIELDS(PopupUseItem, textTitle, textDesc, item, buttonOk)

  std::function<void()> onOK;
};

struct PopupConfirmRewardData {
  std::optional<std::string> title;  // without them, the usual texts
  std::optional<std::string> desc;
  ItemList rewards;
  std::string source;
  std::function<void()> callbackClose;
};

/// Rewards that are taken with a button. Its argument is a `PopupConfirmRewardData`.
class PopupConfirmReward : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  void OnCreate() override;

 private:
  void OnRewards() { Close(data.callbackClose); }

  Ref<Label> _titleTxt;
  Ref<Label> _descTxt;
  Ref<UIListBaseItem> _rewards;
  Ref<Button> _confirmBtn;
  LocalizedString titleDefaultLcl;
  LocalizedString descDefaultLcl;
  FIELDS(PopupConfirmReward, _titleTxt, _descTxt, _rewards, _confirmBtn, titleDefaultLcl, descDefaultLcl)

  PopupConfirmRewardData data;
};

/// Reveals the contents of a box, one item to a tap. Its argument is the items.
class PopupOpenBox : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  /// Only before the last item.
  void Next();

  void OnCreate() override;

 private:
  int Remaining() const { return static_cast<int>(datas.size()) - 1 - index; }
  void Refresh();
  void OnClickNext() { Remaining() < 1 ? Close() : Next(); }

  Ref<Label> textTitle;
  Ref<Label> textTap;
  Ref<Label> textItemRemaining;
  Ref<UIBaseItem> item;
  Ref<Button> buttonNext;
  FIELDS(PopupOpenBox, textTitle, textTap, textItemRemaining, item, buttonNext)

  ItemList datas;
  int index = 0;
};
