#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/campaign/room_records.h"
#include "domain/run/game_progress.h"
#include "platform/core/object.h"

struct IncreaseStatEnemyDifficulty;

/// What the current room is going to pay.
struct TemporaryBattleRewardData {
  static constexpr int kNoBoxDrop = std::numeric_limits<int>::min();

  void Reset() { *this = {.GachaWrapperId = kNoBoxDrop}; }

  int CurrentRewardCoin = 0;
  int CurrentRewardGem = 0;
  int GachaWrapperId = 0;
  std::vector<int> RoomsDropItem;  // the rooms in which an item is due
};

/// The run that is being prepared or played. A mode's start screen fills it, the battle moves it from room to room,
/// and its values stay until the next start. The app's scope holds the only one.
class BattleData : public Object {
 public:
  static constexpr float Percent = 100;

  /// Starts a run. With `isIgnoreGuid` it keeps the last run's id.
  void Config(GameMode myGameMode, int worldId, int roomId, bool isIgnoreGuid = false, bool isPractice = false);
  /// Resumes a run, whose room lists and modifiers are from now on shared with the snapshot.
  void Config(std::shared_ptr<::GameProgress> gameProgress);
  /// Starts a weekly event's dungeon.
  void SetDungeonData(::WorldDifficultyType worldDifficultyType, ::DungeonType dungeonType, int eventId, int worldId);
  /// Starts new room lists; whoever shared the old ones keeps them.
  void Init();

  void SetRoomData(int roomId, ::RoomDifficulty roomDifficulty, ::RoomType roomType);
  void SetRevivedAtRoom(int roomId) { RevivedAtRoom = roomId; }
  void SetRerollBoonCount(int count) { RerollBoonCount = count; }
  /// Neither counts the starting room.
  void PassRoom(int roomId);
  void ClaimFirstReward(int roomId);
  /// The seed of this room's special boon offer. True when it is new, which is once in each room.
  bool GetNextSeed(int64_t& nextSeed);

  /// The room's row in the mode's table; null in a mode without one. Throws for a room that the table lacks.
  std::shared_ptr<const CampaignData> GetCampaignData() const { return GetCampaignData(WorldId, RoomId); }
  std::shared_ptr<const CampaignData> GetCampaignData(int world, int room) const;
  /// The world's row; null in a mode without a table, or when the row is of another type.
  const BaseWorldData* GetWorldCampaignData() const;
  template <class TWorldData>
  const TWorldData* GetWorldCampaignData() const {
    return dynamic_cast<const TWorldData*>(GetWorldCampaignData());
  }

  /// How much stronger this room's enemies are, as fractions.
  float GetIncreaseMaxHealthEnemy() const;
  float GetIncreaseAttackEnemy() const;
  /// The percentage of attack that the dungeon's event grants the selected hero or weapon.
  float GetBuffWeeklyEvent() const;

  GameMode gameMode = GameMode::Campaign;
  bool IsPractice = false;
  ::TemporaryBattleRewardData TemporaryBattleRewardData;
  int WorldId = 0;  // -1 in the tutorial
  int RoomId = 0;
  ::RoomDifficulty RoomDifficulty = RoomDifficulty::Easy;
  ::RoomType RoomType = RoomType::A;
  ::WorldDifficultyType WorldDifficultyType = WorldDifficultyType::Easy;
  ::DungeonType DungeonType = DungeonType::Hero;
  int EventId = 0;
  std::string RunId;
  int RerollBoonCount = 0;
  int RerollFreeBoonCount = 0;
  int64_t AngleBoonRollSeed = 0;  // of the angel room's and the lucky boon's draws
  int64_t GlobalSeed = 0;
  int64_t BoonRollNormalSeed = 0;  // of the last level-up draw
  bool RunFromSaved = false;
  bool IsFirstCheckRunFromSave = true;
  std::shared_ptr<::GameProgress> GameProgress = std::make_shared<::GameProgress>();
  int RevivedAtRoom = 0;  // -1 until the hero has been revived
  SharedList<int> StagePassedCache = NewSharedList<int>();
  SharedList<int> ClaimFirstRewardStage = NewSharedList<int>();
  SharedList<SerializeAttributeModifier> _attributeRuntimeInGame = NewSharedList<SerializeAttributeModifier>();

 private:
  const IncreaseStatEnemyDifficulty& DungeonDifficulty() const;
  /// Null where the mode, the world or the room has no row.
  std::shared_ptr<const CampaignData> FindCurrentRoom() const;

  int roomSeed = -1;  // the room for which `AngleBoonRollSeed` was drawn
};
