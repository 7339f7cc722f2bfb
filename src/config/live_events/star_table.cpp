/*
 * Indexes the star events' shop offers and purchase bonuses by event, and answers lookups for a
 * whole event or for one tier of it. Init has to run first, since the lookups by event and the
 * rules read the two indexes. Bonus rewards and main quests are searched in their lists directly.
 */
#include "config/live_events/star_table.h"

#include "config/core/table_rules.h"

REGISTER_TYPE(EventStarScriptableObject)

namespace {

// Keeps two misses apart: an event that was not found gives nullopt, while an event without rows
// in that tier gives an empty list. The pointers lead into the event's own Configs, so they hold
// only while that list stays unchanged.
template <class Row>
std::optional<std::vector<const Row*>> RowsOfTier(const EventStarRows<Row>* event, int tier) {
  if (!event) return std::nullopt;
  std::vector<const Row*> rows;
  for (const Row& row : event->Configs) {
    if (row.Tier == tier) rows.push_back(&row);
  }
  return rows;
}

}  // namespace

void EventStarScriptableObject::Init() {
  _cacheExchangeItem.Build(ExchangeItem, &EventStarExchangeExtendItemConfig::Type);
  _cacheExchangeBonusItem.Build(ExchangeBonusItem, &EventStarExchangeBonusExtendItemConfig::Type);
}

const EventStarBonusRewardType* EventStarScriptableObject::GetBonusRewardType(std::string_view type) const {
  return FindRow(BonusRewardItems, &EventStarBonusRewardType::Type, type);
}

const EventStarExchangeExtendItemConfig* EventStarScriptableObject::GetExchangeConfigEvent(EventStarType type) const {
  return _cacheExchangeItem.Find(type);
}

const EventStarExchangeBonusExtendItemConfig* EventStarScriptableObject::GetExchangeBonusConfigEvent(
    EventStarType type) const {
  return _cacheExchangeBonusItem.Find(type);
}

std::optional<std::vector<const EventStarExchangeTierConfig*>> EventStarScriptableObject::GetExchangeConfigEvent(
    EventStarType type, int tier) const {
  return RowsOfTier(GetExchangeConfigEvent(type), tier);
}

std::optional<std::vector<const EventStarExchangeBonusTierConfig*>>
EventStarScriptableObject::GetExchangeBonusConfigEvent(EventStarType type, int tier) const {
  return RowsOfTier(GetExchangeBonusConfigEvent(type), tier);
}

void EventStarScriptableObject::CheckRules(TableRules& rules) const {
  // Goes over the enum, not the rows, so that an event without a shop row is noticed too.
  for (const EventStarType type : EnumValues<EventStarType>()) {
    std::vector<ExchangeItemConfig> offers;
    for (const EventStarExchangeTierConfig& offer : _cacheExchangeItem.At(type).Configs) {
      // All tiers go into one list, so the shop's rules apply across them and not tier by tier.
      offers.push_back(offer.Exchange);
      // With offers in tiers 1 and 2 but a bonus for tier 1 only, tier 2 is reported. A bonus for
      // a tier without offers passes.
      rules.Require(
          FindRow(_cacheExchangeBonusItem.At(type).Configs, &EventStarExchangeBonusTierConfig::Tier, offer.Tier),
          "tier {} of {} has no bonus", offer.Tier, type);
    }
    CheckExchangeShop(fmt::format("the shop of {}", type), offers, rules);
    rules.Ascending(fmt::format("the main quest of {}", type),
                    RequireRow(MainQuest, &EventStarMainQuestConfig::Type, type).Configs,
                    &EventStarMainQuestMiletoneConfigs::Milestone);
  }
}
