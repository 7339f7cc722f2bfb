/*
 * Holds the battle's pause windows, which stop time on opening and resume it on exit.
 * `_isGotoMainMenu` carries the player's decision to DidPopExit, which opens the countdown only
 * while it is false. PopupPause switches between resources and settings and quits through the
 * battle manager, while PopupBasePause announces the exit on the bus; both then load the menu.
 */
#include "ui/battle/pause/pause_popups.h"

#include "config/core/localize_utils.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/battle_manager.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/pause/pause_views.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/time_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupPause)
REGISTER_COMPONENT(PopupBasePause)

using LocalizeUtils::GetLocalizeCommon;

namespace {

constexpr int kResultAbandoned = 2;

}  // namespace

Task<> PausingPopup::Initialize(Args args) {
  // Cleared at each opening, so that an earlier decision to leave cannot suppress this pause's
  // countdown.
  _isGotoMainMenu = false;
  Utils::PauseTime();
  return BasePopup::Initialize(args);
}

void PausingPopup::DidPopExit(Args args) {
  Utils::ResumeTime();
  if (!_isGotoMainMenu) ScreenNavigator::ContainerManager()->LoadModalAsync("PopupCoolDown").Forget();
  BasePopup::DidPopExit(args);
}

void PopupPause::OnStart() {
  buttonMainMenu->AddListener(this, &PopupPause::MainMenuClick);
  settingButton->AddListener(this, &PopupPause::SettingClick);
}

Task<> PopupPause::Initialize(Args args) {
  const auto data = args.GetOr<std::optional<PopupPauseModalData>>(0, std::nullopt);
  // Without an argument the pause opens on the resources; an argument with `isShowResource` false
  // opens it on the settings.
  SetUI(!data || data->isShowResource);
  if (CurrentBattle::Manager()) {
    const bool canAbandon = CurrentBattle::Data()->gameMode != GameMode::Tutorial;
    buttonMainMenu->SetActiveButton(canAbandon, canAbandon);
  }
  return PausingPopup::Initialize(args);
}

void PopupPause::SetUI(bool showResource) {
  ShowPart(resourceView, showResource);
  ShowPart(settingView, !showResource);
  ShowPart(settingButton, showResource);
  title->SetKey(showResource ? titleOfRun : titleOfSettings);
  if (!showResource) {
    // Only the face being shown is set up. Coming back from the settings runs this again with
    // true, so the resources are listed afresh.
    settingView->Setup(this);
  } else if (const Ref<BattleManager> battleManager = CurrentBattle::Manager()) {
    resourceView->Setup(*battleManager);
  }
}

void PopupPause::MainMenuClick() {
  PopupUtility::ShowPopupYesNo(GetLocalizeCommon("abandon"), GetLocalizeCommon("abandon_desc"), [self = Ref(this)] {
    if (!self) return;
    // Must be set before closing, since DidPopExit reads it. The check above covers a popup that
    // is gone by the time the player answers.
    self->_isGotoMainMenu = true;
    // HandleClosePopup is static, so it can go on without the popup that is closing.
    self->Close([] { HandleClosePopup().Forget(); });
  });
}

Task<> PopupPause::HandleClosePopup() {
  if (const Ref<BattleManager> battleManager = CurrentBattle::Manager()) {
    // The end of the room is reported only after the controller has finished quitting. Without a
    // manager both steps are skipped and the menu still loads.
    co_await battleManager->CurrentGameController->OnQuit();
    battleManager->AnalyticsEndRoom(kResultAbandoned);
  }
  PopupUtility::LoadMenuScene().Forget();
}

void PopupBasePause::OnStart() { buttonMainMenu->AddListener(this, &PopupBasePause::HandleBackToMenu); }

void PopupBasePause::HandleBackToMenu() {
  const Ref<PopupBasePause> self = this;
  PopupUtility::ShowPopupConfirmYesNo(
      GetLocalizeCommon("abandon"), GetLocalizeCommon("abandon_desc"), [self] { self->HandleActionYes().Forget(); },
      [self] { self->HandleActionNo(); });
}

Task<> PopupBasePause::HandleActionYes() {
  Utils::ResumeTime();
  // Set before ForceClose, so that the exit does not start a countdown on the way to the menu.
  _isGotoMainMenu = true;
  Bus::Publish(OnExitBattle{});
  ForceClose().Forget();
  return PopupUtility::LoadMenuScene();
}

void PopupBasePause::HandleActionNo() {
  // Leaves the countdown free to run when the window exits.
  _isGotoMainMenu = false;
  ForceClose().Forget();
}
