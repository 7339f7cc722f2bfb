#pragma once

#include <cstdint>
#include <vector>

#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/quest_record.h"

namespace Periods {

/// `Begins` for lists of quests, whose progress belongs to their day or week as the other parts do.
template <class... Parts>
bool BeginsQuests(QuestCategoryType kind, int64_t& end, int64_t latest, Parts&... parts) {
  if (IsRunning(end, latest)) return false;
  QuestRoammingData& quests = *PlayerData::Manager().QuestRoammingData;
  std::vector<QuestCategoryUserData> lists = quests.ListsOf(kind);
  const bool isNew = Begins(EnumName(kind), end, latest, lists, parts...);
  if (!isNew) quests.PutBack(lists);
  return isNew;
}

}  // namespace Periods
