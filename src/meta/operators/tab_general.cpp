/*
 * Runs the operator's page for a single player. OnStart ties the buttons to their handlers, and an
 * action on a player goes ahead only if OperatorService accepts the id it is given. Banning,
 * unbanning, looking up a ban and resetting the load limit also wait for CheckPermission. Banning,
 * unbanning, saving and resetting are put to the operator in a popup first, so that work starts
 * from the popup's callback. Inject has to run before OnStart, which already uses the resolved
 * service.
 */
#include "meta/operators/tab_general.h"

#include "meta/moderation/operator_service.h"
#include "meta/operators/tab_bans.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "server/live_ops/live_ops_service.h"

REGISTER_COMPONENT(UITabOperatorGeneral)

void UITabOperatorGeneral::Inject(Scope& scope) {
  _liveOps = scope.Resolve<ILiveOpsService>();
  operators = scope.Resolve<OperatorService>();
}

void UITabOperatorGeneral::OnStart() {
  using Tab = UITabOperatorGeneral;
  _banUserButton->AddListener(this, &Tab::BanUserActionHandler);
  _unbanUserButton->AddListener(this, &Tab::UnbanUserActionHandler);
  _banInfoUserButton->AddListener(this, &Tab::BanInfoUserActionHandler);
  _checkUserDataButton->AddListener(this, &Tab::CheckUserDataActionHandler);
  _saveUserDataButton->AddListener(this, &Tab::SaveUserDataActionHandler);
  _loadButton->AddListener(this, &Tab::LoadDataUserActionHandler);
  _unloadButton->AddListener(this, &Tab::UnloadDataUserActionHandler);
  // Clearing the cache concerns no single player, so it goes straight to a static call and needs
  // neither an id nor a confirmation.
  _clearCacheButton->AddListener(this, [] { return OperatorService::ClearServerCache(); });
  _resetLoadButton->AddListener(this, &Tab::ResetLoadActionHandler);
  _fetchPlayfabIdFromGenericButton->AddListener(this, &Tab::FetchPlayfabIdFromGenericIdActionHandler);

  const auto showLoaded = [this] { _currentCheckUserId->SetText(operators->LoadedPlayer()); };
  // The event reports only later changes, so showLoaded is also called once by hand; without that
  // the label would miss a player who was loaded before this tab started.
  operators->onLoadedPlayerChanged.Subscribe(this, showLoaded);
  showLoaded();
}

// Returns a reference to the field's own text, which changes as the operator types. Copy it before
// a co_await or before handing it to a popup.
const std::string& UITabOperatorGeneral::UserInputId() const { return _enterUserIdField->Text(); }

const std::string& UITabOperatorGeneral::BanReason() const { return _enterBanReasonField->Text(); }

bool UITabOperatorGeneral::HasUserId() const { return operators->Validate(UserInputId(), "User Id"); }

Task<> UITabOperatorGeneral::FetchPlayfabIdFromGenericIdActionHandler() {
  // Copied because the coroutine suspends below, and the field may be edited in the meantime.
  const std::string genericId = _inputGenericDeviceId->Text();
  if (!operators->Validate(genericId, "DeviceId")) co_return;
  const std::string playerId = co_await WhileAwaited(operators->FindPlayer(genericId));
  // An empty id is how the lookup says that no player belongs to this device id.
  if (playerId.empty()) {
    co_return co_await PopupUtility::ShowToastMessage(
        "Not found! - this user not login in google play service or gamecenter");
  }
  PopupUtility::ShowPopupYesNo(
      "Retrieve Id", "Result: " + playerId,
      [playerId] {
        // The callback owns a copy of the id, since it runs after this coroutine has ended.
        Device::SetClipboard(playerId);
        PopupUtility::ShowToastMessage("Copied: " + playerId).Forget();
      },
      {}, "Copy UID");
}

