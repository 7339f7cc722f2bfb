#include "app/game_data/game_data.h"
#include "domain/player/player_data.h"
#include "domain/records/gold_mine_records.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/base_popup.h"

static constexpr int64_t kDay = 86'400;

/// The gold rush has begun, or still runs.
// TODO(passes): give it the button that opens the Mine Pass.
class PopupOpenEventGoldMineX2 : public BasePopup {
 public:
  Task<> Initialize(Args args) override {
    auto& record = PlayerData::Manager().EventGoldMineX2RoammingData;
    if (!record->showedPopupMainMenu) {
      record->showedPopupMainMenu = true;
      record.Save();
    }
    Refresh();
    return BasePopup::Initialize(args);
  }

  void Inject(Scope& scope) override {
    BasePopup::Inject(scope);
    _controller = *scope.Resolve<GameData>()->EventGoldMineX2;
  }
  void OnCreate() override {
    BasePopup::OnCreate();
    buttonGoNow->AddListener(this, &PopupOpenEventGoldMineX2::OnGoNow);
  }

 private:
  void Refresh() {
    const int64_t seconds = _controller->TimeRemainSeason();
    if (seconds < 1) return ForceClose().Forget();
    if (seconds <= kDay) CloseAtTheEnd(static_cast<float>(seconds)).Forget();
    TimeRemain->SetTimeEndIn(seconds, true, TimeRemainFormatType::AutoFullLong);
  }

  Task<> CloseAtTheEnd(float seconds) {
    co_await Delay(seconds, DestroyToken());
    if (Owner().IsActive()) ScreenNavigator::CloseAllScreen().Forget();
  }

  void OnGoNow() {
    ZQAnalyticsService::button_click(ButtonClickCategory::event_gold_mine_x2, ButtonClick::go_now, 0);
    PopupUtility::GoTo(GotoType::Event, 1).Forget();
  }

  Ref<UITimeRemain> TimeRemain;
  Ref<BaseButton> buttonGoNow;
  FIELDS(PopupOpenEventGoldMineX2, TimeRemain, buttonGoNow)

  Ref<EventGoldMineX2Controller> _controller;
};

REGISTER_COMPONENT(PopupOpenEventGoldMineX2)
