/*
 * Builds game passes out of spreadsheet rows and finds them by type. A row travels down from
 * category to group to level; each stage takes over its own fields and finds or adds the child
 * that the row names. Several rows can therefore fill in one level, and fields left blank keep
 * what an earlier row set.
 */
#include "config/passes/game_pass_table.h"

#include <algorithm>
#include <array>

#include "config/core/row_queries.h"
#include "config/core/table_check.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(GamePassScriptableObject)

void GamePassLevelConfig::Convert(const GamePassLevelConfigCsv& row) {
  // The order matters, as a reward finds its lane by its position in the row.
  const std::array lanes{&rewardsFree, &rewardsPremium, &rewardsPremium2};
  for (size_t lane = 0; lane < std::min(lanes.size(), row.rewards.size()); ++lane) {
    // Rewards are appended, so a second row for the level adds to its lanes, and converting the
    // same row twice would double them. A quantity of 0 leaves the lane as it is without shifting
    // the others.
    if (row.rewards[lane].quantity > 0) lanes[lane]->push_back(row.rewards[lane].GetBaseItem());
  }
  if (row.exp > 0) exp = row.exp;
}

void GamePassLevelConfig::AfterLoad() const {
  for (const ItemList* lane : {&rewardsFree, &rewardsPremium, &rewardsPremium2}) {
    for (const ItemPtr& item : *lane) {
      if (item) NoteItemForTableCheck(item->ItemType, item->DbKey, item->BranchType);
    }
  }
}

GamePassLevelConfig& GamePassGroupConfig::GetOrCreateItem(int level) {
  return FindOrAddRow(levels, &GamePassLevelConfig::level, level);
}

void GamePassGroupConfig::Convert(const GamePassLevelConfigCsv& row) {
  if (!row.productId.empty()) productId = row.productId;
  if (!row.productId2.empty()) productId2 = row.productId2;
  GetOrCreateItem(row.level).Convert(row);
}

GamePassGroupConfig& GamePassCategoryConfig::GetOrCreateGroup(int groupId) {
  return FindOrAddRow(group, &GamePassGroupConfig::groupId, groupId);
}

void GamePassCategoryConfig::Convert(const GamePassLevelConfigCsv& row) {
  // EventLottery is also what a row holds when its type was left out, so it never overwrites the
  // type already set.
  if (row.categoryType > GamePassCategoryType::EventLottery) categoryType = row.categoryType;
  GetOrCreateGroup(row.groupId).Convert(row);
}

std::shared_ptr<GamePassCategoryConfig> GamePassScriptableObject::GetCategory(GamePassCategoryType type) const {
  switch (type) {
    case GamePassCategoryType::EventLottery:
      return eventLottery;
    case GamePassCategoryType::EventGoldMineX2:
      return eventGoldMineX2;
    case GamePassCategoryType::BattlePassNormal:
      return battlePassNormal;
  }
  return nullptr;
}

std::shared_ptr<GamePassCategoryConfig> GamePassScriptableObject::GetOrCreate(GamePassCategoryType type) const {
  if (auto category = GetCategory(type)) return category;
  return std::make_shared<GamePassCategoryConfig>(GamePassCategoryConfig{.categoryType = type});
}

void GamePassScriptableObject::CheckRules(TableRules& rules) const {
  for (const GamePassCategoryType type : EnumValues<GamePassCategoryType>()) {
    // A missing pass comes back as an empty one, so it fails the next rule instead of being
    // dereferenced as null.
    const auto pass = GetOrCreate(type);
    rules.Require(pass->categoryType == type && !pass->group.empty(), "the {} pass is missing", type);
    for (const GamePassGroupConfig& group : pass->group) {
      rules.Require(!group.levels.empty() && std::ranges::is_sorted(group.levels, {}, &GamePassLevelConfig::exp),
                    "group {} of the {} pass needs levels of rising experience", group.groupId, type);
    }
  }
  rules.Require(rewardLoopBattlePassNormal && expRequiredBattlePassNormal > 0, "the extra reward is incomplete");
}
