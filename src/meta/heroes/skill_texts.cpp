/*
 * Builds the skill texts that several windows share, from the upgrade table and the player's
 * record, so that levels and bonuses read the same in each.
 */
#include "meta/heroes/skill_texts.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "foundation/helpers/number_extensions.h"
#include "ui/framework/utils/text_utils.h"

namespace {

// The node with this id gets the "all heroes" note behind its text.
constexpr int kNodeForAllHeroes = 15;

const HeroUpgradeConfig& Table() { return *ConfigUtils::GetDatabase<HeroUpgradeConfig>(); }

}  // namespace

// The table's answer is raised to 0 if it is lower, because callers use the level as an index.
int SkillTexts::PassiveLevel(int heroId) {
  const int bought = PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId).SkillTree;
  return std::max(Table().GetHeroStarConfig(heroId)->GetCurrentLevelPassive(bought), 0);
}

std::string SkillTexts::DescribeBonus(const StatConfig& bonus) {
  return Utils::GetStatBonus(
      LocalizeUtils::GetAttribute(bonus.attributeType), NumberExtensions::FormatNumber(bonus.value),
      AttributeExtensions::IsAttributePercent(bonus.attributeType, bonus.operation), Utils::ColorGreen);
}

std::string SkillTexts::DescribeNode(const SkillTreeItem& node, int heroId) {
  std::string text;
  // For such a node `value` is not a bonus but the passive's level, counted from 0. Types that
  // match neither branch leave the text empty.
  if (node.skillTreeType == SkillTreeType::PassiveLevel) {
    text = Table().GetHeroPassiveItem(heroId)->GetLocalizeDescription(static_cast<int>(node.value));
  } else if (node.skillTreeType == SkillTreeType::Stat) {
    text = node.attributeType == AttributeType::BonusEquipmentDrop
               ? LocalizeUtils::GetLocalizeHero("drop_equipment", {node.value})
               : DescribeBonus(node);
  }
  if (node.skillTreeId != kNodeForAllHeroes) return text;
  return Format("{0} ({1})", text, LocalizeUtils::GetLocalizeHero("all_hero"));
}
