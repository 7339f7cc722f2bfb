/*
 * Looks up a world's slots, maps, costs and rewards, and checks at load time that these tables fit
 * together. Callers pass world ids as saves know them; each lookup by world sends the id through
 * the virtual `StoredId` once before it searches the rows. Slots say what kind of room is played,
 * and the separate map catalogue supplies a map of that kind. The checks matter because several
 * lookups index by position or throw on a missing row.
 */
#include "config/campaign/campaign_table.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(CampaignScriptableObject)
REGISTER_TYPE(CampaignTestConfig)

namespace {

constexpr char kTestTableKey[] = "Data-CampaignTestConfig-CampaignMapTesting-RoomConfig.asset";
constexpr size_t kTutorialRooms = 5;

}  // namespace

const WorldRoomConfigData* CampaignTable::GetWorldRoomConfigData(int worldId) const {
  return FindRow(roomConfigs, &WorldRoomConfigData::worldId, StoredId(worldId));
}

const WorldCampaignData* CampaignTable::GetCampaignDataById(int worldId) const {
  return FindRow(campaignDatas, &WorldCampaignData::worldId, StoredId(worldId));
}

const CampaignData& CampaignTable::GetCampaignData(int worldId, int roomIndex) const {
  // Both steps throw on a miss: `RequireRow` for the world and `at` for the slot.
  return RequireRow(campaignDatas, &WorldCampaignData::worldId, StoredId(worldId)).rooms.at(roomIndex);
}

const RoomConfigData* CampaignTable::GetRoomConfigData(int worldId, int roomIndex) const {
  const auto& rooms = RequireRow(roomConfigs, &WorldRoomConfigData::worldId, StoredId(worldId)).rooms;
  // Only an index past the end gives null; a negative one passes this test and makes `at` throw.
  return roomIndex < std::ssize(rooms) ? &rooms.at(roomIndex) : nullptr;
}

const RoomConfigData* CampaignTable::GetRandomRoomName(int worldId, int roomIndex,
                                                       const PlayedRooms& roomIgnores) const {
  // The slot gives only the type and difficulty; the map itself is drawn from the catalogue of the
  // same world. Null means that every fitting map has been played.
  const CampaignData& slot = GetCampaignData(worldId, roomIndex);
  return RequireRow(roomConfigs, &WorldRoomConfigData::worldId, StoredId(worldId))
      .GetRandomRoomNane(slot.roomType, slot.roomDifficulty, roomIgnores);
}

ItemPtr CampaignTable::GetCostEnergy(int gameMode) const {
  // The row is found by position, not by its `gameMode` field, which is why `CheckRules` demands
  // that the rows be numbered in order.
  return MakeItem(ItemType::Energy, costEnergyDatas.at(gameMode).costEnergy);
}

const GachaWorldConfig* CampaignTable::GetGachaWorldConfig(int worldId) const {
  return FindRow(GachaWorld, &GachaWorldConfig::worldId, StoredId(worldId));
}

const WorldFirstRewardStageConfig* CampaignTable::GetFirstReward(int worldId, int roomId) const {
  const int storedId = StoredId(worldId);
  for (const WorldFirstRewardConfig& world : FirstReward) {
    if (world.world_id != storedId) continue;
    // The search goes on after a miss, since a world's stages may be spread over several entries.
    if (const auto* stage = FindRow(world.stage, &WorldFirstRewardStageConfig::room_number, roomId)) return stage;
  }
  return nullptr;
}

const WorldRewardConfig* CampaignTable::GetWorldRewardConfig(int worldId) const {
  return FindRow(WorldReward, &WorldRewardConfig::worldId, StoredId(worldId));
}

int CampaignTable::WorldCount() const {
  return static_cast<int>(std::count_if(campaignDatas.begin(), campaignDatas.end(), [](const WorldCampaignData& world) {
    return world.worldId != kTutorialWorld;
  }));
}

