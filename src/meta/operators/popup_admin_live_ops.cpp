/*
 * Wires the widgets of a one-page operator console to the services behind them. Player buttons go
 * through OperatorService and gift code buttons through GiftCodeAPI, with replies written to a
 * text log that scrolls to its end. Initialize fills in the form's defaults, while OnStart
 * connects the log before it reports anything and then attaches the handlers. Handlers that need a
 * player id or a code check the field first and report a blank one. Rewards gather in _rewards,
 * which both the preview row and the creation of a gift code read.
 */
#include "meta/operators/popup_admin_live_ops.h"

#include "config/core/config_utils.h"
#include "config/tables/tutorial_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/tutorial_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/rewards.h"
#include "meta/moderation/operator_service.h"
#include "meta/operators/admin_boards.h"
#include "meta/operators/gift_code_forms.h"
#include "meta/operators/screen_operator.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/services/game_backend_client.h"
#include "platform/text/number_text.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "server/gift_codes/gift_code_api.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(PopupAdminLiveOps)

namespace {

constexpr float kSecondsBetweenClicks = 2;
constexpr float kPreviewSize = 64;

// An unset time becomes an empty string, so callers can format it without a test of their own.
std::string TimeText(const std::optional<DateTime>& time) { return time ? time->ToString() : ""; }

}  // namespace

void PopupAdminLiveOps::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  _liveOps = scope.Resolve<ILiveOpsService>();
  operators = scope.Resolve<OperatorService>();
}

// Quantity gets no default here, so unless the field already holds text, OnAddRewardButtonClicked
// refuses until one is typed. The item id and branch start at 0.
Task<> PopupAdminLiveOps::Initialize(Args args) {
  rewardTypeDropdown->SetOptions(GiftCodeForms::ItemTypeNames());
  expirationDateInputField->SetText(GiftCodeForms::DefaultExpiration());
  usageLimitInputField->SetText("9999");
  rewardBranchTypeInputField->SetText("0");
  rewardValueInputField->SetText("0");
  return BaseMenu::Initialize(std::move(args));
}

void PopupAdminLiveOps::OnStart() {
  BaseMenu::OnStart();
  // The lambda picks the overload of Log that takes a colour. Passing this names the popup as the
  // owner of the callback.
  _liveOps->SetLog([this](const std::string& message, Color color) { Log(message, color); }, this);
  // The boss raid and arena views report through OperatorService rather than straight into
  // logText.
  const AdminLogOps sink = [this](const std::string& message, Color color) { operators->Report(message, color); };
  BossRaidView->SetDelegateLog(sink);
  ArenaView->SetDelegateLog(sink);
  // Cleared before the first report, since the other order would erase whatever that report writes
  // here.
  logText->SetText("");
  operators->ReportSuccess("Admin user ID: " + OperatorService::OwnId());

  clearLogButton->AddListener(this, [this] { logText->SetText(""); });
  copyLogButton->AddListener(this, [this] {
    Device::SetClipboard(logText->Text());
    operators->ReportSuccess("Log copied to clipboard");
  });
  // These buttons start requests or change player data, so they get a pause of 2 seconds between
  // clicks. Those that edit the reward list or copy and clear text are left out and keep the delay
  // BaseButton gives them.
  for (const Ref<BaseButton>& button :
       {banUserButton, unbanUserButton, checkBanReasonButton, checkUserDataButton, saveUserDataButton,
        logoutCurrentUserButton, resetLoadButton, clearCacheButton, getGiftCodeButton, addRewardButton,
        createGiftCodeButton, redeemGiftCodeButton, activateGiftCodeButton, deactivateGiftCodeButton,
        deleteGiftCodeButton, getRedemptionHistoryButton}) {
    button->timeDelayClick = kSecondsBetweenClicks;
  }
  WirePlayerButtons();
  WireGiftCodeButtons();
}

void PopupAdminLiveOps::WirePlayerButtons() {
  using Window = PopupAdminLiveOps;
  banUserButton->AddListener(this, &Window::BanUser);
  unbanUserButton->AddListener(this, [this] {
    if (HasUserId()) operators->UnBanUser(userIdInputField->Text()).Forget();
  });
  checkBanReasonButton->AddListener(this, &Window::CheckBanReasonButtonClicked);
  checkUserDataButton->AddListener(this, [this] {
    const std::string& playerId = userIdInputField->Text();
    if (HasUserId()) operators->CheckUserData(playerId, /*isOldConsole=*/true).Forget();
  });
  saveUserDataButton->AddListener(this, &Window::ConfirmSaveUserData);
  logoutCurrentUserButton->AddListener(this, &Window::LogoutCurrentUser);
  resetLoadButton->AddListener(this, &Window::ConfirmResetLoadButtonClicked);
  clearCacheButton->AddListener(this, &Window::OnClearCacheButtonClicked);

  // Run once by hand after subscribing, because the event covers later changes but not a player
  // who is loaded already.
  const auto showLoaded = [this] { currentUserIdText->SetText(operators->LoadedPlayer()); };
  operators->onLoadedPlayerChanged.Subscribe(this, showLoaded);
  showLoaded();
}

