#pragma once

#include "meta/account/popup_account_level_up_data.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class UIAutoBaseItem;

/// Tells of a new account level and what it paid. Its argument is a `PopupAccountLevelUpData`.
class PopupAccountLevelUp : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  using BasePopup::Close;
  /// Ignored at first, so that a tap meant for the menu does not dismiss it unread.
  void Close(std::function<void()> callback) override;

 private:
  void SetUI(const PopupAccountLevelUpData& data);

  Ref<Label> m_LastLevelTxt;
  Ref<Label> m_CurrentLevelTxt;
  Ref<UIAutoBaseItem> m_Items;
  FIELDS(PopupAccountLevelUp, m_LastLevelTxt, m_CurrentLevelTxt, m_Items)

  double openedAt = 0;
};
