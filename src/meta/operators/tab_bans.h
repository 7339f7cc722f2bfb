#pragma once

#include "server/users/user_requests.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/ui_base_tab_content.h"

class Dropdown;
class ILiveOpsService;
class OperatorService;
class TextInput;
class Toggle;

/// How operators' windows write what a record may lack.
namespace BanTexts {
std::string Status(const BanUserRequest& ban);
std::string Time(const std::optional<DateTime>& time);
}  // namespace BanTexts

/// The console's list of the players who are or were banned.
class UITabOperatorBanInfo : public UIBaseTabContent {
 public:
  void SetupUI();

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> Fetch();
  bool FilterBanReason(const BanUserRequest& ban) const;
  void Callback(const BanUserRequest& ban);
  Task<> Unban(std::string userId);

  Ref<TextInput> _input;
  Ref<BaseButton> _fetchButton;
  Ref<Dropdown> _banReasonType;
  Ref<TextInput> _filterContainField;
  Ref<Toggle> _toggleBanActive;
  Ref<Label> _countReason;
  Ref<PageList> _scroller;
  FIELDS(UITabOperatorBanInfo, _input, _fetchButton, _banReasonType, _filterContainField, _toggleBanActive,
         _countReason, _scroller)

  Ref<ILiveOpsService> _liveOps;
  Ref<OperatorService> operators;
  std::vector<BanUserRequest> _datas;  // the newest first
};

/// The console's list of the players whom others report for cheating.
class UITabOperatorBanReport : public UIBaseTabContent {
 public:
  void SetupUI();

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> FetchActionHandler();
  void Callback(const HackReportRequest& report);
  Task<> DeleteBanReport(std::string userId);

  Ref<BaseButton> _fetchBtn;
  Ref<Label> _countTxt;
  Ref<PageList> _scroller;
  FIELDS(UITabOperatorBanReport, _fetchBtn, _countTxt, _scroller)

  Ref<ILiveOpsService> _liveOps;
  Ref<OperatorService> operators;
  std::vector<HackReportRequest> _datas;
};
