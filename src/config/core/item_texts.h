#pragma once

#include <string>

#include "config/core/localize_utils.h"

class BaseItem;

/// The names and descriptions of items. The string tables hold exactly the keys that these rules make.
namespace LocalizeUtils {

/// Title and description throw for a hero or a random list that its table lacks.
std::string GetTitle(const BaseItem& item);
std::string GetDescription(const BaseItem& item);

/// The key of an item's name in the "item" table.
std::string GetItemType(ItemType itemType, int id);
/// The key of a summon key's name; empty for a summon without keys.
std::string GetGachaBoxType(int boxType);
std::string GetLocalizeItem(ItemType itemType, int id);
std::string GetLocalizeItem(const BaseItem& item);

std::string GetSkillPassiveName(int heroId);
/// As it stands with so many nodes of the skill tree unlocked.
std::string GetSkillPassiveDescription(int heroId, int levelSkillTree);
/// The name of a summon.
std::string GetCheatName(int boxType);
/// The name of a kind of summon drop; for a plain item, that item's.
std::string GetGachaType(int gachaType, const BaseItem& item);

}  // namespace LocalizeUtils
