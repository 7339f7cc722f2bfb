#pragma once

#include <string>
#include <vector>

#include "platform/data/fields.h"

class TableRules;

/// A room's category. A slot plays only maps of its own category and difficulty.
ENUM(RoomType, A, B, C, Angel, Start, D, E, F, G, H, Survival)
ENUM(RoomDifficulty, Easy, Normal, Boss, Cheat, Free, Easy2, Easy3)

/// What every record of a room says.
struct RoomDefinitionConfig {
  RoomDefinitionConfig() = default;
  RoomDefinitionConfig(const RoomDefinitionConfig&) = default;
  RoomDefinitionConfig& operator=(const RoomDefinitionConfig&) = default;
  virtual ~RoomDefinitionConfig() = default;

  /// A copy to change for one run. Throws std::bad_cast when the record is no T.
  template <class T>
  T Clone() const {
    return dynamic_cast<const T&>(*this);
  }

  RoomType roomType = RoomType::A;
  RoomDifficulty roomDifficulty = RoomDifficulty::Easy;
  std::string worldName;  // the key of the room's template
  FIELDS(RoomDefinitionConfig, roomType, roomDifficulty, worldName)
};

/// One map of a world's catalogue.
struct RoomConfigData final : RoomDefinitionConfig {
  /// By value, and never to a record of another kind.
  bool Equals(const RoomDefinitionConfig* other) const;
  bool operator==(const RoomConfigData& other) const { return Equals(&other); }
  FIELDS(RoomConfigData)
};

template <>
struct std::hash<RoomConfigData> {
  size_t operator()(const RoomConfigData& room) const;
};

/// The maps that a run has played so far. Null entries are allowed.
using PlayedRooms = std::vector<const RoomDefinitionConfig*>;

/// One slot of a world: which kind of room is played there, what it pays and how strong its enemies are.
struct CampaignData : RoomDefinitionConfig {
  int rewardExp = 0;                  // for the hero, in this run
  float enemyHpIncreaseRate = 0;      // percent
  float enemyDamageIncreaseRate = 0;  // percent
  int accountExp = 0;
  int coinMin = 0;
  int coinMax = 0;  // included
  bool canGachaBox = false;
  int gemMax = 0;  // the room drops no gems once the run has collected this many
  FIELDS(CampaignData, rewardExp, enemyHpIncreaseRate, enemyDamageIncreaseRate, accountExp, coinMin, coinMax,
         canGachaBox, gemMax)
};

/// A world's slots in play order, whatever their exact type.
using RoomSlots = std::vector<const CampaignData*>;

/// A world of any mode.
struct BaseWorldData {
  BaseWorldData() = default;
  BaseWorldData(const BaseWorldData&) = default;
  BaseWorldData& operator=(const BaseWorldData&) = default;
  virtual ~BaseWorldData() = default;

  virtual RoomSlots Rooms() const { return {}; }
  /// The rules that every mode's slots obey.
  void CheckSlots(TableRules& rules) const;

  int worldId = 0;
  FIELDS(BaseWorldData, worldId)

 protected:
  static RoomSlots SlotsOf(const auto& rooms) {
    RoomSlots slots;
    for (const CampaignData& room : rooms) slots.push_back(&room);
    return slots;
  }
};

/// A campaign or dungeon world.
struct WorldCampaignData : BaseWorldData {
  WorldCampaignData() = default;
  explicit WorldCampaignData(int id) { worldId = id; }

  RoomSlots Rooms() const override { return SlotsOf(rooms); }

  std::vector<CampaignData> rooms;
  FIELDS(WorldCampaignData, rooms)
};

/// The maps from which a world's slots are filled.
struct WorldRoomConfigData {
  WorldRoomConfigData() = default;
  explicit WorldRoomConfigData(int id) : worldId(id) {}

  /// A random map of that kind that is not among the ignored; null when none is left.
  const RoomConfigData* GetRandomRoomNane(RoomType roomType, RoomDifficulty roomDifficulty,
                                          const PlayedRooms& ignoreItems) const;
  /// The first map of that kind, or null.
  const RoomConfigData* GetRoomConfigData(RoomType roomType, RoomDifficulty roomDifficulty) const;
  /// Removes every map that equals `ignoreItem`.
  static std::vector<const RoomConfigData*>& GetRoomConfigData(std::vector<const RoomConfigData*>& datas,
                                                               const RoomDefinitionConfig* ignoreItem);

  /// A run never repeats a map, so there must be as many of each kind as the world has slots for it.
  void CheckServes(const WorldCampaignData& world, TableRules& rules) const;

  int worldId = 0;
  std::vector<RoomConfigData> rooms;
  FIELDS(WorldRoomConfigData, worldId, rooms)
};
