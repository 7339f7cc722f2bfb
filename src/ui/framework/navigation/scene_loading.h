#pragma once

#include <functional>
#include <string>

#include "foundation/helpers/scene_memory.h"
#include "platform/core/reactive.h"
#include "platform/core/task.h"
#include "platform/data/args.h"
#include "platform/data/enum.h"

ENUM(EView, Screen, Modal)

/// The window to reopen when the player comes back to the menu after a battle.
struct BackToMenuMemory : ISceneMemory {
  BackToMenuMemory(std::string screenAddress, EView viewType, Args data = {})
      : ScreenAddress(std::move(screenAddress)), ViewType(viewType), Data(std::move(data)) {}

  std::string ScreenAddress;
  EView ViewType;
  Args Data;
};

// A change of scene also puts the right screens on the stacks, so nothing else loads these scenes.
namespace PopupUtility {

inline constexpr const char* SplashScene = "SplashScene";
inline constexpr const char* StartScene = "StartScene";
inline constexpr const char* MenuScene = "MenuScene";
inline constexpr const char* BattleScene = "BattleScene";
inline constexpr const char* TutorialScene = "TutorialScene";
inline constexpr const char* ArenaPvPScene = "ArenaPvP";

/// Empty until the boot assigns it.
Ref<ISceneMemoryService>& SceneMemoryService();
/// After the battle the menu opens on this screen.
void ReturnToScreen(std::string key, Args data = {});
/// The scene's name, at the end of each `LoadScene`.
const Subject<std::string>& OnChangeScene();

/// With "MainMenu" in place of the top screen for the menu scene, and with "UIBattle" for any other.
Task<> LoadScene(std::string sceneName);

/// Behind the loading screen, which they then hide. Both reopen the remembered window.
Task<> LoadMenuScene();
Task<> ReloadMenuScreen();

/// A battle's scene leaves the loading screen up, for the battle to hide when it is ready.
Task<> LoadBattleScene();
Task<> LoadTutorialScene();
/// Like `LoadBattleScene`, from a page of the menu. That closes first, with whatever may have come over it.
Task<> LeaveForBattle();
/// `loading`, which may be empty, is the caller's own preparation. `args` go to the arena's battle screen.
Task<> LoadArenaScene(std::function<Task<>()> loading, Args args);

}  // namespace PopupUtility
