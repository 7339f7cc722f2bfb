#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "config/core/table.h"
#include "config/enums/event_types.h"
#include "config/rewards/reward_lists.h"
#include "platform/assets/string_tables.h"

/// An offer in one tier of a star event's shop.
struct EventStarExchangeTierConfig {
  int Tier = 0;
  ExchangeExtendItemConfig Exchange;
  FIELDS(EventStarExchangeTierConfig, Tier, Exchange)
};

/// What comes on top of every purchase in a tier.
struct EventStarExchangeBonusTierConfig {
  int Tier = 0;
  BaseItemConfig Bonus;
  FIELDS(EventStarExchangeBonusTierConfig, Tier, Bonus)
};

/// A step of the main quest.
struct EventStarMainQuestMiletoneConfigs {
  int Milestone = 0;
  std::vector<BaseItemConfig> Rewards;
  FIELDS(EventStarMainQuestMiletoneConfigs, Milestone, Rewards)
};

/// The rows of one of the four events.
template <class Row>
struct EventStarRows {
  EventStarType Type = EventStarType::HeroStarEvent;
  std::vector<Row> Configs;
  FIELDS(EventStarRows, Type, Configs)
};

using EventStarExchangeExtendItemConfig = EventStarRows<EventStarExchangeTierConfig>;
using EventStarExchangeBonusExtendItemConfig = EventStarRows<EventStarExchangeBonusTierConfig>;
using EventStarMainQuestConfig = EventStarRows<EventStarMainQuestMiletoneConfigs>;

/// What a summon or an ad pays extra while an event runs.
struct EventStarBonusRewardType {
  static constexpr char Gacha[] = "Gacha";
  static constexpr char Ads[] = "Ads";

  std::string Type;
  BaseItemConfig Reward;
  LocalizedString Localize;
  FIELDS(EventStarBonusRewardType, Type, Reward, Localize)
};

/// The shops and main quests of the star events. Their other quests and their packs are in the quest and shop tables.
class EventStarScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Null on a miss.
  const EventStarBonusRewardType* GetBonusRewardType(std::string_view type) const;
  const EventStarExchangeExtendItemConfig* GetExchangeConfigEvent(EventStarType type) const;
  const EventStarExchangeBonusExtendItemConfig* GetExchangeBonusConfigEvent(EventStarType type) const;
  /// One tier's rows; no list at all when the event has none.
  std::optional<std::vector<const EventStarExchangeTierConfig*>> GetExchangeConfigEvent(EventStarType type,
                                                                                        int tier) const;
  std::optional<std::vector<const EventStarExchangeBonusTierConfig*>> GetExchangeBonusConfigEvent(EventStarType type,
                                                                                                  int tier) const;

  std::vector<EventStarExchangeExtendItemConfig> ExchangeItem;
  std::vector<EventStarExchangeBonusExtendItemConfig> ExchangeBonusItem;
  std::vector<EventStarBonusRewardType> BonusRewardItems;
  std::vector<EventStarMainQuestConfig> MainQuest;
  FIELDS(EventStarScriptableObject, ExchangeItem, ExchangeBonusItem, BonusRewardItems, MainQuest)

 private:
  RowIndex<EventStarType, EventStarExchangeExtendItemConfig> _cacheExchangeItem{Duplicates::KeepFirst};
  RowIndex<EventStarType, EventStarExchangeBonusExtendItemConfig> _cacheExchangeBonusItem{Duplicates::KeepFirst};
};
