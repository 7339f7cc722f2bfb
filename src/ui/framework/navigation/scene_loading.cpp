/*
 * Moves the player between menu, battle, tutorial and arena. The public loads put up the loading
 * screen and mostly share LoadScene, which swaps the screen, loads the scene, clears the modals
 * and then announces the change. A window noted through the scene memory is reopened on the next
 * arrival in the menu. The window manager, the memory service and the change subject are global,
 * so the calls need no object of their own.
 */
#include "ui/framework/navigation/scene_loading.h"

#include "foundation/helpers/app_scope.h"
#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/memory.h"
#include "platform/draw/renderer.h"
#include "platform/scene/scenes.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/overlays/screen_loading.h"

namespace PopupUtility {
namespace {

constexpr const char* kLoadingScreen = "ScreenLoading";
constexpr float kMenuSettleSeconds = 0.5f;
constexpr float kReleaseAfterSeconds = 1.5f;
constexpr int kReleasedAFrame = 4;  // all at once would take 30 ms
constexpr int kArenaTab = 3;        // of the events screen

struct SceneState {
  Ref<ISceneMemoryService> memory;
  Subject<std::string> changed;
};

Ref<WindowContainerManager> Windows() { return ScreenNavigator::ContainerManager(); }

Task<> ShowLoadingScreen() { return Windows()->LoadActivityAsync({kLoadingScreen, false, false}); }

Task<> HideLoadingScreenSoon() {
  co_await Delay(kMenuSettleSeconds);
  co_await Windows()->HideActivityAsync(kLoadingScreen);
}

/// So that an evening of runs through every world takes no more memory than its largest run.
Task<> ReleaseWhatTheRunUsed() {
  // By then its last tasks have ended, and the menu has done with what it needed only for setting up.
  co_await DelayUnscaled(kReleaseAfterSeconds);
  while (Global<AssetStore>().ReleaseUnused(kReleasedAFrame)) co_await NextFrame();
  // Comes after the loop, when the unused assets have been let go four at a time with a frame
  // between the steps.
  Memory::ReturnFreePages();
}

/// The player reaches the menu even if that window will not open.
Task<> ReopenRememberedView() {
  // Taken out as it is read, so the window is reopened once and not at each later return to the
  // menu. Without a service or a note, nothing happens.
  const auto view = SceneMemoryService() ? SceneMemoryService()->RetrieveMemoryAndForget<BackToMenuMemory>() : nullptr;
  if (!view) co_return;
  try {
    if (view->ViewType == EView::Screen) co_await Windows()->LoadScreenAsync(view->ScreenAddress, view->Data);
    if (view->ViewType == EView::Modal) co_await Windows()->LoadModalAsync(view->ScreenAddress, view->Data);
  } catch (const std::exception& error) {
    Log::Warning("Could not reopen {}: {}", view->ScreenAddress, error.what());
  }
}

}  // namespace

// Hands out the reference itself, so that whoever owns the service can set it here. Until then it
// is null, and the callers in this file check for that.
Ref<ISceneMemoryService>& SceneMemoryService() { return Global<SceneState>().memory; }

void ReturnToScreen(std::string key, Args data) {
  if (!SceneMemoryService()) return;
  SceneMemoryService()->Remember(std::make_shared<BackToMenuMemory>(std::move(key), EView::Screen, std::move(data)));
}

const Subject<std::string>& OnChangeScene() { return Global<SceneState>().changed; }

Task<> LoadScene(std::string sceneName) {
  const bool toMenu = sceneName == MenuScene;
  if (toMenu) {
    co_await Windows()->PopScreenAsync(false);
    // The menu opens while the battle's scope is still there, and outlives it.
    if (const Ref<Scope> scope = Global<AppScope>().scope) Windows()->Inject(*scope);
  }
  // Every scene but the menu gets the battle's screen, the tutorial included. The screen is opened
  // before the scene loads.
  co_await Windows()->LoadScreenAsync(toMenu ? "MainMenu" : "UIBattle");
  co_await Scenes::Load(sceneName);
  co_await Windows()->PopAllModalAsync();
  Global<Renderer>().ReleaseCaches();
  if (toMenu) ReleaseWhatTheRunUsed().Forget();
  // Sent last, so listeners find the new scene loaded and the modals gone.
  OnChangeScene().OnNext(sceneName);
}

Task<> LoadMenuScene() {
  co_await ShowLoadingScreen();
  co_await LoadScene(MenuScene);
  const Ref<ScreenLoading> loading = Windows()->GetActivity(kLoadingScreen).As<ScreenLoading>();
  // The remembered window is opened while the loading screen still covers the menu; its background
  // goes only afterwards.
  co_await ReopenRememberedView();
  if (loading) loading->HideBackground();
  co_await HideLoadingScreenSoon();
}

Task<> ReloadMenuScreen() {
  // Rebuilds the menu without loading a scene, so OnChangeScene is not told. The remembered window
  // is reopened here as well.
  co_await ShowLoadingScreen();
  co_await Windows()->PopToRootScreen(false);
  co_await Windows()->LoadScreenAsync("MainMenu");
  co_await ReopenRememberedView();
  co_await HideLoadingScreenSoon();
}

Task<> LoadBattleScene() {
  // Returns with the loading screen still up, unlike the two menu loads, which hide it themselves.
  co_await ShowLoadingScreen();
  co_await LoadScene(BattleScene);
}

Task<> LeaveForBattle() {
  co_await Windows()->PopToRootScreen(true);
  co_await LoadBattleScene();
}

Task<> LoadTutorialScene() {
  co_await ShowLoadingScreen();
  co_await LoadScene(TutorialScene);
}

Task<> LoadArenaScene(std::function<Task<>()> loading, Args args) {
  co_await Windows()->PopToRootScreen(true);
  // Started without waiting, so that the loading screen can come up while the arena's screen is
  // still opening.
  Windows()->LoadScreenAsync("ScreenArenaBattle", args).Forget();
  co_await ShowLoadingScreen();
  // The caller's own preparation ends before the scene starts to load. An empty function is
  // skipped.
  if (loading) co_await loading();
  co_await Scenes::Load(ArenaPvPScene);
  co_await Windows()->PopAllModalAsync();
  // Noted once the arena is loaded, so that the next LoadMenuScene opens ScreenEvent with 3 as its
  // argument. This path does not go through LoadScene, so OnChangeScene stays silent.
  ReturnToScreen("ScreenEvent", {kArenaTab});
}

}  // namespace PopupUtility
