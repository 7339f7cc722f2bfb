/*
 * Answers what a hero's level, star and skill tree nodes amount to, and checks the tables behind
 * those answers. Many getters use a hero id or star directly as an index, so the check ties the
 * per-hero lists to the hero collection's size and order. Tree nodes are instead found by id
 * across all stars, and the passive's level follows from the unlocked nodes.
 */
#include "config/heroes/hero_upgrade_table.h"

#include <algorithm>

#include "config/core/config_constants.h"
#include "config/core/localize_utils.h"
#include "config/core/table_rules.h"
#include "config/heroes/hero_collection.h"

REGISTER_TYPE(HeroUpgradeConfig)

namespace {

// Stars count from 0 up to and including the maximum, hence one more entry.
constexpr int kStars = ConfigConstants::HeroStarMax + 1;

}  // namespace

HeroStarConfig::HeroStarConfig() {
  // Each entry's position equals its star, which `AddData` relies on when it indexes by star.
  for (int star = 0; star < kStars; ++star) starItems.push_back({star});
}

const SkillTreeItem* HeroStarConfig::GetSkillTreeItem(int skillTreeId) const {
  const HeroStarItem* star = GetStarItemBySkillTreeId(skillTreeId);
  return star ? star->GetSkillTree(skillTreeId) : nullptr;
}

const HeroStarItem* HeroStarConfig::GetStarItemBySkillTreeId(int skillTreeId) const {
  for (const HeroStarItem& star : starItems) {
    if (star.GetSkillTree(skillTreeId)) return &star;
  }
  return nullptr;
}

int HeroStarConfig::GetCurrentLevelPassive(int levelSkillTree) const {
  // Walks back from the last unlocked node, so the latest `PassiveLevel` node wins. With 5 nodes
  // unlocked it tries ids 4 down to 0; with 0 it goes straight to -1.
  for (int id = levelSkillTree - 1; id >= 0; --id) {
    const SkillTreeItem* node = GetSkillTreeItem(id);
    if (!node) throw std::out_of_range(fmt::format("The skill tree of hero {} has no node {}", heroId, id));
    if (node->skillTreeType == SkillTreeType::PassiveLevel) return static_cast<int>(node->value);
  }
  return -1;
}

void HeroStarConfig::AddData(const HeroStarConfig& other) {
  // Indexes by the star each entry names, so the other tree's order does not matter, but a star
  // without an entry here throws.
  for (const HeroStarItem& star : other.starItems) starItems.at(star.star).AddSkillTree(star.skillTree);
}

std::string HeroPassiveItem::GetLocalizeName() const { return LocalizeUtils::GetLocalizeHero(name); }

std::string HeroPassiveItem::GetLocalizeDescription(int passiveLevel) const {
  // A level of -1, meaning no passive node yet, throws here, so callers must raise it to 0 first.
  return LocalizeUtils::GetLocalizeHero(description, {level.at(passiveLevel), value_y});
}

void HeroUpgradeConfig::CheckRules(TableRules& rules) const {
  rules.Covers("cost", cost, ConfigConstants::MaxLevelHero);
  rules.Numbered("cost", cost, &HeroUpgradeCost::level);
  for (const HeroUpgradeCost& step : cost) {
    // Leaving level 8, 18 or 28 is a promotion, which matches bonus i starting at level 10 i + 9.
    const bool isPromotion = step.level % 10 == 8;
    rules.Require((isPromotion ? step.elementalShard : step.medal) == 0, "level {} takes {}", step.level,
                  isPromotion ? "elements, though it is a promotion" : "medals");
  }
  rules.Covers("costStarUp", costStarUp, ConfigConstants::HeroStarMax);
  rules.Covers("costSkillTreeUp", costSkillTreeUp, ConfigConstants::HeroSkillTreeMax + 1);

  const size_t heroCount = GetDatabase<HeroCollection>()->heroes.size();
  const auto onePerHero = [&](std::string_view list, const auto& rows, auto heroOf) {
    rules.Covers(list, rows, heroCount);
    rules.Numbered(list, rows, heroOf);
  };
  onePerHero("baseStats", baseStats, &HeroBaseStat::heroId);
  onePerHero("statPerLevel", statPerLevel, &HeroBaseStat::heroId);
  onePerHero("promoteBonusStats", promoteBonusStats, &HeroPromoteBonusStat::heroId);
  onePerHero("stars", stars, &HeroStarConfig::heroId);
  onePerHero("passive", passive, &HeroPassiveItem::id);

  for (const auto* list : {&baseStats, &statPerLevel}) {
    for (const HeroBaseStat& row : *list) {
      rules.Covers("attack", row.attack, kStars);
      rules.Covers("hp", row.hp, kStars);
    }
  }
  for (const HeroStarConfig& tree : stars) {
    rules.Covers("starItems", tree.starItems, kStars);
    rules.Numbered("starItems", tree.starItems, &HeroStarItem::star);
    const HeroPassiveItem& skill = passive.at(tree.heroId);
    rules.Text("hero", skill.name);
    rules.Text("hero", skill.description);
    // Counts unlocked nodes, not ids: ids 0 to the maximum make one more node than the maximum.
    // Each count first looks up id `nodes - 1`, so a gap in the tree throws from this loop.
    for (int nodes = 0; nodes <= ConfigConstants::HeroSkillTreeMax + 1; ++nodes) {
      // Before the first passive node the level is -1, which counts as 0, so even then the skill
      // needs one value.
      rules.Require(std::max(0, tree.GetCurrentLevelPassive(nodes)) < std::ssize(skill.level),
                    "the passive of hero {} has no value at {} nodes", tree.heroId, nodes);
    }
  }
}

float HeroUpgradeConfig::GetBaseAttack(int heroId, int star, int level) const {
  // The star picks both the base and the growth: base 100 with growth 5 gives 115 at level 3, and
  // level 0 gives the base alone.
  return static_cast<float>(baseStats.at(heroId).attack.at(star) + level * statPerLevel.at(heroId).attack.at(star));
}

float HeroUpgradeConfig::GetBaseMaxHealth(int heroId, int star, int level) const {
  return static_cast<float>(baseStats.at(heroId).hp.at(star) + level * statPerLevel.at(heroId).hp.at(star));
}

const SkillStatInfo* HeroUpgradeConfig::GetSkillStatInfo(int heroId, int id) const {
  // Matches both parts of the key, as an id alone may recur for another hero.
  return FindRow(skillInfo, [](const auto& row) { return std::pair(row.heroId, row.id); }, std::pair(heroId, id));
}

void HeroUpgradeConfig::Fit(int heroId, int& star, int& skillTree) const {
  const HeroStarConfig* tree = GetHeroStarConfig(heroId);
  // Counts ids upward from 0 and stops at the first gap. A tree with ids 0 to 4 has 5 nodes, so a
  // recorded 9 becomes 5; without a tree it becomes 0.
  int nodes = 0;
  while (tree && tree->GetSkillTreeItem(nodes)) ++nodes;
  // The hero itself must be in `baseStats`, or this throws.
  star = std::clamp(star, 0, static_cast<int>(baseStats.at(heroId).attack.size()) - 1);
  skillTree = std::clamp(skillTree, 0, nodes);
}
