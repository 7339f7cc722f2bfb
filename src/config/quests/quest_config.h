#pragma once

#include <string>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/enums/event_types.h"
#include "config/quests/quest_types.h"
#include "platform/assets/string_tables.h"

/// Something to do `count` times for a reward.
struct BaseQuestConfig {
  virtual ~BaseQuestConfig() = default;

  /// A count as the player reads it: levels are stored from 0 but shown from 1.
  int ShownCount(int stored) const;
  int GetCountUI() const { return ShownCount(count); }
  std::string GetDescription() const;

  int questId = 0;
  QuestType questType = QuestType::PlayCampaign;
  int value = 0;  // what the type is narrowed to: a hero, an element, an event, a rarity
  int count = 0;
  LocalizedString title;
  LocalizedString description;  // {0} is the target and {1} names `value`
  std::vector<BaseItemConfig> rewards;
  FIELDS(BaseQuestConfig, questId, questType, value, count, title, description, rewards)
};

/// A daily or a season quest of the battle pass.
struct BattlePassQuestConfig : BaseQuestConfig {
  int slot = 0;  // the slot that a daily quest can fill; the day from which a season quest is offered
  bool isPremium = false;
  std::string icon;
  std::string background;
  FIELDS(BattlePassQuestConfig, slot, isPremium, icon, background)
};

/// A quest with a shortcut to where it is done.
struct GotoableQuestConfig : BaseQuestConfig {
  GotoType goNow = GotoType::MainMenu;
  FIELDS(GotoableQuestConfig, goNow)
};

struct SevenDayQuestConfig : GotoableQuestConfig {
  int day = 0;
  FIELDS(SevenDayQuestConfig, day)
};

struct BaseEventStarQuestConfig : GotoableQuestConfig {
  QuestCategoryType category = QuestCategoryType::EventStarDaily;
  FIELDS(BaseEventStarQuestConfig, category)
};

/// The quests of one star event.
struct BaseEventStarQuestCategory {
  EventStarType event = EventStarType::HeroStarEvent;
  std::vector<BaseEventStarQuestConfig> config;
  FIELDS(BaseEventStarQuestCategory, event, config)
};

/// A chest that opens with so many quest points.
struct ChestMilestoneConfig {
  int chestId = 0;
  int point = 0;
  BaseItemConfig reward;
  FIELDS(ChestMilestoneConfig, chestId, point, reward)
};
