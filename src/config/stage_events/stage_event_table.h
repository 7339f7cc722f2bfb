#pragma once

#include <string>
#include <vector>

#include "config/ads/mega_ads_table.h"
#include "config/campaign/room_records.h"
#include "config/core/table.h"
#include "config/equipment/passive_preset_table.h"
#include "config/stage_events/bounty_wheels.h"

/// What a cleared room can turn into. `None` is the weight of nothing happening.
ENUM(EEventInGame, Devil, Valkyrie, ResourceBountyHunt, BuffBountyHunt, None)
ENUM(ValkyrieType, Slash, Flourish, Soul, Mind, Celerity, Revival, Valhala)

/// An event's weight in one kind of room.
struct RoomTypeRate {
  RoomType roomType = RoomType::A;
  RoomDifficulty roomDifficulty = RoomDifficulty::Easy;
  float rate = 0;
  FIELDS(RoomTypeRate, roomType, roomDifficulty, rate)
};

/// What an event is, wherever it happens.
struct GameEventStageInfo {
  int id = 0;
  EEventInGame eventType = EEventInGame::Devil;
  std::string path;    // the key of its figure's template
  int runTrigger = 0;  // the campaign runs that the player must have behind them
  std::string title;
  std::string description;
  FIELDS(GameEventStageInfo, id, eventType, path, runTrigger, title, description)
};

struct GameEventStageConfig : GameEventStageInfo {
  /// Gives the first row for that kind of room, or null.
  bool IsForRoom(RoomType roomType, RoomDifficulty roomDifficulty, const RoomTypeRate*& rate) const;

  std::vector<RoomTypeRate> roomTypes;
  FIELDS(GameEventStageConfig, roomTypes)
};

/// A candidate for one room.
struct GameEventStageQueryResult : GameEventStageInfo {
  float rate = 0;
};

struct GameEventRuntimeConfig {
  int id = 0;
  FIELDS(GameEventRuntimeConfig, id)
};

struct ValkyrieGameEventRuntimeConfig : GameEventRuntimeConfig {
  int boonCount = 0;  // blessings offered at once
  FIELDS(ValkyrieGameEventRuntimeConfig, boonCount)
};

struct DevilGameEventRuntimeConfig : GameEventRuntimeConfig {
  float hpLose = 0;  // the fraction of maximum health that the contract costs
  std::vector<int> boonIds;
  FIELDS(DevilGameEventRuntimeConfig, hpLose, boonIds)
};

/// One of the valkyrie's blessings.
struct ValkyrieBoonConfig {
  PassiveRarityConfig GetRarity(ItemRarity rarity) const { return EntryOf(configs, rarity); }
  PassiveRarityConfig GetRarity(ItemRarity rarity, bool create) { return EntryOf(configs, rarity, create); }
  bool HasRarity(ItemRarity rarity) const { return FindRow(configs, &PassiveRarityConfig::rarity, rarity); }

  int id = 0;        // a ValkyrieType
  std::string path;  // the key of its passive's template
  std::string name;  // its icon is "Event_" and this
  StableList<PassiveRarityConfig> configs;
  FIELDS(ValkyrieBoonConfig, id, path, name, configs)
};

/// The figures that may appear in a cleared campaign room, and what they offer.
class GameEventStageScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Null on a miss.
  const GameEventStageConfig* GetConfig(int id) const { return events.Find(id); }
  const ValkyrieBoonConfig* GetValkyrieBoonConfig(int id) const { return blessings.Find(id); }
  /// In table order. A `None` event is a candidate everywhere, with the weight of its first row.
  std::vector<GameEventStageQueryResult> GetEventsForRoom(RoomType roomType, RoomDifficulty roomDifficulty) const;

  std::vector<GameEventStageConfig> EventConfigs;
  // Only the first row of these two counts.
  std::vector<ValkyrieGameEventRuntimeConfig> ValkyrieEventConfig;
  std::vector<DevilGameEventRuntimeConfig> DevilEventConfig;
  // By the position of the campaign world's stored id.
  std::vector<BuffResourceHuntGameEventRuntimeConfig> ResourceHuntConfig;
  std::vector<BuffHuntGameEventRuntimeConfig> BuffHuntConfig;
  std::vector<RarityRateConfig> ValkyriteRateConfig;
  std::vector<ValkyrieBoonConfig> ValkyrieBoon;
  FIELDS(GameEventStageScriptableObject, EventConfigs, ValkyrieEventConfig, DevilEventConfig, ResourceHuntConfig,
         BuffHuntConfig, ValkyriteRateConfig, ValkyrieBoon)

 private:
  void CheckWheels(TableRules& rules) const;
  void CheckBlessings(TableRules& rules) const;

  RowIndex<int, GameEventStageConfig> events{Duplicates::KeepFirst};
  RowIndex<int, ValkyrieBoonConfig> blessings{Duplicates::KeepFirst};
};
