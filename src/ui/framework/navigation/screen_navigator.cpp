/*
 * Turns presses of the back key and two battle messages into changes on the window stacks that the
 * base class keeps. A press runs through OnBackKey into HandleBackKeyOperationAsync, which goes
 * from the topmost layer down and stops at the first case that applies. The static functions work
 * on whatever Instance() returns and do not test it, so a navigator must exist before they are
 * called.
 */
#include "ui/framework/navigation/screen_navigator.h"

#include "config/setup/game_setup.h"
#include "config/sound/sound_list.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/device/device.h"
#include "platform/scene/scenes.h"
#include "platform/services/service_card.h"
#include "platform/ui/back_key.h"
#include "ui/framework/features/ui_button_feature.h"
#include "ui/framework/navigation/screen_roles.h"
#include "ui/framework/navigation/system_popup_manager.h"

namespace {

constexpr int kFrameRate = 60;
constexpr float kPauseGuard = 0.5f;  // seconds after a pause, or a loading screen, in which the back key cannot pause
constexpr float kBackKeyTail = 0.2f;

/// What the window's own button would have played.
void PlayClosingSound(const StackedWindow& top) {
  if (!top.dontHandleBackKey) Audio::PlaySound(ZQAudioLibrarySounds::UI_CloseButton);
}

}  // namespace

Ref<UIButtonFeature> IMainMenuScreen::FindButtonFeature(EFeature) const { return {}; }

void IBattleScreen::ShowPause() { ScreenNavigator::ShowPopupPause().Forget(); }

void ScreenNavigator::InitBeforeSceneLoad() { Device::SetTargetFrameRate(kFrameRate); }

void ScreenNavigator::OnCreate() {
  WindowLayers::OnCreate();
  // A navigator that is not the current one must bind nothing, here or in OnStart, or one press
  // would be answered twice.
  if (Current() != this) return;
  _escapeAction.Bind("<Keyboard>/escape");
  _escapeAction.pressed.Subscribe(this, &ScreenNavigator::OnBackKey);
  _escapeAction.Enable();
}

void ScreenNavigator::OnStart() {
  if (Current() != this) return;
  if (boots && !GameSetup::Instance()->IsForceMapTest) LoadActivityAsync({"TapToPlay", false, false}).Forget();
  Bus::Subscribe<ShowPopupAngleRoom>(this, &ScreenNavigator::HandlerShowPopupAngleRoom);
  Bus::Subscribe<ShowPopupLuckyBoon>(this, &ScreenNavigator::HandlerShowPopupLuckyBoon);
}

bool ScreenNavigator::IsOnlyMainMenuOpen() {
  const Ref<ScreenNavigator> self = Instance();
  return self->GetScreen<IMainMenuScreen>() && !self->Screens()->IsInTransition() && !self->IsOpeningAModal() &&
         !self->IsShowingActivity;
}

Task<> ScreenNavigator::CloseAllScreen(bool isIgnoreBackKey) {
  const Ref<ScreenNavigator> self = Instance();
  const auto top = [&]() -> Ref<Window> {
    if (self->IsOpeningAModal()) return self->GetModal();
    return self->GetScreen();
  };
  // Each round closes one window and compares the top before and after. A popup that refuses the
  // back key stays on top when isIgnoreBackKey is false, and without the break the loop would spin
  // on it.
  while (!IsOnlyMainMenuOpen()) {
    const Ref<Window> closing = top();
    co_await self->ClosePopup(isIgnoreBackKey);
    if (top() == closing) break;
  }
}

void ScreenNavigator::HideToasts() {
  Instance()->HideToastClearRoom();
  Instance()->HideToastGetBoon();
}

Task<> ScreenNavigator::ShowOverBattle(std::string popup) {
  HideToasts();
  return Instance()->LoadModalAsync(popup);
}

Task<> ScreenNavigator::ShowPopupBoon(std::string path, Args data) {
  const Ref<ScreenNavigator> self = Instance();
  HideToasts();
  // A screen that is on its way in has closed the popups, but is not on top yet.
  while (self->IsLoading || self->IsOpeningAModal()) co_await NextFrame(self->DestroyToken());
  if (self->IsScreenOpenning("UIBattle")) co_await self->LoadModalAsync(path, data);
}

void ScreenNavigator::ShowSystemPopup(std::string activityName, int priority, Args data) {
  systemPopupManager->ShowSystemPopup(std::move(activityName), priority, std::move(data)).Forget();
}

Task<> ScreenNavigator::OnBackKey() {
  if (ServiceCard::IsShowing()) co_return;
  IsBackKeyOperated = true;
  // Swallowing the exception lets the flag below be cleared even when a handler or a window change
  // throws.
  try {
    co_await HandleBackKeyOperationAsync();
  } catch (...) {
    Log::Exception("the back key");
  }
  IsBackKeyOperated = false;
}

Task<> ScreenNavigator::HandleBackKeyOperationAsync() {
  HideToolTip();
  // A press during a window change is dropped, not queued, since it would otherwise close whatever
  // that change brings up.
  if (IsLoading) co_return;
  for (const Ref<IBackKeyHandler>& handler : Scenes::FindComponents<IBackKeyHandler>()) {
    if (handler->HandleBackKey()) co_return;
  }
  if (IsOpeningAModal()) {
    // The sound and the pop both test dontHandleBackKey, so a popup that refuses the key stays
    // open and silent.
    PlayClosingSound(*GetModal());
    co_await RunPopTopmostModalAsync(false, false);
  } else if (IsShowingActivity || Activities()->Count() > 0) {
    // The flag alone will not do: the boot clears it by hiding its own picture under the loading screen.
    co_return;
  } else if (Screens()->IsInTransition()) {
    // A screen that is on its way out still counts as open, and a second pop would take the menu under it.
    co_return;
  } else if (const Ref<ScreenWindow> top = GetScreen(); top && top->dontHandleBackKey) {
    co_return;
  } else if (const Ref<IBattleScreen> battle = GetScreen<IBattleScreen>()) {
    PauseIfDue(*battle);
  } else if (IsOpeningMoreThanAScreen() && !GetScreen<IMainMenuScreen>()) {
    PlayClosingSound(*GetScreen());
    co_await PopScreenAsync(false);
  } else {
    Debug::Log("Show popup quit game");
  }
  // Reached only by the branches that did not return early. OnBackKey awaits this, so
  // IsBackKeyOperated stays set for another 0.2 seconds.
  co_await Delay(kBackKeyTail, DestroyToken());
}

void ScreenNavigator::PauseIfDue(IBattleScreen& battle) const {
  const double now = Clock::UnscaledTime();
  // The later of the last pause request and the last hidden activity counts. After a pause at
  // 10.0, a press at 10.3 is ignored because 10.0 >= 9.8, while one at 10.6 passes because 10.0 <
  // 10.1.
  if (battle.IsEndGame() || std::max(battle.TimeShowPopupPause, TimeHideActivity) >= now - kPauseGuard) return;
  // Stamped before the popup is requested, because ShowPause does not wait for it and a second
  // press could otherwise ask again.
  battle.TimeShowPopupPause = now;
  battle.ShowPause();
}

REGISTER_COMPONENT(ScreenNavigator)
