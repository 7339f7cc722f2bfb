#pragma once

#include <vector>

#include "config/enums/event_types.h"
#include "domain/records/entry_list.h"

/// The progress of one quest.
struct QuestUserData {
  void Reset() { *this = {.Id = Id}; }

  int Id = 0;
  int Count = 0;
  bool Received = false;
  FIELDS(QuestUserData, Named("id", Id), Count, Received)
};

/// One list of quests.
struct QuestCategoryUserData {
  QuestUserData& GetQuestUserData(int id) { return quests.FindOrAdd(&QuestUserData::Id, id); }

  QuestCategoryType categoryType = QuestCategoryType::BattlePassDaily;
  int Id = 0;  // which event's list; 0 for a permanent one
  EntryList<QuestUserData> quests;
  FIELDS(QuestCategoryUserData, categoryType, Id, quests)
};

/// The progress of every quest.
struct QuestRoammingData {
  QuestCategoryUserData& GetQuestCategory(QuestCategoryType categoryType, int id) {
    return categorys.FindOrAdd(&QuestCategoryUserData::categoryType, categoryType, &QuestCategoryUserData::Id, id);
  }
  /// Takes the progress out of the lists of that type, whatever their id, and saves.
  void ClearQuestCategory(QuestCategoryType categoryType);
  /// The lists of that type as they are, for `PutBack` to put back in their place.
  std::vector<QuestCategoryUserData> ListsOf(QuestCategoryType categoryType) const;
  void PutBack(const std::vector<QuestCategoryUserData>& lists);

  EntryList<QuestCategoryUserData> categorys;
  FIELDS(QuestRoammingData, categorys)
};
