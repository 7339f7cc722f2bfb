#include "domain/records/quest_record.h"

#include "domain/player/player_data.h"

REGISTER_TYPE(QuestRoammingData)

void QuestRoammingData::ClearQuestCategory(QuestCategoryType categoryType) {
  for (QuestCategoryUserData& category : categorys) {
    if (category.categoryType != categoryType) continue;
    // Whoever shows the quests still holds them.
    for (QuestUserData& quest : category.quests) quest.Reset();
  }
  PlayerData::Manager().QuestRoammingData.Save();
}
