/*
 * Fills the arena's popups from their arguments and then hands over to their base classes. The
 * boon popup also closes itself: a timer and an outside call both end in Close, which acts once
 * for each showing and signals through WaitForClosed.
 */
#include "arena/battle/arena_battle_popups.h"

#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/battle_messages.h"
#include "domain/records/user_models.h"
#include "domain/run/stored_run.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/battle/boons/held_boons.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(ArenaPopupViewBoon)
REGISTER_COMPONENT(PopupArenaCoolDown)
REGISTER_COMPONENT(ArenaResultPopup)

namespace {
constexpr float kBoonsShownSeconds = 3;
}

Task<> ArenaPopupViewBoon::Initialize(Args args) {
  if (args.Empty()) throw std::invalid_argument("[ArenaPopupViewBoon] args is empty");
  boonList->SetData(args.Get<std::vector<BoonViewItemData>>(0));
  dontHandleBackKey = true;
  // Cleared before the timer starts: left true from an earlier showing, it would make Close return
  // at once.
  WaitForClosed.Set(false);
  // Renew gives this showing its own token, joined with the popup's destruction, so either one
  // ends the wait.
  AutoClose(_tokenHandler.Renew() | DestroyToken()).Forget();
  return BasePopup::Initialize(args);
}

Task<> ArenaPopupViewBoon::AutoClose(CancelToken token) {
  co_await Delay(kBoonsShownSeconds, token);
  Close();
}

void ArenaPopupViewBoon::Close() {
  if (WaitForClosed.Value()) return;
  dontHandleBackKey = false;
  // Stops the timer, which after an early close would otherwise still be waiting.
  _tokenHandler.Cancel();
  ForceClose().Forget();
  // Set last, so whoever waits for it finds the closing already under way.
  WaitForClosed.Set(true);
}

Task<> PopupArenaCoolDown::Initialize(Args args) {
  // Without arguments the names and faces stay as they are, and the countdown still runs.
  if (!args.Empty()) {
    const auto show = [](const UserModels& models, Label& name, Image& icon) {
      name.SetText(models.Username);
      icon.sprite = Utils::GetHeroIcon(models.Hero.HeroId);
    };
    show(args.Get<UserModels>(0), *playerName, *playerIcon);
    show(args.Get<UserModels>(1), *opponentName, *opponentIcon);
  }
  return PopupCoolDown::Initialize(args);
}

Task<> ArenaResultPopup::Initialize(Args args) {
  // A missing argument keeps the present value, which is 0 at first.
  points = args.GetOr(0, points);
  pointsText->SetText(std::to_string(points));
  return ResultPopup::Initialize(args);
}

void ArenaResultPopup::PlayFanfare(GameMode gameMode) const {
  isVictory ? SoundFXWrapper::PlaySFXVictory(gameMode) : SoundFXWrapper::PlaySFXDefeat(gameMode);
}

Task<> ArenaResultPopup::LoadMainMenu() {
  // The exit is announced while the battle's scene is still there, and the save is deleted only
  // once the menu has loaded.
  Bus::Publish(OnExitBattle{});
  co_await PopupUtility::LoadMenuScene();
  StoredRun::DeleteSave();
}
