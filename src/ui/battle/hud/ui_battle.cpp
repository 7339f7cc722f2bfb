/*
 * Runs the battle's base screen: the stage label, the hero's panel, the pause button and the
 * pauses that come without a press. The button asks for a pause directly, while a lost focus or
 * gamepad raises a flag that makes OnFrame call PauseIfRunning until the pause can open. Both ways
 * go through TakePauseTurn, which spaces pauses out by unscaled time. The button shows only while
 * SetPlayer has supplied a hero.
 */
#include "ui/battle/hud/ui_battle.h"

#include "combat/vitals/agent.h"
#include "config/campaign/room_records.h"
#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/hero_record.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/battle/current_battle.h"
#include "ui/battle/flourish.h"
#include "ui/battle/hud/player_panel.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIBattle)
REGISTER_COMPONENT(UIButtonInputActionEffect)

namespace {

constexpr float kPauseGuard = 0.5f;

bool IsTestBuild() { return GameSetup::IsInstanceValid() && GameSetup::Instance()->IsTest; }

// Room ids count from 0. With 5 rooms and `RoomId` 2, the tutorial and the tower pass 3 and 5 to
// the text, while a campaign, dungeon or gold mine passes 2 and 4.
std::string StageLabel(const BattleData& run) {
  const auto roomCount = [&] {
    const BaseWorldData* world = run.GetWorldCampaignData();
    return world ? static_cast<int>(world->Rooms().size()) : 0;
  };
  switch (run.gameMode) {
    case GameMode::Tutorial:
      return LocalizeUtils::GetLocalizeBattle("training_room", {run.RoomId + 1, roomCount()});
    case GameMode::Campaign:
      // A campaign with one room, or with no world data, gets an empty label; a longer one is
      // numbered like a dungeon.
      if (roomCount() <= 1) return {};
      [[fallthrough]];
    case GameMode::Dungeon:
    case GameMode::GoldMine:
      // The room in which the hero arrives does not count.
      return LocalizeUtils::GetLocalizeBattle("stage", {run.RoomId, roomCount() - 1});
    case GameMode::Tower:
      return LocalizeUtils::GetLocalizeBattle("stage", {run.RoomId + 1, roomCount()});
    default:
      return {};
  }
}

}  // namespace

void UIBattle::OnStart() {
  TimeShowPopupPause = Clock::UnscaledTime();
  buttonPause->onClick.Subscribe(this, [this] {
    if (_hero && TakePauseTurn()) ShowPause();
  });
  // Only raises the flag, since a room may still be loading; OnFrame does the pausing. While the
  // screen is inactive the loss is not remembered.
  Input::GamepadLost().Subscribe(this, [this] { isPauseDue = IsActiveAndEnabled(); });
  NextMap();
}

void UIBattle::OnEnable() {
  isPauseDue = false;
  SetActivePause(static_cast<bool>(_hero));
  ShowPart(textInfo, IsTestBuild());
}

void UIBattle::SetPlayer(Ref<IAgent> hero) {
  _hero = std::move(hero);
  PlayerData& player = PlayerData::Manager();
  // Without a hero the panel keeps what it showed, and only the pause button goes.
  if (_hero) m_AgentInfor->Init(_hero, player.HeroRoammingData->HeroSelected, player.AccountRoamingData->UserName());
  SetActivePause(static_cast<bool>(_hero));
}

void UIBattle::NextMap() {
  const Ref<BattleData> run = CurrentBattle::Data();
  textStage->SetText(run ? StageLabel(*run) : "");
}

void UIBattle::UpdateTextInfo() {
  const Ref<BaseBattleGameController> controller = _battleManager ? _battleManager->Controller() : nullptr;
  const Ref<BaseMapConfiguration> map = controller ? controller->CurrentMap() : nullptr;
  // Past this check the controller is known to exist, because the map was obtained from it.
  if (!IsTestBuild() || !map) return;
  textInfo->SetText(fmt::format("{}{} ({} {}/{})", info, controller->battleData->RoomId + 1, controller->WorldName(),
                                map->GetNumberEnemyDeath(), map->EnemyPoints));
}

void UIBattle::SetActivePause(bool active) { ShowPart(buttonPause, active); }

// A missing manager or controller counts as a battle that has not ended, so PauseIfRunning tests
// for both itself.
bool UIBattle::IsEndGame() const {
  return _battleManager && _battleManager->CurrentGameController && _battleManager->CurrentGameController->IsEndGame();
}

void UIBattle::OnAppFocus(bool focused) {
  isPlayerAway = !focused;
  // A regained focus clears this flag alone; a pause that is already due stays due.
  if (!isPlayerAway) return;
  // No frame passes while the game is minimised. A pause that the start of a room puts off is made up for afterwards.
  if (_battleManager && !IsEndGame() && !ScreenNavigator::ContainerManager()->IsOpeningAModal()) isPauseDue = true;
  PauseIfRunning();
}

void UIBattle::PauseIfRunning() {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // Has to come before the check for open modals, which returns while the pause itself is open and
  // would leave the flag set.
  if (windows->IsModalOpening("PopupPause")) isPauseDue = false;  // It has been waited for.
  // A battle that has ended is about to stop by itself: a pause would lie over the offer of a revival.
  if (windows->IsLoading || windows->IsOpeningAModal() || !_battleManager || IsEndGame()) return;
  const Ref<BaseBattleGameController> controller = _battleManager->Controller();
  if (!controller || !controller->mapManager || !controller->mapManager->IsMapLoaded) return;
  // If the turn is refused, the flags stay as they are and the next frame tries again.
  if (TakePauseTurn()) windows->LoadModalAsync("PopupPause").Forget();
}

bool UIBattle::TakePauseTurn() {
  const double now = Clock::UnscaledTime();
  // After a turn at 10.0 seconds, a request at 10.4 is refused and one at 10.6 is granted. A
  // refusal does not move the stored time, so repeated requests cannot prolong the wait.
  if (TimeShowPopupPause >= now - kPauseGuard) return false;
  TimeShowPopupPause = now;
  return true;
}

void UIButtonInputActionEffect::OnClicked() { RestartEffect(*effect); }
