#pragma once

#include "platform/assets/string_tables.h"
#include "server/cloud/response.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class ServerClaims;
class TextInput;

/// Redeems a gift code.
class PopupRedemCode : public BasePopup {
 public:
  /// Gives a `DataResponse<RedeemGiftCodeResponse>`, and fails when there is no reply that can be read.
  static Task<ResponsePtr> RedeemGiftCodeRequest(std::string giftCode, std::string userId, bool isTester);

  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;
  void OnRequestRedemCode();
  void OnReceivedResponse(const ResponsePtr& response);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  /// Switches a hidden tool on until the game ends.
  void HandleSpecialGiftCode(int rewardId);

  Ref<TextInput> inputFieldCode;
  Ref<BaseButton> confirmButton;
  LocalizedString emptyLocalize;
  FIELDS(PopupRedemCode, inputFieldCode, confirmButton, emptyLocalize)

  Ref<ServerClaims> claims;
};
