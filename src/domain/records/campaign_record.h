#pragma once

#include <vector>

#include "config/enums/game_mode.h"
#include "domain/records/entry_list.h"

/// The chests claimed in one world.
struct WroldUserData {
  static constexpr int kChests = 3;

  bool IsClaimed(int chest) const;
  bool IsClaimedAll() const { return Reward.size() >= kChests; }

  int WorldId = 0;
  std::vector<int> Reward;  // the indices of the chests
  FIELDS(WroldUserData, WorldId, Reward)
};

/// How far the player has come with one room.
struct WorldCampaignStageUserData {
  int WorldId = 0;
  int StageId = 0;
  bool IsPassed = false;
  bool IsClaimedFirstRewards = false;
  FIELDS(WorldCampaignStageUserData, WorldId, StageId, IsPassed, IsClaimedFirstRewards)
};

/// The rooms of one world.
struct WorldCampaignUserData {
  WorldCampaignStageUserData& GetStage(int room) {
    return Stages.FindOrAdd(&WorldCampaignStageUserData::StageId, room, {.WorldId = WorldId});
  }
  void PassStage(int room) { GetStage(room).IsPassed = true; }
  bool IsPassedStage(int room) { return GetStage(room).IsPassed; }
  void ClaimFirstRewards(int room) { GetStage(room).IsClaimedFirstRewards = true; }
  bool IsClaimedFirstRewards(int room) { return GetStage(room).IsClaimedFirstRewards; }

  int WorldId = 0;
  EntryList<WorldCampaignStageUserData> Stages;
  FIELDS(WorldCampaignUserData, WorldId, Stages)
};

/// The worlds of one difficulty.
struct WorldModeUserData {
  WorldCampaignUserData& GetWorld(int world) { return Worlds.FindOrAdd(&WorldCampaignUserData::WorldId, world); }
  void PassStage(int world, int room) { GetWorld(world).PassStage(room); }
  bool IsPassedStage(int world, int room) { return GetWorld(world).IsPassedStage(room); }
  void ClaimFirstRewards(int world, int room) { GetWorld(world).ClaimFirstRewards(room); }
  bool IsClaimedFirstRewards(int world, int room) { return GetWorld(world).IsClaimedFirstRewards(room); }

  WorldMode Mode = WorldMode::Easy;
  EntryList<WorldCampaignUserData> Worlds;
  FIELDS(WorldModeUserData, Mode, Worlds)
};

/// The progress in a survival world, and whether the save knows that one was inserted into the campaign.
struct SurvivalCampaignWorldUserData {
  static constexpr int kInsertedWorld = 11;

  bool CheckSameNewWorldIndex(int index) const { return index == newWorldIndex; }

  int reachTimeInSurvivalRoom = 0;  // the best in the newest world, in whole minutes
  int newWorldIndex = kInsertedWorld;
  bool isFixData = false;
  FIELDS(SurvivalCampaignWorldUserData, reachTimeInSurvivalRoom, newWorldIndex, isFixData)
};

/// The player's way through the campaign. Worlds and rooms count from 0.
struct CampaignRoammingData {
  /// Follows worlds that were inserted or shortened since the save was made, and saves if that changed anything.
  void FixData();
  void Reset();

  WorldModeUserData& GetWorldMode(WorldMode mode) { return WorldProgress.FindOrAdd(&WorldModeUserData::Mode, mode); }
  WorldCampaignStageUserData& GetStageWorld(int world, int room, WorldMode mode) {
    return GetWorldMode(mode).GetWorld(world).GetStage(room);
  }
  void PassStage(int world, int room, WorldMode mode) { GetWorldMode(mode).PassStage(world, room); }
  bool IsPassedStage(int world, int room, WorldMode mode) { return GetWorldMode(mode).IsPassedStage(world, room); }
  void ClaimFirstRewards(int world, int room, WorldMode mode) { GetWorldMode(mode).ClaimFirstRewards(world, room); }
  bool IsClaimedFirstRewards(int world, int room, WorldMode mode) {
    return GetWorldMode(mode).IsClaimedFirstRewards(world, room);
  }

  WroldUserData& GetWorldReward(int world);
  bool CanClaimReward(int world, int chest);
  bool CanClaimAnyRewardWorld(int world);
  /// `world` becomes the first with a chest to claim, or -1. `allClaimed` tells that every world is open and has none.
  bool CanClaimAnyRewawrd(int totalWorlds, int& world, bool& allClaimed);
  bool IsClaimedAll(int world);

  bool IsClearedWorld(int world) const { return world < WorldUnlock; }
  bool IsClearedWorld(int world, int room) const {
    return world < WorldUnlock || (world == WorldUnlock && roomId >= room);
  }
  /// Does nothing for a world that is open already.
  void UnlockNextWorld(int world, int lastSelectableWorld);
  /// The world whose opening is still to be announced, or -1.
  int GetNewestMapUnlock();
  void SetShowedUI(int world);

  int WorldSelected = 0;
  int WorldUnlock = 0;  // the newest world; all before it are cleared
  int roomId = 0;       // the furthest room reached in it
  int runCount = 0;
  EntryList<WroldUserData> WorldRewards;
  EntryList<WorldModeUserData> WorldProgress;
  std::vector<int> WorldUnlockShowUI;  // worlds that need no announcing any more
  bool isFixedPassMaxRoom170 = false;
  SurvivalCampaignWorldUserData survivalWorldData;

 private:
  bool FollowInsertedWorld();
  bool FollowShortenedWorld();
  bool PassRoomsOfClearedWorlds();

  FIELDS(CampaignRoammingData, WorldSelected, WorldUnlock, roomId, runCount, WorldRewards, WorldProgress,
         WorldUnlockShowUI, isFixedPassMaxRoom170, survivalWorldData)
};
