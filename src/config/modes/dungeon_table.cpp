/*
 * Serves the event worlds from plain row lists that are searched by world id on each call. A
 * random room is drawn in two steps: the slot at the given position supplies a room type and
 * difficulty, and the world's room pool then picks a match, taking account of the rooms already
 * played. CheckRules ties the lists together, so that a world with slots also has a pool and a
 * gacha row for each listed difficulty.
 */
#include "config/modes/dungeon_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(DungeonScriptableObject)

const WorldRoomConfigData* DungeonScriptableObject::GetWorldRoomConfigData(int worldId) const {
  return FindRow(roomConfig, &WorldRoomConfigData::worldId, worldId);
}

const WorldCampaignData* DungeonScriptableObject::GetCampaignData(int worldId) const {
  return FindRow(dungeonDatas, &WorldCampaignData::worldId, worldId);
}

const CampaignData& DungeonScriptableObject::GetCampaignData(int worldId, int roomIndex) const {
  // The position counts from 0, and `at` throws past the end, so a bad index never yields null as
  // the overload above can.
  return RequireRow(dungeonDatas, &WorldCampaignData::worldId, worldId).rooms.at(roomIndex);
}

const RoomConfigData* DungeonScriptableObject::GetRandomRoomName(int worldId, int roomIndex,
                                                                 const PlayedRooms& roomIgnores) const {
  const CampaignData& slot = GetCampaignData(worldId, roomIndex);
  return RequireRow(roomConfig, &WorldRoomConfigData::worldId, worldId)
      .GetRandomRoomNane(slot.roomType, slot.roomDifficulty, roomIgnores);
}

const GachaDungeonConfig* DungeonScriptableObject::GetGachaWorldConfig(int worldId,
                                                                       WorldDifficultyType difficulty) const {
  // World and difficulty identify a row only together; the world id alone would match whichever
  // difficulty comes first.
  const auto keyOf = [](const GachaDungeonConfig& row) { return std::pair(row.worldId, row.difficulty); };
  return FindRow(GachaWorld, keyOf, std::pair(worldId, difficulty));
}

void DungeonScriptableObject::CheckRules(TableRules& rules) const {
  rules.Unique("dungeonDatas", dungeonDatas, &WorldCampaignData::worldId);
  // The enum value serves as a position, so the list needs one row more than the highest value.
  rules.Covers("statEnemyDifficulty", statEnemyDifficulty, static_cast<size_t>(WorldDifficultyType::Nightmare) + 1);
  rules.Numbered("statEnemyDifficulty", statEnemyDifficulty, &IncreaseStatEnemyDifficulty::difficulty);
  for (const GachaDungeonConfig& boxes : GachaWorld) boxes.Check(rules);

  for (const WorldCampaignData& world : dungeonDatas) {
    RequireRow(roomConfig, &WorldRoomConfigData::worldId, world.worldId).CheckServes(world, rules);
    for (const IncreaseStatEnemyDifficulty& level : statEnemyDifficulty) {
      rules.Require(GetGachaWorldConfig(world.worldId, level.difficulty), "GachaWorld lacks world {} at {}",
                    world.worldId, level.difficulty);
    }
  }
}
