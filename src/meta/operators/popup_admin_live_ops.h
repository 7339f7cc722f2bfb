/*
 * Declares a console popup that holds the widgets for player actions, gift codes and a shared log
 * on one page. The widgets are named in FIELDS, the two services arrive through Inject, and the
 * rewards being put together live in the popup itself. Initialize and OnStart prepare the page,
 * after which the private handlers run from button clicks.
 */
#pragma once

#include "server/gift_codes/gift_code_models.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/base_menu.h"

class Dropdown;
class ILiveOpsService;
class Label;
class OperatorService;
class ScrollView;
class TextInput;
class Toggle;
class UIAdminLiveOpsArenaView;
class UIAdminLiveOpsBossRaidView;

/// The older console for operators, with everything on one page.
class PopupAdminLiveOps : public BaseMenu {
 public:
  Task<> Initialize(Args args) override;
  // Adds one line in the given colour. The log callback of the live-ops service ends up here.
  void Log(const std::string& message, Color color);
  // Adds plain text with a line break on both sides, as used for replies from the gift code calls.
  void Log(const std::string& message);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  // Called once from OnStart, like the gift code half below; a second call would add the listeners
  // again.
  void WirePlayerButtons();
  void WireGiftCodeButtons();
  void Append(const std::string& text);
  /// Reports it if there is none.
  bool HasUserId();

  void BanUser();
  Task<> CheckBanReasonButtonClicked();
  // Asks first, and names both players when the save would go to someone other than its owner.
  void ConfirmSaveUserData();
  void LogoutCurrentUser();
  void ConfirmResetLoadButtonClicked();
  // Acts on the save of this device, not on the player typed in the id field.
  void OnClearCacheButtonClicked();

  /// Reports it if no code is typed.
  bool HasCode();
  /// Logs the reply to a call about the code that is typed. Empty when none is.
  Task<std::string> AskAboutCode(Task<std::string> (*call)(std::string code));
  Task<> OnGetGiftCodeButtonClicked();
  Task<> OnDeleteGiftCodeButtonClicked();
  Task<> OnRedeemGiftCodeButtonClicked();
  Task<> OnCreateGiftCodeButtonClicked();
  void OnAddRewardButtonClicked();
  void ShowRewards();

  Ref<Label> logText;
  Ref<ScrollView> logScrollRect;
  Ref<BaseButton> clearLogButton;
  Ref<BaseButton> copyLogButton;
  // The player that most player actions are about. It can differ from the loaded one, shown in
  // currentUserIdText.
  Ref<TextInput> userIdInputField;
  Ref<TextInput> banReasonInputField;
  Ref<Label> currentUserIdText;
  Ref<BaseButton> banUserButton;
  Ref<BaseButton> unbanUserButton;
  Ref<BaseButton> checkBanReasonButton;
  Ref<BaseButton> checkUserDataButton;
  Ref<BaseButton> saveUserDataButton;
  Ref<BaseButton> logoutCurrentUserButton;
  Ref<BaseButton> resetLoadButton;
  Ref<BaseButton> clearCacheButton;
  Ref<UIAdminLiveOpsBossRaidView> BossRaidView;
  Ref<UIAdminLiveOpsArenaView> ArenaView;
  Ref<TextInput> inputField;  // the gift code that the calls are about
  Ref<BaseButton> getGiftCodeButton;
  Ref<BaseButton> activateGiftCodeButton;
  Ref<BaseButton> deactivateGiftCodeButton;
  Ref<BaseButton> deleteGiftCodeButton;
  Ref<BaseButton> redeemGiftCodeButton;
  Ref<BaseButton> getRedemptionHistoryButton;
  // The name for a code to be created, kept apart from inputField, which names an existing one.
  Ref<TextInput> giftCodeNameInputField;
  Ref<Toggle> autoGenerateGiftCode;
  Ref<Toggle> isCreateMultipleGiftCode;
  // Shown while isCreateMultipleGiftCode is on.
  Ref<TextInput> numberOfGiftCode;
  Ref<BaseButton> copyGiftCodeButton;
  Ref<Dropdown> rewardTypeDropdown;
  Ref<TextInput> rewardQuantityInputField;
  // Holds the item's id, not an amount.
  Ref<TextInput> rewardValueInputField;
  // May be left blank, which counts as 0.
  Ref<TextInput> rewardBranchTypeInputField;
  Ref<BaseButton> addRewardButton;
  Ref<BaseButton> removeLastRewardButton;
  Ref<BaseButton> clearRewardButton;
  Ref<Transform> itemContainer;
  Ref<TextInput> expirationDateInputField;
  Ref<TextInput> usageLimitInputField;
  Ref<BaseButton> createGiftCodeButton;
  // Lists the widget references by name, so a new widget has to be added both above and here. The
  // services and the reward list are not part of it.
  FIELDS(PopupAdminLiveOps, logText, logScrollRect, clearLogButton, copyLogButton, userIdInputField,
         banReasonInputField, currentUserIdText, banUserButton, unbanUserButton, checkBanReasonButton,
         checkUserDataButton, saveUserDataButton, logoutCurrentUserButton, resetLoadButton, clearCacheButton,
         BossRaidView, ArenaView, inputField, getGiftCodeButton, activateGiftCodeButton, deactivateGiftCodeButton,
         deleteGiftCodeButton, redeemGiftCodeButton, getRedemptionHistoryButton, giftCodeNameInputField,
         autoGenerateGiftCode, isCreateMultipleGiftCode, numberOfGiftCode, copyGiftCodeButton, rewardTypeDropdown,
         rewardQuantityInputField, rewardValueInputField, rewardBranchTypeInputField, addRewardButton,
         removeLastRewardButton, clearRewardButton, itemContainer, expirationDateInputField, usageLimitInputField,
         createGiftCodeButton)

  Ref<ILiveOpsService> _liveOps;
  Ref<OperatorService> operators;
  // Rewards for the next gift code, with no two of the same type and id. ShowRewards must follow a
  // change.
  std::vector<ItemReward> _rewards;
};
