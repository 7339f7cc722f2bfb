#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "domain/records/entry_list.h"

struct TutorialConfigItem;

/// Whether one lesson was finished, and in which version.
struct TutorialDataId {
  std::string key;
  bool isCompleted = false;
  int version = 0;
  FIELDS(TutorialDataId, key, isCompleted, version)
};

/// The lessons that are given in battle.
struct TutorialData {
  /// Brings the list in line with the table. A lesson whose version has risen is given again.
  void Append(const std::vector<TutorialConfigItem>& rows);
  /// Does nothing for a key that the table lacks.
  void MarkAsCompleted(std::string_view key);
  bool IsCompleted(std::string_view key) const;

  std::optional<EntryList<TutorialDataId>> tutorialDataIds;  // none before the first `Append`
  FIELDS(TutorialData, tutorialDataIds)
};
