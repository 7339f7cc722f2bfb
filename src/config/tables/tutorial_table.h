#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"

/// A battle tutorial. Raising its version plays it again for everyone.
struct TutorialConfigItem {
  std::string key;
  std::string description;
  int version = 0;
  FIELDS(TutorialConfigItem, key, description, version)
};

/// The tutorials with which the player's record is brought in line at boot.
class TutorialContainer : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  std::vector<TutorialConfigItem> config;
  FIELDS(TutorialContainer, config)
};
