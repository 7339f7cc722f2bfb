/*
 * Keeps the list of battle lessons in step with the config table and records which are finished.
 * Append builds or updates the list, and MarkAsCompleted calls it if there is none yet.
 */
#include "domain/records/tutorial_record.h"

#include "config/core/config_utils.h"
#include "config/tables/tutorial_table.h"

REGISTER_TYPE(TutorialData)

void TutorialData::Append(const std::vector<TutorialConfigItem>& rows) {
  if (!tutorialDataIds) tutorialDataIds.emplace();
  for (const TutorialConfigItem& row : rows) {
    TutorialDataId& lesson = tutorialDataIds->FindOrAdd(&TutorialDataId::key, row.key, {.version = row.version});
    // Replacing the whole entry clears isCompleted: a finished lesson at version 1 is open again
    // when the row says 2, but stays finished at an equal or lower version.
    if (lesson.version < row.version) lesson = {.key = row.key, .version = row.version};
  }
  tutorialDataIds->RemoveIf(
      [&](const TutorialDataId& lesson) { return !FindRow(rows, &TutorialConfigItem::key, lesson.key); });
}

void TutorialData::MarkAsCompleted(std::string_view key) {
  if (!tutorialDataIds) Append(ConfigUtils::GetDatabase<TutorialContainer>()->config);
  if (TutorialDataId* lesson = tutorialDataIds->Find(&TutorialDataId::key, key)) lesson->isCompleted = true;
}

bool TutorialData::IsCompleted(std::string_view key) const {
  const TutorialDataId* lesson = tutorialDataIds ? tutorialDataIds->Find(&TutorialDataId::key, key) : nullptr;
  return lesson && lesson->isCompleted;
}
