/*
 * Declares the operator's tab for working on one player, identified by an id typed into a text
 * field. Its button handlers read the fields, validate them through OperatorService and pass the
 * work on to that service or to ILiveOpsService. Handlers that wait for a server or a permission
 * return a Task, while the others start such work and return at once.
 */
#pragma once

#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class ILiveOpsService;
class OperatorService;
class TextInput;

/// The console's page for one player: their save, their bans and the limit on their loads.
class UITabOperatorGeneral : public UIBaseTabContent {
 public:
  Task<> FetchPlayfabIdFromGenericIdActionHandler();
  Task<> BanUserActionHandler();
  Task<> UnbanUserActionHandler();
  Task<> BanInfoUserActionHandler();
  void CheckUserDataActionHandler();
  void LoadDataUserActionHandler();
  void SaveUserDataActionHandler();
  void UnloadDataUserActionHandler();
  void ResetLoadActionHandler();
  // The second half of ResetLoadActionHandler, run once the operator has confirmed. It checks the
  // permission itself.
  Task<> ResetLoadButtonClicked(std::string playerId);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  const std::string& UserInputId() const;
  const std::string& BanReason() const;
  // Not a plain test: it goes through OperatorService::Validate, so operators must have been
  // resolved.
  bool HasUserId() const;

  // Follows the player loaded in OperatorService, which may differ from the id in
  // _enterUserIdField.
  Ref<Label> _currentCheckUserId;
  Ref<TextInput> _enterUserIdField;
  Ref<TextInput> _enterBanReasonField;
  // Holds a device id, used only to look up a player's id; the other actions do not read it.
  Ref<TextInput> _inputGenericDeviceId;
  Ref<BaseButton> _banUserButton;
  Ref<BaseButton> _unbanUserButton;
  Ref<BaseButton> _banInfoUserButton;
  Ref<BaseButton> _checkUserDataButton;
  Ref<BaseButton> _saveUserDataButton;
  Ref<BaseButton> _loadButton;
  Ref<BaseButton> _unloadButton;
  Ref<BaseButton> _clearCacheButton;
  Ref<BaseButton> _resetLoadButton;
  Ref<BaseButton> _fetchPlayfabIdFromGenericButton;
  FIELDS(UITabOperatorGeneral, _currentCheckUserId, _enterUserIdField, _enterBanReasonField, _inputGenericDeviceId,
         _banUserButton, _unbanUserButton, _banInfoUserButton, _checkUserDataButton, _saveUserDataButton, _loadButton,
         _unloadButton, _clearCacheButton, _resetLoadButton, _fetchPlayfabIdFromGenericButton)

  Ref<ILiveOpsService> _liveOps;
  Ref<OperatorService> operators;
};
