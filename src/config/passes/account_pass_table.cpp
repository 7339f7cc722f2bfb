/*
 * Fills, queries and checks level passes, which nest as groups of levels, lanes by product and
 * milestones by level. The GetOrCreate methods find or add one row at each depth, so a pass can be
 * built up step by step. CheckPass enforces the ascending order that FindGroup and
 * GetMaxLevelCanShowActive need, as both stop at the first row that fits.
 */
#include "config/passes/account_pass_table.h"

#include "config/core/row_queries.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(AccountPassScriptableObject)
REGISTER_TYPE(AllPassScriptableObject)

namespace {

// Appending to the caller's list lets a group gather all its lanes before like items are merged
// once.
void AppendRewards(const AccountPassColConfigData& lane, ItemList& items) {
  for (const AccountPassRowConfigData& milestone : lane.Milestone) items.push_back(milestone.Reward.GetBaseItem());
}

void CheckPass(std::string_view name, const AccountPassConfigData& pass, TableRules& rules) {
  rules.Covers(name, pass.Groups, 1);
  // Starting at -1 allows a first group from level 0. Each later group must start above the
  // previous end: after 0 to 10, a start at 10 fails, while 11 or 15 passes, so gaps are allowed.
  int lastLevel = -1;
  for (const AccountPassGroupConfigData& group : pass.Groups) {
    rules.Require(lastLevel < group.FromLevel && group.FromLevel <= group.ToLevel, "{}: group {} is out of order", name,
                  group.GroupId);
    lastLevel = group.ToLevel;
    for (const AccountPassColConfigData& lane : group.Datas) {
      rules.Ascending(name, lane.Milestone, &AccountPassRowConfigData::Level);
      for (const AccountPassRowConfigData& milestone : lane.Milestone) {
        rules.Require(group.FromLevel <= milestone.Level && milestone.Level <= group.ToLevel,
                      "{}: level {} lies outside group {}", name, milestone.Level, group.GroupId);
      }
    }
  }
}

}  // namespace

AccountPassRowConfigData& AccountPassColConfigData::GetOrCreateLevel(int level) {
  return FindOrAddRow(Milestone, &AccountPassRowConfigData::Level, level);
}

ItemList AccountPassColConfigData::GetTotalReward() const {
  ItemList items;
  AppendRewards(*this, items);
  return BaseItemExtensions::CombineBaseItem(items);
}

int AccountPassColConfigData::GetMaxLevelCanShowActive(int currentLevel) const {
  int reached = -1;
  for (const AccountPassRowConfigData& milestone : Milestone) {
    // With milestones at 5, 10 and 15, level 3 returns -1, and level 12 stops at 15 and returns
    // 10.
    if (milestone.Level > currentLevel) return reached;
    reached = milestone.Level;
  }
  // No milestone lies ahead, or the lane is empty. Level 15 in that example ends here, so the last
  // milestone is never returned.
  return -1;
}

AccountPassColConfigData& AccountPassGroupConfigData::GetOrCreateCol(const std::string& productId) {
  return FindOrAddRow(Datas, &AccountPassColConfigData::productId, productId);
}

ItemList AccountPassGroupConfigData::GetTotalReward() const {
  ItemList items;
  for (const AccountPassColConfigData& lane : Datas) AppendRewards(lane, items);
  return BaseItemExtensions::CombineBaseItem(items);
}

int AccountPassConfigData::FindGroup(int level) const {
  for (const AccountPassGroupConfigData& group : Groups) {
    // Only the upper end is compared, so a level in a gap belongs to the next group: with groups 1
    // to 10 and 15 to 20, level 12 gets the second.
    if (group.ToLevel >= level) return group.GroupId;
  }
  return Groups.at(Groups.size() - 1).GroupId;
}

AccountPassGroupConfigData& AccountPassConfigData::GetOrCreate(int groupId) {
  return FindOrAddRow(Groups, &AccountPassGroupConfigData::GroupId, groupId);
}

void AccountPassScriptableObject::CheckRules(TableRules& rules) const { CheckPass("Config", Config, rules); }

const AccountPassConfigData* AllPassScriptableObject::GetBasePassConfig(BasePassType passType) const {
  if (passType == BasePassType::Campaign) return &Campaign;
  return passType == BasePassType::Tower ? &Tower : nullptr;
}

void AllPassScriptableObject::CheckRules(TableRules& rules) const {
  CheckPass("Tower", Tower, rules);
  CheckPass("Campaign", Campaign, rules);
  CheckPass("LaterWorlds", LaterWorlds, rules);
}
