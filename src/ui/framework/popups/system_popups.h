#pragma once

#include <string>

#include "platform/assets/string_tables.h"
#include "platform/navigation/window.h"
#include "ui/framework/navigation/system_popup_manager.h"

class Button;
class Confirmation;
class Label;

/// An activity that is shown through `ScreenNavigator::ShowSystemPopup`.
class SystemPopup : public ActivityWindow, public ISystemPopup {
 public:
  int Priority() const override { return priority; }
  std::string Id() const override { return Key(); }

 protected:
  int priority = 0;
};

/// A question above everything else. Arguments: a `PopupYesNoData`, whether a yes closes it, and its priority.
class PopupActivityYesNo : public SystemPopup {
 public:
  Task<> Initialize(Args args) override;
  void Close();

  void OnCreate() override;

 private:
  Ref<Confirmation> confirmation;
  FIELDS(PopupActivityYesNo, confirmation)

  bool closeOnConfirm = true;
};

/// Tells a player that the account is banned, and cannot be closed. Arguments: the id to show when the account has
/// none, and its priority.
class PopupNoticeBanUser : public SystemPopup {
 public:
  Task<> Initialize(Args args) override;

  void OnCreate() override;

 private:
  std::string ShownId() const;
  Task<> OnclickCopyUserId();

  Ref<Button> copyUserIdButton;
  Ref<Button> quitButton;
  Ref<Button> getHelpButton;
  Ref<Label> userIdText;
  LocalizedString copiedToClipboard;
  FIELDS(PopupNoticeBanUser, copyUserIdButton, quitButton, getHelpButton, userIdText, copiedToClipboard)

  std::string id;
};
