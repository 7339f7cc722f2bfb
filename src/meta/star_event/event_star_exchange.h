#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/enums/event_types.h"
#include "meta/live_events/exchange_item.h"

struct EventStarExchangeUserData;

/// A tier of a star event's exchange. Any purchase in it opens the next tier, and brings the tier's bonus.
class EventStarExchangeTierRuntime {
 public:
  EventStarExchangeTierRuntime(int tier, EventStarType type);

  bool IsUnlock() const;
  /// Whether the tier is open and the player can buy anything in it.
  bool CanExchange() const;
  /// Tells what opens a tier.
  static std::string TextOfLock(int tier);

  const int tier;
  const EventStarType type;
  std::vector<std::shared_ptr<ExchangeItemController>> Exchanges;

 private:
  const EventStarExchangeUserData& entry;
};

/// The exchange of one kind of star event, for a season.
class EventStarExchangeController {
 public:
  explicit EventStarExchangeController(EventStarType type) : type(type) {}

  /// Builds the tiers, once.
  void Init();
  /// Null when there is no such tier.
  std::shared_ptr<EventStarExchangeTierRuntime> GetTier(int tier) const;
  /// In any tier.
  bool CanExchange() const;
  bool CanExchange(int tier) const;

  std::vector<std::shared_ptr<EventStarExchangeTierRuntime>> TierExchanges;

 private:
  EventStarType type;
};
