/*
 * Compares, draws and checks the maps that fill a world's slots. A draw gathers the maps of the
 * wanted kind, strikes out those already played and picks one of the rest. Played maps are matched
 * by value, not by address, so the checks insist that a catalogue has no twins and enough maps of
 * each kind.
 */
#include "config/campaign/room_records.h"

#include <algorithm>
#include <map>

#include "config/core/table_rules.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "platform/text/format.h"

bool RoomConfigData::Equals(const RoomDefinitionConfig* other) const {
  // The cast comes first because it also turns a null `other` into false before its fields are
  // read.
  return dynamic_cast<const RoomConfigData*>(other) && roomType == other->roomType &&
         roomDifficulty == other->roomDifficulty && worldName == other->worldName;
}

size_t std::hash<RoomConfigData>::operator()(const RoomConfigData& room) const {
  // Uses the same three fields as `Equals`, so equal rooms hash alike; a field added here must be
  // compared there too.
  const size_t kind = static_cast<size_t>(room.roomType) * 31 + static_cast<size_t>(room.roomDifficulty);
  return std::hash<std::string>()(room.worldName) * 31 + kind;
}

void BaseWorldData::CheckSlots(TableRules& rules) const {
  const RoomSlots slots = Rooms();
  rules.Require(!slots.empty(), "world {} has no rooms", worldId);
  for (size_t index = 0; index < slots.size(); ++index) {
    rules.Require(0 <= slots[index]->coinMin && slots[index]->coinMin <= slots[index]->coinMax,
                  "room {} of world {} has no range of coins", index, worldId);
  }
}

const RoomConfigData* WorldRoomConfigData::GetRandomRoomNane(RoomType roomType, RoomDifficulty roomDifficulty,
                                                             const PlayedRooms& ignoreItems) const {
  std::vector<const RoomConfigData*> candidates;
  for (const RoomConfigData& room : rooms) {
    if (room.roomType == roomType && room.roomDifficulty == roomDifficulty) candidates.push_back(&room);
  }
  // Each call shrinks `candidates` in place. Null entries match nothing and remove nothing.
  for (const RoomDefinitionConfig* ignored : ignoreItems) GetRoomConfigData(candidates, ignored);

  // The result points into `rooms`, so it holds only while that vector is unchanged.
  if (const auto* picked = MathUtils::Random(candidates)) return *picked;
  Debug::Log(Format("roomType {0}, roomDifficulty{1}", EnumName(roomType), EnumName(roomDifficulty)));
  return nullptr;
}

const RoomConfigData* WorldRoomConfigData::GetRoomConfigData(RoomType roomType, RoomDifficulty roomDifficulty) const {
  const auto room = std::ranges::find_if(rooms, [&](const RoomConfigData& map) {
    return map.roomType == roomType && map.roomDifficulty == roomDifficulty;
  });
  return room == rooms.end() ? nullptr : &*room;
}

std::vector<const RoomConfigData*>& WorldRoomConfigData::GetRoomConfigData(std::vector<const RoomConfigData*>& datas,
                                                                           const RoomDefinitionConfig* ignoreItem) {
  std::erase_if(datas, [&](const RoomConfigData* room) { return room->Equals(ignoreItem); });
  return datas;
}

void WorldRoomConfigData::CheckServes(const WorldCampaignData& world, TableRules& rules) const {
  world.CheckSlots(rules);
  // Twins would count as two maps below, yet playing one strikes both from the draw.
  rules.Unique(fmt::format("the catalogue of world {}", worldId), rooms, [](const RoomConfigData& room) {
    return std::tuple(room.roomType, room.roomDifficulty, room.worldName);
  });

  // Slots count up and maps count down, so a positive rest is the shortage: 5 slots and 3 maps
  // leave 2. Spare maps give a negative count, which is fine.
  std::map<std::pair<RoomType, RoomDifficulty>, int> lacking;
  for (const CampaignData& slot : world.rooms) ++lacking[{slot.roomType, slot.roomDifficulty}];
  for (const RoomConfigData& room : rooms) --lacking[{room.roomType, room.roomDifficulty}];
  for (const auto& [kind, count] : lacking) {
    rules.Require(count <= 0, "world {} needs {} more maps of type {} and difficulty {}", worldId, count, kind.first,
                  kind.second);
  }
}
