#pragma once

#include <memory>
#include <vector>

#include "meta/star_event/event_star_exchange.h"
#include "meta/star_event/event_star_main_quest.h"
#include "platform/core/object.h"
#include "platform/core/ref.h"
#include "server/title/schedules.h"

class EventStarPackRuntime;
class IAPController;
class IGameData;
class QuestManager;
struct EventStarSeasonUserData;

/// One season of one kind of star event.
class EventStarController : public Object {
 public:
  explicit EventStarController(std::shared_ptr<const EventStarConfig> config);
  void Inject(Scope& scope) override;

  int ID() const { return Config->ID; }
  EventStarType CurrentType() const { return static_cast<EventStarType>(Config->ID); }
  EventStarSeasonUserData& UserData() const;
  /// In seconds; negative after the end.
  int64_t TimeRemain() const;
  bool IsActivatableEvent() const;

  /// Brings the player's record in step with the season, which may be another or over.
  void Init();
  /// While it runs: counts a login day, and starts the daily quests anew.
  void NewDay();

  const std::shared_ptr<const EventStarConfig> Config;
  EventStarMainQuestController MainQuest;
  EventStarExchangeController Exchanges;
  std::vector<std::shared_ptr<EventStarPackRuntime>> Packs;

 private:
  /// Ends its quests. What was claimed stays on record until another season begins, so that nothing pays twice.
  void DeactiveEvent();
  /// Starts the configured season in the player's record, or goes on with it.
  void TurnSeason(EventStarSeasonUserData& season) const;
  void Refresh();

  Ref<QuestManager> questManager;
  Ref<IGameData> gameData;
};

/// The star events that are on. The menu, the quests, the ads and the summons ask it which one runs, and it is harmless
/// while the back end has announced none.
class EventStarControllerCollection : public Object {
 public:
  void Inject(Scope& scope) override;

  /// Makes the controllers anew. The packs must be for sale already.
  void Init();
  void ReInit();
  /// Only the first call of a day does anything, unless another season has begun meanwhile.
  void NewDay();

  /// The first that runs, or null.
  std::shared_ptr<EventStarController> IsInEvent() const;
  /// Pays the stardust that such a summon or an ad brings while an event runs.
  void GrantBonus(std::string_view activity, const std::string& source) const;

 private:
  /// Whether one has begun that has no controller yet.
  bool HasNewSeason() const;

  std::vector<std::shared_ptr<EventStarController>> Controllers;
  bool hasSchedule = false;
  Ref<Scope> resolver;
};

/// The argument of the star event's windows.
struct EventStarDataSource {
  std::shared_ptr<EventStarController> Controller;
};