void PopupAdminLiveOps::WireGiftCodeButtons() {
  using Window = PopupAdminLiveOps;
  getGiftCodeButton->AddListener(this, &Window::OnGetGiftCodeButtonClicked);
  activateGiftCodeButton->AddListener(this, [this] {
    // The lambda captures nothing, which lets it convert to the plain function pointer that
    // AskAboutCode takes. The operator's id is therefore fetched inside it.
    AskAboutCode([](std::string code) {
      return GiftCodeAPI::ActivateGiftCode(code, OperatorService::OwnId());
    }).Forget();
  });
  deactivateGiftCodeButton->AddListener(this, [this] {
    AskAboutCode([](std::string code) {
      return GiftCodeAPI::DeactivateGiftCode(code, OperatorService::OwnId());
    }).Forget();
  });
  deleteGiftCodeButton->AddListener(this, &Window::OnDeleteGiftCodeButtonClicked);
  redeemGiftCodeButton->AddListener(this, &Window::OnRedeemGiftCodeButtonClicked);
  getRedemptionHistoryButton->AddListener(this, [this] { AskAboutCode(&GiftCodeAPI::GetRedemptionHistory).Forget(); });

  // Sets the starting state from the toggle, as the subscription below reacts to later changes
  // alone.
  ShowPart(numberOfGiftCode, isCreateMultipleGiftCode->IsOn());
  isCreateMultipleGiftCode->onValueChanged.Subscribe(this, [this](bool isOn) { ShowPart(numberOfGiftCode, isOn); });
  copyGiftCodeButton->AddListener(this, [this] {
    Device::SetClipboard(giftCodeNameInputField->Text());
    PopupUtility::ShowToastMessage("Gift code copied to clipboard").Forget();
  });
  addRewardButton->AddListener(this, &Window::OnAddRewardButtonClicked);
  removeLastRewardButton->AddListener(this, [this] {
    // Calling pop_back on an empty vector is undefined behaviour, so a click with no rewards just
    // redraws the empty row.
    if (!_rewards.empty()) _rewards.pop_back();
    ShowRewards();
  });
  clearRewardButton->AddListener(this, [this] {
    _rewards.clear();
    ShowRewards();
  });
  createGiftCodeButton->AddListener(this, &Window::OnCreateGiftCodeButtonClicked);
  ShowRewards();
}

void PopupAdminLiveOps::Log(const std::string& message, Color color) {
  Append(fmt::format("<color=#{}>{}</color>\n", color.ToHexRgb(), message));
}

void PopupAdminLiveOps::Log(const std::string& message) { Append("\n" + message + "\n"); }

// Rewrites the label with its old text plus the new, then scrolls without waiting. Both forms of
// Log end here.
void PopupAdminLiveOps::Append(const std::string& text) {
  logText->SetText(logText->Text() + text);
  ScreenOperator::ScrollToEnd(logScrollRect).Forget();
}

// Tests for an empty field and nothing more: an id that belongs to no player still passes and is
// left to the call that follows.
bool PopupAdminLiveOps::HasUserId() {
  if (userIdInputField->Text().empty()) operators->ReportFailure("Please enter a user ID");
  return !userIdInputField->Text().empty();
}

void PopupAdminLiveOps::BanUser() {
  if (!HasUserId()) return;
  if (banReasonInputField->Text().empty()) return operators->ReportFailure("Please enter a ban reason");
  operators->BanUser(userIdInputField->Text(), banReasonInputField->Text()).Forget();
}

