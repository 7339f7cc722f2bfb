/*
 * Finds which events a cleared room can turn into, and checks the table that describes them. Init
 * indexes the events and blessings by id for the two lookups by id, while GetEventsForRoom walks
 * the event list itself and returns candidates with their weights, leaving the draw to the caller.
 * CheckRules checks the events and the devil's contract, then hands the wheels and blessings to
 * its two helpers.
 */
#include "config/stage_events/stage_event_table.h"

#include <algorithm>

#include "config/campaign/campaign_table.h"
#include "config/core/row_queries.h"
#include "config/core/table_rules.h"
#include "platform/text/number_text.h"

REGISTER_TYPE(GameEventStageScriptableObject)

bool GameEventStageConfig::IsForRoom(RoomType roomType, RoomDifficulty roomDifficulty,
                                     const RoomTypeRate*& rate) const {
  // Type and difficulty are compared as a pair, so a row for the right type but another difficulty
  // does not match.
  const auto kindOf = [](const RoomTypeRate& row) { return std::pair(row.roomType, row.roomDifficulty); };
  rate = FindRow(roomTypes, kindOf, std::pair(roomType, roomDifficulty));
  return rate;
}

// GetConfig and GetValkyrieBoonConfig answer from these indexes, so they need Init to have run
// after the rows were loaded.
void GameEventStageScriptableObject::Init() {
  events.Build(EventConfigs, &GameEventStageConfig::id);
  blessings.Build(ValkyrieBoon, &ValkyrieBoonConfig::id);
}

std::vector<GameEventStageQueryResult> GameEventStageScriptableObject::GetEventsForRoom(
    RoomType roomType, RoomDifficulty roomDifficulty) const {
  std::vector<GameEventStageQueryResult> candidates;
  for (const GameEventStageConfig& event : EventConfigs) {
    const RoomTypeRate* row = nullptr;
    if (event.eventType == EEventInGame::None) {
      // The event fills only the GameEventStageInfo part of the result, so its room rows are left
      // behind. A `None` event without rows throws here.
      candidates.push_back({event, event.roomTypes.at(0).rate});
    } else if (event.IsForRoom(roomType, roomDifficulty, row)) {
      candidates.push_back({event, row->rate});
    }
  }
  return candidates;
}

void GameEventStageScriptableObject::CheckRules(TableRules& rules) const {
  rules.Covers("EventConfigs", EventConfigs, EnumValues<EEventInGame>().size());
  rules.Numbered("EventConfigs", EventConfigs, &GameEventStageConfig::id);
  for (const GameEventStageConfig& event : EventConfigs) {
    // Keeps ids equal to the enum values, so an event kind cast to int can serve as the id for
    // GetConfig.
    rules.Require(event.id == static_cast<int>(event.eventType), "event {} is of the kind {}", event.id,
                  event.eventType);
    rules.Drawable(fmt::format("event {}", event.id), event.roomTypes, &RoomTypeRate::rate);
    if (event.eventType == EEventInGame::None) continue;
    rules.Text(event.title);
    rules.Text(event.description);
  }

  const DevilGameEventRuntimeConfig& devil = DevilEventConfig.at(0);
  // Both ends are excluded: 0 would make the contract free and 1 would cost all of maximum health,
  // while 0.3 passes.
  rules.Require(0 < devil.hpLose && devil.hpLose < 1, "hpLose is a fraction, not {}", devil.hpLose);
  rules.Covers("boonIds", devil.boonIds, 1);
  CheckWheels(rules);
  CheckBlessings(rules);
}

void GameEventStageScriptableObject::CheckWheels(TableRules& rules) const {
  // The number of wheels follows the campaign table, so adding a world there calls for a new wheel
  // in both lists.
  const int worlds = GetDatabase<CampaignScriptableObject>()->WorldCount();
  const auto check = [&]<class Slice>(std::string_view list, const std::vector<BountyWheel<Slice>>& wheels) {
    rules.Covers(list, wheels, worlds);
    rules.Numbered(list, wheels, &BountyWheel<Slice>::worldId);
    for (const BountyWheel<Slice>& wheel : wheels) rules.Drawable(list, wheel.Config, &Slice::rate);
  };
  check("ResourceHuntConfig", ResourceHuntConfig);
  check("BuffHuntConfig", BuffHuntConfig);

  for (const BuffHuntGameEventRuntimeConfig& wheel : BuffHuntConfig) {
    for (const BuffBountyHuntLuckyWheelItem& slice : wheel.Config) {
      rules.Text(slice.title);
      rules.Text(slice.description);
      // Reads as "if it heals, its data must parse": any other kind passes at once, and a
      // RandomBoon slice's data is not parsed at all.
      rules.Require(slice.name != BuffBountyHuntType::Heal || TryParse<float>(slice.data), "cannot heal {}",
                    slice.data);
      rules.Require(slice.name != BuffBountyHuntType::Exp || TryParse<int>(slice.data), "cannot learn {}", slice.data);
    }
  }
}

void GameEventStageScriptableObject::CheckBlessings(TableRules& rules) const {
  rules.Covers("ValkyrieBoon", ValkyrieBoon, EnumValues<ValkyrieType>().size());
  rules.Numbered("ValkyrieBoon", ValkyrieBoon, &ValkyrieBoonConfig::id);
  for (const ValkyrieBoonConfig& blessing : ValkyrieBoon) {
    for (const PassiveRarityConfig& entry : blessing.configs) {
      rules.Text(entry.localized_title);
      rules.Text(entry.localized_desc);
    }
  }

  rules.Drawable("ValkyriteRateConfig", ValkyriteRateConfig, &RarityRateConfig::rate);
  for (const RarityRateConfig& row : ValkyriteRateConfig) {
    rules.Require(row.rarity > ItemRarity::Common, "the valkyrie's reel starts at Uncommon");
    // A run holds only one extra life, so the offer must be full without it.
    const auto offered = std::ranges::count_if(ValkyrieBoon, [&](const ValkyrieBoonConfig& blessing) {
      return blessing.id != static_cast<int>(ValkyrieType::Valhala) && blessing.HasRarity(row.rarity);
    });
    // With a boonCount of 3, a rarity held by Valhala and two other blessings counts as 2 and is
    // refused.
    rules.Require(offered >= ValkyrieEventConfig.at(0).boonCount, "there are only {} {} blessings", offered,
                  row.rarity);
  }
}
