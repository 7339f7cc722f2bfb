#pragma once

#include "config/core/base_item.h"
#include "platform/assets/string_tables.h"
#include "ui/framework/windows/base_popup.h"

class Label;
class ServerClaims;
class TextInput;

/// Changes the player's name on the back end: twice for free, and then for gems.
class PopupChangeNickname : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;
  void DidPopExit(Args args) override;
  void Refresh();
  void OnConfirmButtonClicked();

  void Inject(Scope& scope) override;
  void OnStart() override;

  static constexpr int kGems = 100;  // for a new name, once the free ones are used up

 private:
  /// Null for a name that may be sent.
  const LocalizedString* ObjectionTo(const std::string& name) const;
  Task<> Rename(std::string name);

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
  LocalizedString lateNicknameMessage;
  FIELDS(PopupChangeNickname, nicknameInput, confirmButton, infoText, emptyNicknameMessage, successMessage,
         failureMessage, nicknameLimitMessage, freeChangeNicknameMessage, changeNicknameCostMessage,
         profaneNicknameMessage, lateNicknameMessage)

  Ref<ServerClaims> claims;
  ItemPtr gemCost = MakeItem(ItemType::Gem, kGems);
  bool isChangingNickname = false;
};
