#pragma once

#include "config/core/base_item.h"
#include "ui/framework/icons/sprites.h"

struct SkillTreeItem;

namespace Utils {

/// The picture of any item. It fails for a hero, a piece of equipment or a random list that its table lacks.
Task<Sprite> GetIcon(ItemType itemType, int id, std::string customPathIcon = {}, int branchType = 0);
inline Task<Sprite> GetIcon(const BaseItem& item) {
  return GetIcon(item.ItemType, item.DbKey, item.CustomPathIcon, item.BranchType);
}
inline Task<Sprite> GetIconCommon(ItemType itemType, int id, std::string customPathIcon = {}) {
  return GetIcon(itemType, id, std::move(customPathIcon));
}

/// The portrait. An unknown hero is logged and has none.
Sprite GetHeroIcon(int heroId);
Task<Sprite> GetHeroSkillIcon(int heroId);
Task<Sprite> GetIconSkillTree(SkillTreeItem config, int heroId);

}  // namespace Utils
