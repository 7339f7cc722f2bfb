#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "config/enums/game_mode.h"
#include "foundation/helpers/singleton.h"
#include "platform/data/fields.h"
#include "platform/draw/material.h"
#include "platform/time/date_time.h"

class Font;
class TimeManager;

/// A text's look, bound to the font whose letters it draws.
struct FontMaterial : Material {
  const Font* font = nullptr;
};

/// The build's switches and the owner of the game clock, within reach of any code as `GameSetup::Instance()`. The
/// template "GameSetup" holds the shipped values.
class GameSetup : public Singleton<GameSetup> {
 public:
  /// The clock lives in a higher layer, which says here how to make and read one.
  struct ClockType {
    std::shared_ptr<TimeManager> (*create)() = nullptr;
    DateTime (*now)(TimeManager&) = nullptr;
  };
  /// Returns true, so that it can initialise a constant in the clock's .cpp file.
  static bool RegisterClock(ClockType type);

  static bool IsTestServerBridge() { return Instance()->IsTestServer; }

  void OnCreate() override;
  void OnStart() override;

  /// The game clock, which its first reader makes. Throws in a program that has none.
  TimeManager& Time();
  void SetTime(std::shared_ptr<TimeManager> clock) { time = std::move(clock); }
  void ShowTimeNow();

  /// Whether the developer tools are showing.
  bool IsTester() const;

  /// A copy of the material for that font. The same pair always gives the same copy.
  std::shared_ptr<FontMaterial> GetMaterial(const std::shared_ptr<const Material>& materialDefault,
                                            const Font& localizedAsset);

  // Which features talk to the back end.
  bool BossRaidServerEnable = false;
  bool TowerServerEnable = false;
  bool UserServerEnable = false;
  bool ArenaServerEnable = true;
  bool isAnalyticsEnable = false;
  std::string iosID;  // the game's id in the other store, for the update popup

  // What this build offers. The world counts follow the campaign table once it is loaded.
  std::vector<int> ListHeroActive;
  int WorldUnlock = 2;  // worlds from this index on show as coming soon
  int WorldTotal = 10;
  int GameVersionCode = 0;

  // Written by the battle.
  int roomType = 0;            // a RoomType
  int roomDifficulty = 0;      // a RoomDifficulty
  std::string worldName;       // the current room's map
  bool IsBootMastery = false;  // a mastery boost is running

  // Developer switches.
  bool IsTest = true;  // extra diagnostics; cleared at start
  bool IsTestServer = false;
  bool IsTestTimeServer = false;  // sync the clock to the device's time instead of the server's
  bool CanShowInfoCharacter = false;
  bool MapEditor = false;  // boot into `mapEditorSceneName`
  std::string mapEditorSceneName;
  int BoonIdTest = -1;             // from 0 up, the first boon of every roll
  bool IsTestSkillActive = false;  // the active skill costs no rage
  bool IsMapTest = false;          // battles play `nameMapTest` in `gameModeTest`, as room or world `roomId`
  GameMode gameModeTest = GameMode::Campaign;
  std::string nameMapTest;
  int roomId = 0;
  bool IsTestMapConfig = false;  // campaign rooms come from CampaignTestConfig
  bool IsForceMapTest = false;   // play the map that is already in the battle scene
  int WeeklyEventLimitPlayBonus = 0;
  Ref<SceneObject> cheatObject;

 private:
  Task<> CountWorlds();

  std::shared_ptr<TimeManager> time;
  std::map<std::pair<std::shared_ptr<const Material>, const Font*>, std::shared_ptr<FontMaterial>> _cachedMaterials;

  FIELDS(GameSetup, BossRaidServerEnable, TowerServerEnable, UserServerEnable, ArenaServerEnable, iosID,
         CanShowInfoCharacter, ListHeroActive, WorldUnlock, WorldTotal, IsTest, IsTestServer, IsTestTimeServer,
         MapEditor, mapEditorSceneName, isAnalyticsEnable, roomType, roomDifficulty, worldName, BoonIdTest,
         IsTestSkillActive, IsMapTest, IsTestMapConfig, gameModeTest, nameMapTest, roomId, IsForceMapTest, cheatObject)
};