// Turns the callback-style backend call into something that can be awaited. Both callbacks set the
// result, so the wait ends on success and on failure alike. No value means that the request failed
// and was reported; an empty list means that it worked and found no bans.
Task<> PopupAdminLiveOps::CheckBanReasonButtonClicked() {
  if (!HasUserId()) co_return;
  // Copied, because the field can be edited while the request is under way and the messages must
  // name the player who was asked about.
  const std::string userId = userIdInputField->Text();
  const TaskSource<std::optional<std::vector<BanInfo>>> answer;
  GameBackendClient::Instance().GetUserBans(
      userId, [=](const GetUserBansResult& result) { answer.SetResult(result.BanData); },
      [=, service = operators](const BackendError& error) {
        service->ReportFailure("Failed to get ban reason for user " + userId +
                               ", error: " + error.GenerateErrorReport());
        answer.SetResult(std::nullopt);
      });
  std::optional<std::vector<BanInfo>> bans = co_await answer.GetTask();
  if (!bans) co_return;
  // Lifted bans come back too. With three bans of which one is active, one is left and the player
  // counts as banned; with none active the list is empty and the player does not.
  std::erase_if(*bans, [](const BanInfo& ban) { return !ban.Active; });
  if (bans->empty()) co_return operators->ReportSuccess("User " + userId + " is not banned");
  operators->ReportFailure("User " + userId + " is banned");
  for (const BanInfo& ban : *bans) {
    // A ban has no end but its revocation.
    if (!ban.Reason.empty()) {
      // A ban with an empty reason gets no line of its own, though the line above the loop still
      // tells that the player is banned.
      operators->ReportFailure(
          fmt::format("Ban reason: {}, Ban time: {}, Expired: ", ban.Reason, TimeText(ban.Created)));
    }
  }
}

// Saves the loaded player's data under the typed id. With A typed and B loaded, movesSave is true
// and the question warns that A's data will be replaced by B's; with A typed and A loaded, the
// plain question is shown. Both ids are copied into the callback, so a confirmed save acts on the
// players the question named, even if another player is loaded meanwhile.
void PopupAdminLiveOps::ConfirmSaveUserData() {
  const std::string& playerId = userIdInputField->Text();
  const std::string& owner = operators->LoadedPlayer();
  const bool movesSave = !playerId.empty() && !owner.empty() && playerId != owner;
  PopupUtility::ShowPopupConfirmYesNo(
      "Save User Data",
      movesSave ? fmt::format("Do you want to replace the data of {} with that of {}?", playerId, owner)
                : "Are you sure you want to save user data?",
      [=, self = Ref(this)] {
        if (self && self->HasUserId()) self->operators->SaveUserData(playerId, owner).Forget();
      },
      [] {});
}

// Needs a loaded player, whatever the id field says, since it is the loaded data that is dropped.
void PopupAdminLiveOps::LogoutCurrentUser() {
  if (operators->LoadedPlayer().empty()) return operators->ReportFailure("No user selected");
  operators->UnloadUserData();
}

// The id is read from the field on confirmation, and a blank one is reported then. The Ref is
// tested first because the popup may be gone by that time.
void PopupAdminLiveOps::ConfirmResetLoadButtonClicked() {
  PopupUtility::ShowPopupConfirmYesNo(
      "Reset Load User Data", "Are you sure you want to reset load user data?",
      [self = Ref(this)] {
        if (self && self->HasUserId()) self->operators->ResetLoadLimit(self->userIdInputField->Text()).Forget();
      },
      [] {});
}

// Replaces the local save with a fresh one. The loaded data is dropped and the file deleted before
// Initialize sets the player up again, and the tutorial and equipment steps come after it because
// they work on the new records.
void PopupAdminLiveOps::OnClearCacheButtonClicked() {
  PlayerData& player = PlayerData::Manager();
  player.UnloadAll();
  PlayerData::DeleteFile();
  player.Initialize(true);
  player.TutorialData->tutorialDataIds.reset();
  player.TutorialData->Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  Utils::AddRewards(MakeItem(ItemType::Coin, 0), "admin");
  Utils::CheckAndAddEquipment();
  // The scene load is not awaited, so the two events below go out without waiting for it to
  // finish.
  PopupUtility::LoadMenuScene().Forget();
  Bus::Publish(OnRefreshMainMenu{});
  Bus::Publish(ReloadData{});
}

bool PopupAdminLiveOps::HasCode() {
  if (inputField->Text().empty()) operators->ReportFailure("Please enter a gift code");
  return !inputField->Text().empty();
}

// Shared path of the gift code calls: check the field, await the call, log the reply as formatted
// JSON, and hand the raw reply back for callers that parse it. As call is a function pointer, it
// takes static functions and lambdas without captures.
Task<std::string> PopupAdminLiveOps::AskAboutCode(Task<std::string> (*call)(std::string code)) {
  if (!HasCode()) co_return "";
  const std::string reply = co_await call(inputField->Text());
  Log(GiftCodeForms::BeautifyJson(reply));
  co_return reply;
}

Task<> PopupAdminLiveOps::OnGetGiftCodeButtonClicked() {
  // A blank field is passed over quietly here, because AskAboutCode reports it right after.
  if (!inputField->Text().empty()) {
    operators->ReportSuccess("Getting gift code " + inputField->Text() + ". Please wait...");
  }
  co_await AskAboutCode([](std::string code) { return GiftCodeAPI::GetGiftCode(code, OperatorService::OwnId()); });
}

