/*
 * Holds how far the player has come in the campaign and which chests that entitles them to.
 * WorldUnlock and roomId carry the position: worlds below WorldUnlock count as cleared, and roomId
 * applies to WorldUnlock alone. Chest claims and passed rooms are kept in separate lists whose
 * rows appear on first access. FixData fits a save to the present campaign table and has to run
 * its steps in order, since each reads the position left by the one before.
 */
#include "domain/records/campaign_record.h"

#include <algorithm>

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"

REGISTER_TYPE(CampaignRoammingData)

namespace {

const CampaignScriptableObject& Campaign() { return *ConfigUtils::GetDatabase<CampaignScriptableObject>(); }

/// The last world is there only to be looked forward to.
bool HasChests(int world) { return world < Campaign().WorldCount() - 1; }

template <class Row>
const Row& Require(const Row* row, int world) {
  // Turns a missing table row into an exception that names the world, so that callers can use the
  // reference without a check.
  if (!row) throw std::out_of_range(fmt::format("The campaign's table is incomplete for world {}", world));
  return *row;
}

const std::vector<CampaignData>& RoomsOf(int world) {
  return Require(Campaign().GetCampaignDataById(world), world).rooms;
}

}  // namespace

bool WroldUserData::IsClaimed(int chest) const { return std::ranges::count(Reward, chest) > 0; }

void CampaignRoammingData::FixData() {
  // The steps are joined with |= and not ||, so that each runs even if an earlier one changed
  // something.
  bool dirty = FollowInsertedWorld();
  dirty |= FollowShortenedWorld();
  // Has to be asked before GetWorldMode, which adds the Easy row and so makes the list non-empty.
  dirty |= WorldProgress.empty();
  GetWorldMode(WorldMode::Easy);
  dirty |= PassRoomsOfClearedWorlds();
  if (dirty) PlayerData::Manager().CampaignRoammingData.Save();
}

bool CampaignRoammingData::FollowInsertedWorld() {
  constexpr int kInserted = SurvivalCampaignWorldUserData::kInsertedWorld;
  // newWorldIndex already defaults to the inserted world, so for a fresh record it is isFixData
  // that lets this run once.
  if (survivalWorldData.CheckSameNewWorldIndex(kInserted) && survivalWorldData.isFixData) return false;
  survivalWorldData.isFixData = true;
  survivalWorldData.newWorldIndex = kInserted;

  for (const WorldOrder& order : Campaign().worldOrder) {
    if (order.oldWorldId > WorldUnlock) break;
    const bool hasBegun = order.oldWorldId < WorldUnlock || roomId > 0;
    if (hasBegun && order.worldId >= kInserted) {
      ++WorldSelected;
      ++WorldUnlock;
    }
  }
  SetShowedUI(WorldUnlock);
  return true;
}

bool CampaignRoammingData::FollowShortenedWorld() {
  if (!FindRow(Campaign().worldOrder, &WorldOrder::oldWorldId, WorldUnlock)) return false;
  // The cast comes before the subtraction, so a world of one room gives -1 and not a huge unsigned
  // number. With 10 rooms the limit is 8, and a roomId of 9 is drawn back to 8.
  const int beforeLast = static_cast<int>(RoomsOf(WorldUnlock).size()) - 2;
  if (roomId <= beforeLast) return false;
  roomId = std::max(0, beforeLast);
  return true;
}

bool CampaignRoammingData::PassRoomsOfClearedWorlds() {
  bool any = false;
  // A damaged save may claim more worlds than there are.
  for (int world = 0; world < std::min(WorldUnlock, Campaign().WorldCount()); ++world) {
    const auto rooms = std::ssize(Require(Campaign().GetWorldRoomConfigData(world), world).rooms);
    for (int room = 0; room < rooms; ++room) PassStage(world, room, WorldMode::Easy);
    any |= rooms > 0;
  }
  return any;
}

// Rooms passed, the run count and the announced worlds are kept.
void CampaignRoammingData::Reset() {
  WorldSelected = 0;
  WorldUnlock = 0;
  roomId = 0;
  WorldRewards.clear();
}

WroldUserData& CampaignRoammingData::GetWorldReward(int world) {
  // Searches from the end, so if a world has several rows the latest one counts.
  for (size_t index = WorldRewards.size(); index-- > 0;) {
    if (WorldRewards[index].WorldId == world) return WorldRewards[index];
  }
  return WorldRewards.push_back({.WorldId = world});
}

bool CampaignRoammingData::CanClaimReward(int world, int chest) {
  // HasChests comes first, so that no reward row is added for the last world.
  if (!HasChests(world) || GetWorldReward(world).IsClaimed(chest) || world > WorldUnlock) return false;
  if (IsClearedWorld(world)) return true;

  const bool isSurvival = FindRow(RoomsOf(world), &CampaignData::roomType, RoomType::Survival);
  const int progress = isSurvival ? survivalWorldData.reachTimeInSurvivalRoom : roomId;
  // Only the newest world gets this far. indexRoom is measured in minutes for a survival world and
  // in rooms otherwise: a value of 5 needs 5 minutes survived or roomId 5.
  return progress >= Require(Campaign().GetWorldRewardConfig(world), world).rewards.at(chest).indexRoom;
}

bool CampaignRoammingData::CanClaimAnyRewardWorld(int world) {
  for (int chest = 0; chest < WroldUserData::kChests; ++chest) {
    if (CanClaimReward(world, chest)) return true;
  }
  return false;
}

bool CampaignRoammingData::CanClaimAnyRewawrd(int totalWorlds, int& world, bool& allClaimed) {
  world = -1;
  allClaimed = false;
  for (int candidate = 0; candidate < totalWorlds; ++candidate) {
    // A locked world ends the search with allClaimed still false, since its chests are yet to
    // come.
    if (candidate > WorldUnlock) return false;
    if (CanClaimAnyRewardWorld(candidate)) {
      world = candidate;
      return true;
    }
  }
  allClaimed = true;
  return false;
}

bool CampaignRoammingData::IsClaimedAll(int world) {
  if (!HasChests(world)) return false;
  for (int chest = 0; chest < WroldUserData::kChests; ++chest) {
    // Looks for each chest by index, so a chest listed twice cannot stand in for another.
    if (!GetWorldReward(world).IsClaimed(chest)) return false;
  }
  return true;
}

void CampaignRoammingData::UnlockNextWorld(int world, int lastSelectableWorld) {
  if (WorldUnlock >= world) return;
  WorldUnlock = world;
  // Both progress values belong to the newest world only and start again with it.
  survivalWorldData.reachTimeInSurvivalRoom = 0;
  roomId = 0;
  // The unlocked world may lie beyond what can be selected: world 12 with a limit of 11 unlocks 12
  // but selects 11.
  WorldSelected = std::min(world, lastSelectableWorld);
}

int CampaignRoammingData::GetNewestMapUnlock() {
  // Only a newest world with no room reached yet is announced, and never world 0, which is open
  // from the start.
  if (roomId == 0) return WorldUnlock > 0 && std::ranges::count(WorldUnlockShowUI, WorldUnlock) == 0 ? WorldUnlock : -1;
  for (int world = 0; world < std::min(WorldUnlock, Campaign().WorldCount()); ++world) SetShowedUI(world);
  return -1;
}

void CampaignRoammingData::SetShowedUI(int world) {
  if (std::ranges::count(WorldUnlockShowUI, world) == 0) WorldUnlockShowUI.push_back(world);
}
