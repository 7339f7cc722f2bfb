#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/event_types.h"

/// The pages of one rules popup.
struct RuleConfig {
  /// Pages count from 1.
  std::string PageTitle(int page) const;
  std::string PageText(int page) const;

  RuleType ruleType = RuleType::None;
  int amount = 0;         // of pages
  std::string ruleTitle;  // key stems in the "common" table, to which the page's number is added
  std::string ruleDecription;
  std::vector<std::string> strKey;  // "table/key" texts that fill the pages' places
  FIELDS(RuleConfig, ruleType, amount, ruleTitle, ruleDecription, strKey)
};

/// The rules of the events and modes, as told to the player.
class RuleScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& check) const override;

  /// Null when there is no such row.
  const RuleConfig* GetRule(RuleType ruleType) const { return _cacheRules.Find(ruleType); }

  std::vector<RuleConfig> rules;

 private:
  RowIndex<RuleType, RuleConfig> _cacheRules{Duplicates::KeepFirst};
  FIELDS(RuleScriptableObject, rules)
};
