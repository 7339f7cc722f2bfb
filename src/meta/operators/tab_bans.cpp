/*
 * Runs two operator lists, one of bans and one of hack reports. In both, a fetch replaces _datas,
 * SetupUI turns it into numbered rows with a count, and a click on a row opens a popup with the
 * actions for that player. After an unban or a deleted report, the entry is taken out of _datas
 * and the rows are rebuilt, so no new fetch is needed.
 */
#include "meta/operators/tab_bans.h"

#include <algorithm>

#include "meta/moderation/operator_service.h"
#include "meta/operators/screen_operator.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "server/live_ops/live_ops_service.h"

REGISTER_COMPONENT(UITabOperatorBanInfo)
REGISTER_COMPONENT(UITabOperatorBanReport)

namespace {

constexpr float kFetchSeconds = 5;
constexpr int kContains = 1;  // the option that filters by the reason

}  // namespace

// Three outcomes: an unset status gives an empty string, otherwise "True" or "False".
std::string BanTexts::Status(const BanUserRequest& ban) {
  if (!ban.Status) return "";
  return *ban.Status ? "True" : "False";
}

std::string BanTexts::Time(const std::optional<DateTime>& time) { return time ? time->ToString() : ""; }

void UITabOperatorBanInfo::Inject(Scope& scope) {
  _liveOps = scope.Resolve<ILiveOpsService>();
  operators = scope.Resolve<OperatorService>();
}

void UITabOperatorBanInfo::OnStart() {
  // The number of bans to ask for, which can be typed over before fetching.
  _input->SetText("300");
  _fetchButton->AddListener(this, &UITabOperatorBanInfo::Fetch);
  _banReasonType->SetOptions({"All", "Contains"});
  ShowPart(_filterContainField, false);
  _banReasonType->onValueChanged.Subscribe(this, [this](int option) {
    ShowPart(_filterContainField, option == kContains);
    SetupUI();
  });
  _filterContainField->onValueChanged.Subscribe(this, &UITabOperatorBanInfo::SetupUI);
  // Set before the subscription, so the starting value does not trigger a rebuild of its own.
  _toggleBanActive->SetOn(true);
  _toggleBanActive->onValueChanged.Subscribe(this, &UITabOperatorBanInfo::SetupUI);
  SetupUI();
  // Has to follow SetupUI, which writes 0 for the empty list. The count stays blank until the rows
  // are next rebuilt.
  _countReason->SetText("");
}

// Loads the bans with a limit of 5 seconds. An exception is logged and leaves the reply null, and
// without data in the reply the function returns early, so the rows from the last fetch stay on
// screen.
Task<> UITabOperatorBanInfo::Fetch() {
  // Text that is no number counts as 0.
  const int count = TryParse<int>(_input->Text()).value_or(0);
  ResponsePtr reply;
  try {
    reply = co_await WhileLoading(WithTimeout(_liveOps->FetchAllBan(count), kFetchSeconds, TimeKind::Scaled));
  } catch (const std::exception& error) {
    Log::Warning("The bans did not come: {}", error.what());
  }
  const auto bans = ResponseExtensions::GetData<std::vector<BanUserRequest>>(reply);
  if (!bans) co_return;
  _datas = *bans;
  // Entries without a user id are dropped, as unbanning and copying both need one.
  std::erase_if(_datas, [](const BanUserRequest& ban) { return ban.UserId.empty(); });
  // Newest first. The sort is stable, so bans with equal times keep the server's order.
  std::ranges::stable_sort(_datas, std::greater(), &BanUserRequest::TimeStamp);
  SetupUI();
}

bool UITabOperatorBanInfo::FilterBanReason(const BanUserRequest& ban) const {
  return !ban.BanReason.empty() && Strings::Contains(ban.BanReason, _filterContainField->Text());
}

void UITabOperatorBanInfo::SetupUI() {
  std::vector<UIDefaultEnhancedCellView::Entry> rows;
  for (const BanUserRequest& ban : _datas) {
    // Status is optional, and an unset one equals neither true nor false. Such bans are therefore
    // left out whichever way the toggle stands.
    if (!FilterBanReason(ban) || ban.Status != _toggleBanActive->IsOn()) continue;
    // The row holds its own copy of the ban, because _datas can be replaced or trimmed while the
    // row is still on screen.
    rows.push_back({ban.UserId + " - " + BanTexts::Time(ban.TimeStamp), [this, ban] { Callback(ban); }});
  }
  _countReason->SetText(std::to_string(rows.size()));
  UIDefaultEnhancedCellView::ShowAll(*_scroller, std::move(rows));
  _scroller->Init();
}

