#pragma once

#include <cstdint>

#include "domain/records/entry_list.h"
#include "platform/core/event.h"

/// Whether one floor was passed.
struct TowerFloorUserData {
  int WorldId = 0;
  int FloorId = 0;
  bool IsPassed = false;
  FIELDS(TowerFloorUserData, WorldId, FloorId, IsPassed)
};

/// Ten floors of the tower.
struct TowerWorldUserData {
  TowerFloorUserData& GetTowerFloorData(int floor) {
    return Floors.FindOrAdd(&TowerFloorUserData::FloorId, floor, {.WorldId = WorldId});
  }

  int WorldId = 0;
  EntryList<TowerFloorUserData> Floors;
  bool IsCleared = false;
  bool HasClaimReward = false;
  FIELDS(TowerWorldUserData, WorldId, Floors, IsCleared, HasClaimReward)
};

/// Whether a milestone's reward was taken.
struct TowerMilestoneUserData {
  void Mark() { hasClaimReward = true; }

  int milestoneId = 0;
  bool hasClaimReward = false;
  FIELDS(TowerMilestoneUserData, milestoneId, hasClaimReward)
};

/// The player's climb.
struct TowerUserData {
  static constexpr int TOTAL_FLOOR_PER_WORLD = 10;

  TowerWorldUserData& GetWorld(int world) { return Worlds.FindOrAdd(&TowerWorldUserData::WorldId, world); }
  /// The first that is not cleared, or else the last.
  TowerWorldUserData& GetCurrentWorld();
  TowerFloorUserData& GetTowerFloorData(int world, int floor) { return GetWorld(world).GetTowerFloorData(floor); }
  void PassFloor(int world, int floor);
  void PassWorld(int world);
  void LoseWorld(int world) { GetWorld(world).IsCleared = false; }
  bool FinishAllWorld() const;
  /// Starts the climb again. Milestones stay claimed.
  void Refesh();

  /// Only milestones that were asked about count.
  bool CanClaimReward() const { return Milestones.Find(&TowerMilestoneUserData::hasClaimReward, false); }
  bool HasClaimMilestoneReward(int id) { return Milestone(id).hasClaimReward; }
  void MarkMilestone(int id) { Milestone(id).Mark(); }
  TowerMilestoneUserData& CreateMilestones(int id) { return Milestones.push_back({.milestoneId = id}); }

  int SeasonId = 0;
  EntryList<TowerWorldUserData> Worlds;
  EntryList<TowerMilestoneUserData> Milestones;
  int CurrentFloorPass = 0;  // the floor passed last
  int TotalFloorPass = 0;    // the floors of all cleared worlds
  bool IsPassWorldLimit = false;
  Event<int, int> OnPassed;  // world and floor

 private:
  TowerMilestoneUserData& Milestone(int id) { return Milestones.FindOrAdd(&TowerMilestoneUserData::milestoneId, id); }

  FIELDS(TowerUserData, SeasonId, Worlds, Milestones, CurrentFloorPass, TotalFloorPass, IsPassWorldLimit)
};

/// The player's state in the tower.
struct TowerRoammingData {
  int CurrentSeasonId = 0;
  TowerUserData TowerData;
  int64_t timeRefreshDay = 0;
  int64_t ticketsOfDay = 3;         // see `Periods::BeginsTickets`; in older saves, at most
  bool isFirstUpdateScore = false;  // the leaderboard has the latest score
  FIELDS(TowerRoammingData, CurrentSeasonId, TowerData, timeRefreshDay, ticketsOfDay, isFirstUpdateScore)
};
