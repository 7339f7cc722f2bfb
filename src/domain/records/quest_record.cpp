#include "domain/records/quest_record.h"

#include "domain/player/player_data.h"

REGISTER_TYPE(QuestRoammingData)

void QuestRoammingData::ClearQuestCategory(QuestCategoryType categoryType) {
  for (QuestCategoryUserData& category : categorys) {
    if (category.categoryType == categoryType) category.quests.clear();
  }
  PlayerData::Manager().QuestRoammingData.Save();
}
