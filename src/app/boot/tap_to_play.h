#pragma once

#include <string>
#include <vector>

#include "platform/navigation/window.h"

class BattleData;
class GameData;
class Image;
class IRemoteConfigService;
class ISceneMemoryService;
class Label;
class UnlockFunctionService;

/// A list of players in the remote config.
struct AccountQARemoteConfig {
  std::vector<std::string> users;
  FIELDS(AccountQARemoteConfig, users)
};

/// The start scene's first window, and the driver of the boot: behind its bar it loads the tables, signs in, repairs
/// the save and opens the menu or the tutorial. A step that fails ends the boot and is logged, and the player is told.
/// See docs/boot.md.
class TapToPlay : public ActivityWindow {
 public:
  Task<> Initialize(Args args) override;

  void Inject(Scope& scope) override;
  void OnStart() override;
  void OnPhysicsStep() override;

 private:
  Task<> Boot();
  Task<> ConfigureApp();
  Task<> LoadServicesAndTables();
  void RepairRecords() const;
  void SetUpGameData() const;
  Task<> OpenFirstScene();
  Task<> LoadTutorial();
  Task<> LoadMapEditor();
  void SetRatio(float ratio) const;

  Ref<Image> progression;
  Ref<Label> version;
  float speed = 1;  // lengths of the bar a second, whatever the boot is doing
  FIELDS(TapToPlay, progression, version, speed)

  float _ratio = 0;
  Ref<::BattleData> BattleData;
  Ref<GameData> gameData;
  Ref<ISceneMemoryService> SceneMemory;
  Ref<IRemoteConfigService> remoteConfigService;
  Ref<UnlockFunctionService> unlockFunction;
};
