/*
 * Resets, copies out and puts back the quest lists of one type. `ListsOf` hands out copies, so a
 * later reset of the record leaves them untouched, and `PutBack` writes them over the present
 * progress.
 */
#include "domain/records/quest_record.h"

#include <algorithm>
#include <iterator>

#include "domain/player/player_data.h"

REGISTER_TYPE(QuestRoammingData)

void QuestRoammingData::ClearQuestCategory(QuestCategoryType categoryType) {
  for (QuestCategoryUserData& category : categorys) {
    // Several lists can share a type under different ids, so the search goes on after a match.
    if (category.categoryType != categoryType) continue;
    // Whoever shows the quests still holds them.
    for (QuestUserData& quest : category.quests) quest.Reset();
  }
  PlayerData::Manager().QuestRoammingData.Save();
}

std::vector<QuestCategoryUserData> QuestRoammingData::ListsOf(QuestCategoryType categoryType) const {
  std::vector<QuestCategoryUserData> lists;
  std::ranges::copy_if(categorys, std::back_inserter(lists),
                       [&](const QuestCategoryUserData& list) { return list.categoryType == categoryType; });
  return lists;
}

void QuestRoammingData::PutBack(const std::vector<QuestCategoryUserData>& lists) {
  for (const QuestCategoryUserData& list : lists) {
    QuestCategoryUserData& present = GetQuestCategory(list.categoryType, list.Id);
    // Overwrites quest by quest, so one that the copies lack keeps its present progress.
    for (const QuestUserData& quest : list.quests) present.GetQuestUserData(quest.Id) = quest;
  }
  PlayerData::Manager().QuestRoammingData.Save();
}
