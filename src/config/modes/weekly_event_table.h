#pragma once

#include <optional>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/core/table.h"
#include "config/enums/game_mode.h"
#include "config/enums/hero_types.h"
#include "platform/assets/string_tables.h"

/// What a weekly event's bonus asks of the player.
ENUM(DungeonType, Hero, Equipment)

/// A dungeon world that favours the heroes of one element, or one weapon.
struct WeeklyEventConfig {
  /// `bonusValue` for a player who meets the event's rule, or else 0.
  float BonusFor(HeroElementalType heroElement, std::optional<int> weaponId) const;

  int eventId = 0;
  DungeonType dungeonType = DungeonType::Hero;
  int worldId = 0;
  int bonusId = 0;  // a HeroElementalType, -1 for every one; or the weapon's id
  float bonusValue = 0;
  LocalizedString eventName;
  FIELDS(WeeklyEventConfig, eventId, dungeonType, worldId, bonusId, bonusValue, eventName)
};

struct WeeklyEventAchievementReward {
  int eventId = 0;
  WorldDifficultyType worldDifficultyType = WorldDifficultyType::Easy;
  std::vector<BaseItemConfig> rewards;
  FIELDS(WeeklyEventAchievementReward, eventId, worldDifficultyType, rewards)
};

/// The weekly events and what each difficulty of them pays.
class WeeklyEventScriptableObject : public BaseDatabaseScriptableObject {
 public:
  static constexpr int BREAD_PER_SWEEP = 5;                         // energy
  static constexpr int WEEKLY_EVENT_SWEEP_CARD_DURATION = 2592000;  // seconds
  // Gems that come with the monthly and with the permanent sweep card.
  static constexpr int SWEEP_CARD_INSTANT_REWARD = 500;
  static constexpr int SWEEP_CARD_INSTANT_REWARD_1500 = 1500;

  /// The price of one run. All callers share the record, so none may change it.
  static const ItemPtr& BreadItem();
  static const ItemPtr& GetCostEnergy() { return BreadItem(); }

  void CheckRules(TableRules& rules) const override;

  /// Null on a miss.
  const WeeklyEventConfig* GetWeeklyEvent(int eventId) const;
  const WeeklyEventAchievementReward* GetAchievementReward(int eventId, WorldDifficultyType difficulty) const;

  std::vector<WeeklyEventConfig> weeklyEvent;
  std::vector<WeeklyEventAchievementReward> achievementReward;
  FIELDS(WeeklyEventScriptableObject, weeklyEvent, achievementReward)
};
