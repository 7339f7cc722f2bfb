#pragma once

#include <cstdint>

#include "config/enums/event_types.h"
#include "domain/records/value_user_data.h"

/// One tier of a star event's exchange shop.
struct EventStarExchangeUserData {
  ValueUserData& Get(int id) { return Exchanges.Get(id); }

  int Tier = 0;
  bool IsUnlock = false;
  ValueList Exchanges;  // by item: how often it was taken
  FIELDS(EventStarExchangeUserData, Tier, IsUnlock, Exchanges)
};

/// This season's progress in one kind of star event.
struct EventStarSeasonUserData {
  /// Starts a season, with only the first tier open. The count of login days carries over.
  void CheckAndResetEvent(int64_t seasionId);
  void UnlockExchangeTier(int tier) { GetExchangeUserData(tier).IsUnlock = true; }
  EventStarExchangeUserData& GetExchangeUserData(int tier) {
    return ExchangeItems.FindOrAdd(&EventStarExchangeUserData::Tier, tier);
  }
  ValueUserData& GetExchangeUserData(int tier, int id) { return GetExchangeUserData(tier).Get(id); }
  ValueUserData& GetBundleUserData(int id) { return PackItems.Get(id); }
  ValueUserData& GetMainQuestUserData(int id) { return MainQuests.Get(id); }

  EventStarType Type = EventStarType::HeroStarEvent;
  int64_t SeasonId = -1;
  EntryList<EventStarExchangeUserData> ExchangeItems;
  ValueList PackItems;   // by pack: how often it was bought, and when that count starts again
  ValueList MainQuests;  // by position: how often it was claimed
  int64_t TimeStartEvent = 0;
  int amountDailyLogin = 1;
  int CurrentLoopMainQuests = 0;
  FIELDS(EventStarSeasonUserData, Type, SeasonId, ExchangeItems, PackItems, MainQuests, TimeStartEvent,
         amountDailyLogin, CurrentLoopMainQuests)
};

/// Whether a star event's popup was shown today.
struct EventStarOpenPopup {
  bool IsShowInDay = false;
  EventStarType Type = EventStarType::HeroStarEvent;
  FIELDS(EventStarOpenPopup, IsShowInDay, Type)
};

/// The player's progress in the star events.
struct EventStarRoammingData {
  EventStarSeasonUserData& GetEvent(EventStarType type) {
    return Events.FindOrAdd(&EventStarSeasonUserData::Type, type);
  }
  /// Whether its popup was shown today.
  bool IsOpenEvent(EventStarType type) { return Popup(type).IsShowInDay; }
  void OpenEvent(EventStarType type) { Popup(type).IsShowInDay = true; }
  void NextDay();

  int64_t timeRefreshDay = 0;
  EntryList<EventStarSeasonUserData> Events;
  EntryList<EventStarOpenPopup> OpenEvents;

 private:
  EventStarOpenPopup& Popup(EventStarType type) { return OpenEvents.FindOrAdd(&EventStarOpenPopup::Type, type); }

  FIELDS(EventStarRoammingData, timeRefreshDay, Events, OpenEvents)
};
