/*
 * Holds the two popups of one timed event: the first announces it and leads either to the event
 * screen or to the second, which shows the event's pass. Both resolve EventGoldMineX2Controller in
 * Inject and take their countdown from it through SecondsLeft, which Refresh hands to the time
 * widget.
 */
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/gold_mine_records.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/passes/game_pass_views.h"
#include "platform/core/scope.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/seasonal_window.h"

/// The gold rush has begun, or still runs.
class PopupOpenEventGoldMineX2 : public SeasonalPopup {
 public:
  // Opening the popup is what marks it as shown. The record is saved just the first time; later
  // openings find the flag set and write nothing.
  Task<> Initialize(Args args) override {
    auto& record = PlayerData::Manager().EventGoldMineX2RoammingData;
    if (!record->showedPopupMainMenu) {
      record->showedPopupMainMenu = true;
      record.Save();
    }
    return SeasonalPopup::Initialize(args);
  }

  void Inject(Scope& scope) override {
    SeasonalPopup::Inject(scope);
    _controller = scope.Resolve<EventGoldMineX2Controller>();
  }
  void OnCreate() override {
    SeasonalPopup::OnCreate();
    buttonGoNow->AddListener(this, &PopupOpenEventGoldMineX2::OnGoNow);
    buttonOpenEvent->AddListener(this, &PopupOpenEventGoldMineX2::OnOpenEvent);
  }

 private:
  // Relies on the controller from Inject, so it must not be called earlier.
  int64_t SecondsLeft() const override { return _controller->TimeRemainSeason(); }

  void Refresh() override { TimeRemain->SetTimeEndIn(SecondsLeft(), true, TimeRemainFormatType::AutoFullLong); }

  void OnOpenEvent() {
    // The popup can still be open when the event may no longer be shown. It then closes itself,
    // and the click is neither logged nor followed by the pass.
    if (!_controller->CanShowButtonInMainMenu()) return ForceClose().Forget();
    ZQAnalyticsService::button_click(ButtonClickCategory::event_gold_mine_x2, ButtonClick::gold_mine_x2, 0);
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupEventGoldMineX2").Forget();
  }

  void OnGoNow() {
    ZQAnalyticsService::button_click(ButtonClickCategory::event_gold_mine_x2, ButtonClick::go_now, 0);
    // The 1 is the same tab index that GoldMineGameController returns to after a run.
    PopupUtility::GoTo(GotoType::Event, 1).Forget();
  }

  Ref<UITimeRemain> TimeRemain;
  Ref<BaseButton> buttonOpenEvent;
  Ref<BaseButton> buttonGoNow;
  FIELDS(PopupOpenEventGoldMineX2, TimeRemain, buttonOpenEvent, buttonGoNow)

  Ref<EventGoldMineX2Controller> _controller;
};

/// The Mine Pass, which moves on with every trip during the gold rush.
class PopupEventGoldMineX2 : public SeasonalPopup {
 public:
  void Inject(Scope& scope) override {
    SeasonalPopup::Inject(scope);
    rush = scope.Resolve<EventGoldMineX2Controller>();
  }

 private:
  int64_t SecondsLeft() const override { return rush->TimeRemainSeason(); }

  void Refresh() override {
    TimeRemain->SetTimeRemain(SecondsLeft(), "{0}", TimeRemainFormatType::AutoFull);
    // Made only for its title, which fills the placeholder in the description; nobody receives
    // this ticket.
    const auto ticket = MakeItem(ItemType::Ticket, 1, static_cast<int>(TicketType::GoldMine));
    textdesc->SetText(LocalizeUtils::GetLocalizeEvent("event_gold_mine_x2_desc", {Utils::GetTitle(*ticket)}));
    // Shows group 0 of the pass and no other group. The data is set again with each Refresh, so
    // progress made meanwhile appears then.
    GamePassGroup->SetData(rush->GoldMinePass()->GetGroupController(0));
  }

  Ref<Label> textdesc;
  Ref<UITimeRemain> TimeRemain;
  Ref<UIGamePassGroup> GamePassGroup;
  FIELDS(PopupEventGoldMineX2, textdesc, TimeRemain, GamePassGroup)

  Ref<EventGoldMineX2Controller> rush;
};

REGISTER_COMPONENT(PopupOpenEventGoldMineX2)
REGISTER_COMPONENT(PopupEventGoldMineX2)
