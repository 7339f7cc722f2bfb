#pragma once

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class TextInput;
struct BackendError;

/// Changes the player's name on the back end: twice for free, and then for gems.
class PopupChangeNickname : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;
  void DidPopExit(Args args) override;
  void Refresh();
  void OnConfirmButtonClicked();

  void OnStart() override;

 private:
  /// Null for a name that may be sent.
  const LocalizedString* ObjectionTo(const std::string& name) const;
  Task<> Rename(std::string name);
  void OnAccepted(const std::string& displayName);
  void OnRefused(const BackendError& error);

  Ref<TextInput> nicknameInput;
  Ref<Button> confirmButton;
  Ref<Label> infoText;
  LocalizedString emptyNicknameMessage;
  LocalizedString successMessage;
  LocalizedString failureMessage;
  LocalizedString nicknameLimitMessage;
  LocalizedString freeChangeNicknameMessage;
  LocalizedString changeNicknameCostMessage;
  LocalizedString profaneNicknameMessage;
  FIELDS(PopupChangeNickname, nicknameInput, confirmButton, infoText, emptyNicknameMessage, successMessage,
         failureMessage, nicknameLimitMessage, freeChangeNicknameMessage, changeNicknameCostMessage,
         profaneNicknameMessage)

  ItemPtr gemCost = MakeItem(ItemType::Gem, 100);
  bool isChangingNickname = false;
};
