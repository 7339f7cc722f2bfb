#pragma once

#include <string>
#include <vector>

#include "config/attributes/attribute.h"
#include "config/core/table.h"

/// What a node of a hero's skill tree gives.
ENUM(SkillTreeType, PassiveLevel, DropEquipment, Stat = 3)

/// The behaviour of a hero's passive skill.
ENUM(HeroSkillPassiveType, IncrementDeferenceInTime, RegenRageStartRoom, IncreamentDeferenceLowRage,
     RegenRageTakeDamage, IncreamentRageDealDamage, RegenRageWhenKillEnemy)

/// One hero's attack and health, by star.
struct HeroBaseStat {
  int heroId = 0;
  std::vector<int> attack;
  std::vector<int> hp;
  FIELDS(HeroBaseStat, heroId, attack, hp)
};

/// The price of leaving one hero level. A promotion takes medals in place of element shards.
struct HeroUpgradeCost {
  int level = 0;
  int coin = 0;
  int elementalShard = 0;
  int medal = 0;
  FIELDS(HeroUpgradeCost, level, coin, elementalShard, medal)
};

/// The bonus of one promotion.
struct HeroPromoteBonusStatItem : StatConfig {
  bool isAllHero = false;
  FIELDS(HeroPromoteBonusStatItem, isAllHero)
};

/// One hero's promotion bonuses. Bonus i applies from level 10 i + 9 on.
struct HeroPromoteBonusStat {
  int heroId = 0;
  std::vector<::HeroPromoteBonusStatItem> HeroPromoteBonusStatItem;
  FIELDS(HeroPromoteBonusStat, heroId, HeroPromoteBonusStatItem)
};

/// A node of a skill tree. A `PassiveLevel` node holds the passive's new level in `value`.
struct SkillTreeItem : StatConfig {
  int skillTreeId = 0;  // counts through the whole tree, in the order of unlocking
  SkillTreeType skillTreeType = SkillTreeType::PassiveLevel;
  FIELDS(SkillTreeItem, skillTreeId, skillTreeType)
};

/// The nodes that one star opens.
struct HeroStarItem {
  const SkillTreeItem* GetSkillTree(int skillTreeId) const {
    return FindRow(skillTree, &SkillTreeItem::skillTreeId, skillTreeId);
  }
  void AddSkillTree(const std::vector<SkillTreeItem>& datas) {
    skillTree.insert(skillTree.end(), datas.begin(), datas.end());
  }

  int star = 0;
  std::vector<SkillTreeItem> skillTree;
  FIELDS(HeroStarItem, star, skillTree)
};

/// One hero's skill tree, by star. It starts with an empty entry for every star.
struct HeroStarConfig {
  HeroStarConfig();

  const HeroStarItem& GetStarItemByStarId(int star) const { return starItems.at(star); }
  // Null when the tree has no such node.
  const SkillTreeItem* GetSkillTreeItem(int skillTreeId) const;
  const HeroStarItem* GetStarItemBySkillTreeId(int skillTreeId) const;
  /// The passive's level with so many nodes unlocked, or -1 for none. Throws past the end of the tree.
  int GetCurrentLevelPassive(int levelSkillTree) const;
  /// Appends the other tree's nodes, star by star.
  void AddData(const HeroStarConfig& other);

  int heroId = 0;
  std::vector<HeroStarItem> starItems;
  FIELDS(HeroStarConfig, heroId, starItems)
};

/// One hero's passive skill.
struct HeroPassiveItem {
  std::string GetLocalizeName() const;
  std::string GetLocalizeDescription(int passiveLevel) const;

  int id = 0;  // the hero's
  HeroSkillPassiveType heroSkillPassiveType = HeroSkillPassiveType::IncrementDeferenceInTime;
  std::vector<float> level;  // its value, by passive level
  float value_y = 0;
  std::string name;         // keys in the "hero" table
  std::string description;  // {0} is the value and {1} is `value_y`
  FIELDS(HeroPassiveItem, id, heroSkillPassiveType, level, value_y, name, description)
};

/// A line of the skill screen. The texts are keys in the "hero" table, and an empty name hides its half.
struct SkillStatInfo {
  int heroId = 0;
  int id = 0;
  std::string activeName;
  std::string activeStat;
  std::string passiveName;
  int passiveStat = 0;       // 0 shows the passive's value, anything else its `value_y`
  std::string passiveParam;  // the unit after that number
  FIELDS(SkillStatInfo, heroId, id, activeName, activeStat, passiveName, passiveStat, passiveParam)
};

/// How heroes grow with levels, promotions, stars and skills, and what each step costs. The per-hero lists are in the
/// order of the hero ids.
class HeroUpgradeConfig : public BaseDatabaseScriptableObject {
 public:
  void CheckRules(TableRules& rules) const override;

  float GetBaseAttack(int heroId, int star, int level) const;
  float GetBaseMaxHealth(int heroId, int star, int level) const;

  // Null when there is no such row.
  const HeroStarConfig* GetHeroStarConfig(int heroId) const { return FindRow(stars, &HeroStarConfig::heroId, heroId); }
  const HeroPassiveItem* GetHeroPassiveItem(int heroId) const { return FindRow(passive, &HeroPassiveItem::id, heroId); }
  const SkillStatInfo* GetSkillStatInfo(int heroId, int id) const;
  /// Brings what a record says of a hero that the tables know within what they have.
  void Fit(int heroId, int& star, int& skillTree) const;

  std::vector<HeroBaseStat> baseStats;
  std::vector<HeroBaseStat> statPerLevel;
  std::vector<HeroUpgradeCost> cost;  // by the current level
  std::vector<HeroPromoteBonusStat> promoteBonusStats;
  std::vector<HeroStarConfig> stars;
  std::vector<int> costStarUp;       // the hero's shards, by the current star
  std::vector<int> costSkillTreeUp;  // dragon scales, by node
  std::vector<HeroPassiveItem> passive;
  std::vector<SkillStatInfo> skillInfo;
  FIELDS(HeroUpgradeConfig, baseStats, statPerLevel, cost, promoteBonusStats, stars, costStarUp, costSkillTreeUp,
         passive, skillInfo)
};
