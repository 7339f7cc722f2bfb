#pragma once

#include <optional>

#include "meta/quests/category_quest_runtime.h"
#include "server/title/schedules.h"

/// The quests of one star event.
class EventStarQuest {
 public:
  void SetConfig(const EventStarConfig& config);
  /// Builds the quests, or wipes their progress if the event is not running.
  void Init();
  void Clear() { EventStarDaily.Clear(); }
  void EndSeason() { EventStarDaily.ResetQuests(); }
  void NextDay();

  int Id = 0;
  CategoryQuestRuntime EventStarDaily{QuestCategoryType::EventStarDaily};
  EventStarConfig data;
};

/// Keeps the star quests in step with whichever star event is running.
class EventStarQuestRuntime {
 public:
  EventStarQuestRuntime() = default;
  explicit EventStarQuestRuntime(const EventStarConfig& config) { SetConfig(config); }

  /// Builds the quests anew.
  void SetConfig(const EventStarConfig& config);
  CategoryQuestRuntime& GetQuests() { return QuestRuntime.EventStarDaily; }
  void EndSeason() { QuestRuntime.EndSeason(); }
  void NextDay() { QuestRuntime.NextDay(); }
  void Clear() { QuestRuntime.Clear(); }

  EventStarQuest QuestRuntime;
  std::optional<EventStarConfig> ConfigServer;
};