Task<> PopupAdminLiveOps::OnDeleteGiftCodeButtonClicked() {
  // Does not go through AskAboutCode, so the reply is logged as it came, without the JSON
  // formatting.
  if (HasCode()) Log(co_await GiftCodeAPI::DeleteGiftCode(inputField->Text(), OperatorService::OwnId()));
}

// Redeems the code for the player whose save is open and puts the rewards into that save. The open
// player is noted before the call and compared after it: if A redeems and B's save is open when
// the reply arrives, the rewards are not added and a failure naming A is reported.
Task<> PopupAdminLiveOps::OnRedeemGiftCodeButtonClicked() {
  const auto openSave = [] { return PlayerData::Manager().AccountRoamingData->userId; };
  const std::string redeemer = openSave();
  const std::string reply = co_await AskAboutCode([](std::string code) {
    return GiftCodeAPI::RedeemGiftCode(code, PlayerData::Manager().AccountRoamingData->userId, /*isTester=*/true);
  });
  // Empty when no code was typed or the server sent nothing. Parsing must not be tried on it.
  if (reply.empty()) co_return;
  if (openSave() != redeemer)
    co_return operators->ReportFailure("The gift is for " + redeemer + ", whose save has closed");
  const auto redeemed = FromJson<RedeemGiftCodeResponse>(Json::Parse(reply));
  if (!redeemed.Rewards.empty()) Utils::AddRewards(redeemed.Gift(), ZQAnalyticsService::GiftCode);
}

// Checks the fields in turn and reports the first that fails, leaving _rewards as it was. Quantity
// and item id must be whole numbers; a blank branch counts as 0, but text that is no number is
// refused.
void PopupAdminLiveOps::OnAddRewardButtonClicked() {
  const std::string& quantityText = rewardQuantityInputField->Text();
  const std::string& idText = rewardValueInputField->Text();
  const std::string& branchText = rewardBranchTypeInputField->Text();
  if (quantityText.empty() || idText.empty()) return operators->ReportFailure("Please fill in all fields");
  const std::optional<int> quantity = TryParse<int>(quantityText);
  if (!quantity) return operators->ReportFailure("Invalid quantity");
  const std::optional<int> branch = branchText.empty() ? 0 : TryParse<int>(branchText);
  if (!branch) return operators->ReportFailure("Invalid branch type");
  const std::optional<int> id = TryParse<int>(idText);
  if (!id) return operators->ReportFailure("Invalid item ID");

  // The dropdown's value is turned straight into the enum, so the names set in Initialize must
  // stand in the order of the enum's numbers.
  const ItemType type{rewardTypeDropdown->Value()};
  // Type and id make a duplicate, while branch and quantity do not count. Equipment 5 with branch
  // 1 blocks Equipment 5 with branch 2; to change a quantity, the entry must be removed first.
  for (const ItemReward& reward : _rewards) {
    if (reward.ItemType == type && reward.Id == *id) {
      return operators->ReportFailure(fmt::format("Item {} ({}) already added", EnumName(type), *id));
    }
  }
  // Filled by position as id, quantity, type, branch. Swapping the first two would still compile,
  // as both are int.
  _rewards.push_back({*id, *quantity, type, *branch});
  ShowRewards();
  operators->ReportSuccess(fmt::format("Reward added: {} ({}) x{}", EnumName(type), *id, *quantity));
}

// Draws the preview from _rewards, so it has to be called after each change to that list. Only
// equipment can open an info view from here.
void PopupAdminLiveOps::ShowRewards() {
  ShowRows<UIBaseItem>(itemContainer, "UIBaseItem", _rewards, [](UIBaseItem& slot, const ItemReward& reward) {
    slot.SetSize(kPreviewSize);
    slot.SetData(reward.GetBaseItem(), {}, {}, 0, 0, {}, /*canShowInfo=*/reward.ItemType == ItemType::Equipment)
        .Forget();
  });
}

Task<> PopupAdminLiveOps::OnCreateGiftCodeButtonClicked() {
  // The inputs are passed by position, so their order must match what Create expects. No value in
  // the reply means there is nothing to log.
  const std::optional<std::string> reply =
      co_await GiftCodeForms::Create({giftCodeNameInputField, autoGenerateGiftCode, isCreateMultipleGiftCode,
                                      numberOfGiftCode, expirationDateInputField, usageLimitInputField},
                                     _rewards, operators);
  if (reply) Log(*reply);
}
