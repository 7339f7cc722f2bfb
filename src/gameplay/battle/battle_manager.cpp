/*
 * Starts the controller of one mode and passes calls on to it. A start loads the controller, makes
 * it current, initialises it, prepares the room and begins the game, in that order, while the
 * frame loop ticks whatever is current. A change of mode destroys the old controller's object and
 * carries the hero over, but leaves the room as it stands. Nothing is ticked until the first
 * controller has been made current.
 */
#include "gameplay/battle/battle_manager.h"

#include "combat/actors/hero.h"
#include "config/setup/game_setup.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(BattleManager)

namespace {

constexpr float kStartDelay = 1;
constexpr float kMapTestDelay = 0.5f;

}  // namespace

void BattleManager::Inject(Scope& scope) {
  Resolver = scope;
  battleData = scope.Resolve<BattleData>();
}

Ref<BaseBattleGameController> BattleManager::Controller() const {
  return CurrentGameController.As<BaseBattleGameController>();
}

Ref<BoonRoll> BattleManager::BoonRoller() const { return Controller()->BoonRollHandler(); }

void BattleManager::LearnExp(int exp) { Controller()->LearnExp(exp); }

Ref<IBattleHud> BattleManager::UiBattle() {
  // An empty result is not kept as an answer: the lookup runs again on each call until the screen
  // is found, which InitTest relies on when it polls.
  if (!uiBattle) uiBattle = ScreenNavigator::ContainerManager()->GetScreen<IBattleHud>();
  return uiBattle;
}

Task<> BattleManager::StartBattle() {
  const CancelToken token = DestroyToken();
  // Has to come before the load, because the mode picks the template.
  if (GameSetup::Instance()->IsMapTest) battleData->gameMode = GameSetup::Instance()->gameModeTest;

  const Ref<BaseBattleGameController> controller = co_await LoadController(battleData->gameMode);
  co_await Delay(kStartDelay, token);
  // From here on OnFrame ticks the controller, even while the steps below are waiting.
  MakeCurrent(*controller);
  co_await controller->Initialize().WithCancellation(token);
  IntroduceToHud();
  co_await controller->PrepareLevel().WithCancellation(token);
  if (!GameSetup::Instance()->IsForceMapTest) co_await HideLoadingScreen().WithCancellation(token);
  co_await controller->OnStartGame();
}

Task<Ref<BaseBattleGameController>> BattleManager::LoadController(GameMode mode) {
  const std::string key = Format(GameModeKey, mode);
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  if (GameSetup::Instance()->IsMapTest) co_await InitTest().WithCancellation(DestroyToken());
  const auto controller = Instantiate<BaseBattleGameController>(key, {.scope = Resolver.Get()});
  // Kept beside the controller because ChangeMode destroys the whole object, not just the
  // component.
  InstanceGameController = controller->Owner();
  co_return controller;
}

void BattleManager::MakeCurrent(BaseBattleGameController& controller) {
  // Set before the controller becomes current and is initialised, as LoadCharacter hands the hero
  // to this screen. It may still be empty.
  controller.UiBattle = UiBattle();
  CurrentGameController = controller;
}

void BattleManager::IntroduceToHud() {
  if (const Ref<IBattleHud> hud = UiBattle()) hud->SetBattleManager(this);
}

Task<> BattleManager::HideLoadingScreen() {
  // A loading screen that fails to hide is only logged, so that StartBattle still reaches
  // OnStartGame.
  try {
    co_await DelayFrames(2, DestroyToken());
    co_await ScreenNavigator::ContainerManager()->HideActivityAsync("ScreenLoading");
  } catch (const std::exception& error) {
    Debug::LogWarning(error.what());
  }
}

Task<> BattleManager::InitTest() {
  if (co_await Delay(kMapTestDelay, DestroyToken()).WasCancelled()) co_return;
  co_await ScreenNavigator::ContainerManager()->LoadScreenAsync(IBattleHud::kKey);
  co_await WaitUntil([this] { return static_cast<bool>(UiBattle()); }, DestroyToken());
}

void BattleManager::OnFrame() {
  if (CurrentGameController) CurrentGameController->OnUpdate();
}

Task<Ref<IGameController>> BattleManager::ChangeMode(GameMode gameMode, int worldId, int roomId) {
  // Read before the old controller is destroyed, and handed to the new one before Initialize,
  // because PrepareHero spawns a hero when it finds none.
  const Ref<Hero> hero = CurrentGameController->hero;
  battleData->Config(gameMode, worldId, roomId);
  InstanceGameController->Destroy();

  const Ref<BaseBattleGameController> controller = co_await LoadController(gameMode);
  MakeCurrent(*controller);
  controller->hero = hero;
  // PrepareLevel is left out here: a map is already in place, and Initialize then goes straight on
  // to StartFight.
  co_await controller->Initialize();
  co_await controller->OnStartGame();
  IntroduceToHud();
  co_return CurrentGameController;
}

void BattleManager::Victory() {
  ScreenNavigator::HideToasts();
  // The room is reported as 1 for a win and 0 for a defeat, before the mode ends the run.
  AnalyticsEndRoom(1);
  CurrentGameController->OnVictory().Forget();
}

void BattleManager::Defeat() {
  ScreenNavigator::HideToasts();
  AnalyticsEndRoom(0);
  CurrentGameController->OnDefeat().Forget();
}

void BattleManager::NextMap() { CurrentGameController->NextLevel().Forget(); }
