/*
 * Builds the quests of a star event while its config is active, wipes their progress otherwise,
 * and rebuilds them for each new config.
 */
#include "meta/quests/event_star_quest.h"

#include "config/enums/feature.h"
#include "ui/framework/features/feature_checks.h"

void EventStarQuest::SetConfig(const EventStarConfig& config) {
  data = config;
  Id = EventStarDaily.Id = config.ID;
}

void EventStarQuest::Init() {
  if (!data.IsActiveEvent()) return EventStarDaily.ResetQuests();
  EventStarDaily.SetData(Utils::IsUnlockFeature(EFeature::EventStar), Id);
}

void EventStarQuest::NextDay() {
  if (data.IsActiveEvent()) EventStarDaily.ResetQuests();
}

void EventStarQuestRuntime::SetConfig(const EventStarConfig& config) {
  ConfigServer = config;
  // Has to come first, because Init would keep quests that are already built.
  QuestRuntime.Clear();
  QuestRuntime.SetConfig(config);
  QuestRuntime.Init();
}