void CampaignTable::CheckRules(TableRules& rules) const {
  rules.Unique("campaignDatas", campaignDatas, &WorldCampaignData::worldId);
  rules.Unique("roomConfigs", roomConfigs, &WorldRoomConfigData::worldId);
  rules.Covers("costEnergyDatas", costEnergyDatas, EnumValues<GameMode>().size());
  rules.Numbered("costEnergyDatas", costEnergyDatas, &CostEnergyData::gameMode);

  for (const WorldCampaignData& world : campaignDatas) {
    // The ids here come from the rows themselves, so they must not go through `StoredId` again.
    RequireRow(roomConfigs, &WorldRoomConfigData::worldId, world.worldId).CheckServes(world, rules);
    RequireRow(GachaWorld, &GachaWorldConfig::worldId, world.worldId).Check(rules);
    for (const CampaignData& slot : world.rooms) {
      // Comparing addresses finds the last slot, so `slot` has to stay a reference into `rooms`.
      rules.Require(slot.roomType != RoomType::Survival || &slot == &world.rooms.back(),
                    "the survival room of world {} has no exit, so it must come last", world.worldId);
    }
  }

  // A first reward is taken on leaving a room, and never in room 0.
  for (const WorldFirstRewardConfig& world : FirstReward) {
    const auto count = std::ssize(RequireRow(campaignDatas, &WorldCampaignData::worldId, world.world_id).rooms);
    for (const WorldFirstRewardStageConfig& stage : world.stage) {
      // With 10 rooms, 1 to 8 are allowed; the last room, 9, is refused like room 0.
      rules.Require(0 < stage.room_number && stage.room_number < count - 1,
                    "the first reward of room {} of world {} cannot be won", stage.room_number, world.world_id);
    }
  }
}

// An id without an entry stays as it is. Converting twice is wrong: if worlds 1 and 2 are swapped,
// 1 becomes 2, and a second pass would turn it back into 1.
int CampaignScriptableObject::StoredId(int worldId) const {
  const WorldOrder* order = FindRow(worldOrder, &WorldOrder::oldWorldId, worldId);
  return order ? order->worldId : worldId;
}

void CampaignScriptableObject::CheckRules(TableRules& rules) const {
  CampaignTable::CheckRules(rules);

  // The tutorial plays its maps by position.
  const WorldCampaignData* tutorial = GetCampaignDataById(kTutorialWorld);
  // The null test comes first, so a missing tutorial is reported like one of the wrong size.
  rules.Require(tutorial && tutorial->rooms.size() == kTutorialRooms, "the tutorial needs {} rooms", kTutorialRooms);

  // Callers' ids must run from 0 without gaps: with five worlds, 0 to 4 are looked up here, and an
  // id without rows makes `RequireRow` throw.
  for (int worldId = 0; worldId < WorldCount(); ++worldId) {
    // The last world shows as coming soon, and needs no name yet.
    if (worldId < WorldCount() - 1) rules.Text("campaign", fmt::format("world_name_{}", worldId));
    const auto count = std::ssize(RequireRow(campaignDatas, &WorldCampaignData::worldId, StoredId(worldId)).rooms);
    const auto& chests = RequireRow(WorldReward, &WorldRewardConfig::worldId, StoredId(worldId)).rewards;
    rules.Require(chests.size() == WorldRewardConfig::kChestCount, "world {} has {} chests", worldId, chests.size());
    rules.Numbered(fmt::format("the chests of world {}", worldId), chests, &WorldIndexRewardConfig::indexReward);
    for (const WorldIndexRewardConfig& chest : chests) {
      // A chest may name a room number equal to the count: with 20 rooms, 20 passes and 21 fails.
      rules.Require(chest.indexRoom <= count, "chest {} of world {} is out of reach", chest.indexReward, worldId);
    }
  }
}

CampaignTestConfig& CampaignTestConfig::Load() {
  // Loads and stores the table only while none is registered, so later calls return the same one
  // along with any edits.
  if (!GetDatabase<CampaignTestConfig>())
    ConfigUtils::Store(Assets::Load<CampaignTestConfig>(kTestTableKey), kTestTableKey);
  return *GetDatabase<CampaignTestConfig>();
}

WorldCampaignData& CampaignTestConfig::GetCampaignData(int worldId) {
  // The id is used unconverted, which agrees with the inherited lookups because this class keeps
  // the base `StoredId`.
  WorldCampaignData* world = FindRow(campaignDatas, &WorldCampaignData::worldId, worldId);
  return world ? *world : campaignDatas.emplace_back(worldId);
}