// Shows the details, and a press on Unban opens a second question before anything is sent. The id
// is also copied to the clipboard as soon as the row is clicked.
void UITabOperatorBanInfo::Callback(const BanUserRequest& ban) {
  // Keeps a Ref and a copy of the id, since the answer may come after the tab is gone.
  const auto askAgain = [self = Ref(this), userId = ban.UserId] {
    PopupUtility::ShowPopupYesNo("Unban", "Unban user [" + userId + "]??", [=] {
      if (self) self->Unban(userId).Forget();
    });
  };
  PopupUtility::ShowPopupYesNo("Ban info",
                               fmt::format("User ID: {}\nBan Status: {}\nBan time: {}\nBan Reason: {}", ban.UserId,
                                           BanTexts::Status(ban), BanTexts::Time(ban.TimeStamp), ban.BanReason),
                               askAgain, {}, "Unban");
  Device::SetClipboard(ban.UserId);
  PopupUtility::ShowToastMessage("Copied: " + ban.UserId).Forget();
}

// The id is taken by value because it is used again after the wait. If the unban does not succeed,
// the list is left alone.
Task<> UITabOperatorBanInfo::Unban(std::string userId) {
  if (!co_await operators->UnBanUser(userId)) co_return;
  // Removes all of this player's entries: with two bans listed for one id, both rows go.
  std::erase_if(_datas, [&](const BanUserRequest& ban) { return ban.UserId == userId; });
  SetupUI();
}

void UITabOperatorBanReport::Inject(Scope& scope) {
  _liveOps = scope.Resolve<ILiveOpsService>();
  operators = scope.Resolve<OperatorService>();
}

void UITabOperatorBanReport::OnStart() {
  _fetchBtn->AddListener(this, &UITabOperatorBanReport::FetchActionHandler);
  SetupUI();
  // Comes after SetupUI for the same reason as in the ban list: it blanks the 0 written there.
  _countTxt->SetText("");
}

Task<> UITabOperatorBanReport::FetchActionHandler() {
  const ResponsePtr reply = co_await WhileLoading(_liveOps->GetHackReports());
  const auto reports = ResponseExtensions::GetData<std::vector<HackReportRequest>>(reply);
  // The earlier reports stay listed when the reply holds no data.
  if (!reports) co_return Log::Warning("The reports did not come");
  _datas = *reports;
  SetupUI();
}

void UITabOperatorBanReport::SetupUI() {
  std::vector<UIDefaultEnhancedCellView::Entry> rows;
  for (const HackReportRequest& report : _datas) {
    rows.push_back(
        {report.UserHackId + " - " + BanTexts::Time(report.TimeStamp), [this, report] { Callback(report); }});
  }
  _countTxt->SetText(std::to_string(rows.size()));
  UIDefaultEnhancedCellView::ShowAll(*_scroller, std::move(rows));
}

void UITabOperatorBanReport::Callback(const HackReportRequest& report) {
  // A reference into the report, but the lambdas below capture by copy and so own their string.
  const std::string& userId = report.UserHackId;
  Device::SetClipboard(userId);
  // The two buttons are both actions here, and closing the popup is the way to do neither. Preview
  // holds just the service and works without the tab, while deletion tests that the tab still
  // exists because it changes its list.
  PopupUtility::ShowPopupConfirmYesNo(
      "Hack Report Info", fmt::format("User ID: {}\nTime: {}\n", userId, BanTexts::Time(report.TimeStamp)),
      [=, service = operators] { service->LoadPreviewData(userId).Forget(); },
      [=, self = Ref(this)] {
        if (self) self->DeleteBanReport(userId).Forget();
      },
      "Preview Data", "Delete Report", /*canShowCloseBt=*/true);
}

// Counts as done when a reply arrives and says so; a null reply or an exception leaves hasWorked
// false. Either way the operator sees a message, and a failure keeps the rows as they are.
Task<> UITabOperatorBanReport::DeleteBanReport(std::string userId) {
  bool hasWorked = false;
  try {
    const ResponsePtr reply = co_await WhileLoading(_liveOps->DeleteHackReport(userId));
    hasWorked = reply && reply->IsSuccess;
  } catch (const std::exception& error) {
    Log::Warning("The report was not deleted: {}", error.what());
  }
  PopupUtility::ShowToastMessage(hasWorked ? "Delete success" : "Delete failed! -call dev").Forget();
  if (!hasWorked) co_return;
  // The deletion is by player, so if three reports name the same id, all three leave the list.
  std::erase_if(_datas, [&](const HackReportRequest& report) { return report.UserHackId == userId; });
  SetupUI();
}