Task<> UITabOperatorGeneral::BanUserActionHandler() {
  // The checks run left to right and stop at the first failure, so a missing id is dealt with
  // before a missing reason.
  if (!HasUserId() || !operators->Validate(BanReason(), "Ban Reason")) co_return;
  // Both texts are fixed before the permission check suspends. The player named in the popup is
  // therefore the one who gets banned, whatever is typed afterwards.
  const std::string playerId = UserInputId();
  const std::string reason = BanReason();
  if (!co_await operators->CheckPermission()) co_return;
  // The callback holds the service itself and not this tab, so a confirmed ban does not depend on
  // the tab still being there.
  PopupUtility::ShowPopupYesNo("Ban", "Ban user [" + playerId + "]?",
                               [=, service = operators] { service->BanUser(playerId, reason).Forget(); });
}

Task<> UITabOperatorGeneral::UnbanUserActionHandler() {
  if (!HasUserId()) co_return;
  const std::string playerId = UserInputId();
  if (!co_await operators->CheckPermission()) co_return;
  // As with a ban, the callback keeps its own id and service. The reason is a fixed text, so the
  // reason field is not needed here.
  PopupUtility::ShowPopupYesNo("UnBan", "Unban user [" + playerId + "]??",
                               [=, service = operators] { service->UnBanUser(playerId, "Un banned").Forget(); });
}

Task<> UITabOperatorGeneral::BanInfoUserActionHandler() {
  if (!HasUserId()) co_return;
  const std::string playerId = UserInputId();
  if (!co_await operators->CheckPermission()) co_return;
  const ResponsePtr reply = co_await WhileAwaited(_liveOps->BanInfoUser(playerId));
  // A reply that yields no ban record takes the else branch, which tells the operator that there
  // is no ban information.
  if (const auto ban = ResponseExtensions::GetData<BanUserRequest>(reply)) {
    operators->ReportSuccess(fmt::format("User [{}] ban: {}", playerId, BanTexts::Status(*ban)));
    PopupUtility::ShowPopupYesNo("Ban info",
                                 fmt::format("User ID: {}\nStatus Ban: {}\nBan time: {}\nBan Reason: {}", ban->UserId,
                                             BanTexts::Status(*ban), BanTexts::Time(ban->TimeStamp), ban->BanReason),
                                 {});
  } else {
    operators->ReportFailure("Không có thông tin ban");
    PopupUtility::ShowPopupYesNo("Ban info", "Khong co thong tin ban", {});
  }
}

void UITabOperatorGeneral::CheckUserDataActionHandler() {
  if (HasUserId()) operators->CheckUserData(UserInputId()).Forget();
}

void UITabOperatorGeneral::LoadDataUserActionHandler() {
  if (HasUserId()) operators->LoadPreviewData(UserInputId()).Forget();
}

void UITabOperatorGeneral::SaveUserDataActionHandler() {
  PopupUtility::ShowPopupConfirmYesNo(
      "Save User Data", "Are you sure you want to save user data?",
      [self = Ref(this)] {
        // The id is read and validated when the operator confirms, not when the popup opens. The
        // Ref is tested first because the tab may be gone by then.
        if (self && self->HasUserId()) self->operators->SaveUserData(self->UserInputId(), self->UserInputId()).Forget();
      },
      [] {});
}

void UITabOperatorGeneral::UnloadDataUserActionHandler() {
  // Validates the player who is loaded, not the one in the input field, so unloading works even
  // when that field is empty or has been changed.
  if (operators->Validate(operators->LoadedPlayer(), "User Id")) operators->UnloadUserData();
}

void UITabOperatorGeneral::ResetLoadActionHandler() {
  if (!HasUserId()) return;
  PopupUtility::ShowPopupConfirmYesNo(
      "Reset Load User Data", "Are you sure you want to reset load user data?",
      [self = Ref(this), playerId = UserInputId()] {
        // Unlike saving, this uses the id captured when the popup opened, so later edits to the
        // field have no effect.
        if (self) self->ResetLoadButtonClicked(playerId).Forget();
      },
      [] {});
}

// Takes the id by value because the coroutine still needs it after the permission check, when the
// popup's callback may already be gone.
Task<> UITabOperatorGeneral::ResetLoadButtonClicked(std::string playerId) {
  if (co_await operators->CheckPermission()) co_await operators->ResetLoadLimit(playerId);
}
