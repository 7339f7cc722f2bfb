/*
 * Sums a hero's stats from separate sources: level and stars, promotions, equipment, masteries and
 * the skill tree. AddTo runs them in that order, starting with the base values that the others
 * build on. Each contribution is wrapped on its own, so one with bad data does not take the others
 * with it.
 */
#include "combat/heroes/hero_build.h"

#include <map>

#include "combat/attributes/agent_attributes.h"
#include "combat/heroes/item_bonuses.h"
#include "combat/heroes/mastery_bonus.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/mastery/mastery_table.h"
#include "domain/items/item_state.h"
#include "platform/core/log.h"

namespace {

/// Skill trees give speed in tenths.
constexpr float kSpeedDivisor = 10;

const HeroUpgradeConfig& Upgrades() { return *ConfigUtils::GetDatabase<HeroUpgradeConfig>(); }

void Contribute(const std::function<void()>& add) { Guarded("summing a hero's stats", add); }

}  // namespace

void HeroBuild::AddTo(IAgentAttributes& stats) const {
  Contribute([&] { SetBaseStats(stats); });
  for (const Promotion& promotion : Promotions) {
    Contribute([&] { PromoteStat(stats, promotion); });
  }
  for (const Piece& piece : Equipment) {
    Contribute([&] { AddEquipment(stats, piece); });
  }
  using enum MasteryType;
  // These masteries add a stat of their own. The ones for equipment are left to GetBonusMastery,
  // which scales single pieces.
  for (const auto type :
       {HealthIncrement, DamageIncrement, DeffenseAgainstMelee, DeffenseAgainstRange, CoinIncrement}) {
    Contribute([&] { CheckAndAddMasteryAttribute(stats, type); });
  }
  CheckAndAddSkillTree(stats);
}

void HeroBuild::SetBaseStats(IAgentAttributes& stats) const {
  const float attack = Upgrades().GetBaseAttack(Hero.HeroId, Hero.HeroStar, Hero.HeroLevel);
  const float health = Upgrades().GetBaseMaxHealth(Hero.HeroId, Hero.HeroStar, Hero.HeroLevel);
  stats.OverrideBase(AttributeType::Attack, attack, true);
  stats.OverrideBase(AttributeType::HealthMax, health, true);
}

void HeroBuild::PromoteStat(IAgentAttributes& stats, const Promotion& promotion) {
  // The bonuses are reached at levels 9, 19, 29 and so on. Level 25 passes the first two and stops
  // at the third. The threshold rises before the filter below, because a skipped bonus still takes
  // up its step.
  int threshold = 9;
  for (const auto& bonus : Upgrades().promoteBonusStats.at(promotion.heroId).HeroPromoteBonusStatItem) {
    if (promotion.level < threshold) break;
    threshold += 10;
    // Without a value for forAllHeroes both kinds of bonus pass; with one, only the matching kind
    // does.
    if (promotion.forAllHeroes.value_or(bonus.isAllHero) != bonus.isAllHero) continue;
    stats.AttachBaseModifier(MakeModifier(bonus.attributeType, bonus.operation, bonus.value, "Promote Stat Hero All"),
                             true);
  }
}

float HeroBuild::GetBonusMastery(ItemState& item, int level, const MasteryLevels& levelOf) {
  static const std::map<EquipmentType, MasteryType> kMasteries{
      {EquipmentType::Weapon, MasteryType::WeaponATK},
      {EquipmentType::Armor, MasteryType::EquipmentHP},
      {EquipmentType::Glove, MasteryType::StatEquipmentSlot34}};
  const auto mastery = kMasteries.find(item.Definition().equipmentType);
  if (mastery == kMasteries.end()) return 0;
  // A base stat of 200 with a mastery of 15 percent adds 30.
  return item.GetBaseStatLevel(level) * (MasteryBonus::StatAt(mastery->second, levelOf(mastery->second)) / 100);
}

void HeroBuild::AddEquipment(IAgentAttributes& stats, const Piece& piece) const {
  ItemState& item = *piece.item;
  item.InitCache(piece.level, true);
  // Stays 0 if the mastery cannot be worked out, and the piece then still gives its own stats.
  float mastery = 0;
  Contribute([&] { mastery = GetBonusMastery(item, piece.level, MasteryLevel); });
  ItemBonuses::Attach(stats, item.GetAttributeBase(piece.level, mastery), piece.item);
  ItemBonuses::AttachAffixes(stats, item, item.rarity);
}

void HeroBuild::CheckAndAddMasteryAttribute(IAgentAttributes& stats, MasteryType type) const {
  const int level = MasteryLevel(type);
  if (level < 1) return;
  const MasteryItemData* row = ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetMasteryItemData(type);
  if (!row) return Log::Error("The mastery {} has no row", type);
  const auto preset = row->GetAttribute(level);
  // The amount comes from MasteryBonus, replacing the one in the row's preset. It has to be set
  // before the modifier is attached.
  preset->amount = MasteryBonus::StatAt(type, level);
  stats.AttachModifier(preset, true, "Mastery: " + fmt::format("{0}: {1} ({2})", type, preset->amount, level));
}

const SkillTreeItem& HeroBuild::SkillNode(int heroId, int node) {
  const HeroStarConfig* tree = Upgrades().GetHeroStarConfig(heroId);
  const SkillTreeItem* item = tree ? tree->GetSkillTreeItem(node) : nullptr;
  // Throws instead of returning null; the caller wraps each node, so the nodes after it are still
  // added.
  if (!item) throw std::out_of_range(fmt::format("Hero {} has no skill node {}", heroId, node));
  return *item;
}

void HeroBuild::AddSkillNode(IAgentAttributes& stats, const SkillTreeItem& node, std::string source) {
  // A movement speed of 5 in the tree is added as 0.5; other stats go in unchanged.
  const float value = node.attributeType == AttributeType::MovementSpeed ? node.value / kSpeedDivisor : node.value;
  ItemBonuses::Attach(stats, MakeModifier(node.attributeType, node.operation, value, std::move(source)));
}

void HeroBuild::CheckAndAddSkillTree(IAgentAttributes& stats) const {
  // SkillTree is a count, so 3 covers nodes 0, 1 and 2. Nodes of another type than Stat add
  // nothing here.
  for (int id = 0; id < Hero.SkillTree; ++id) {
    Contribute([&] {
      const SkillTreeItem& node = SkillNode(Hero.HeroId, id);
      if (node.skillTreeType == SkillTreeType::Stat) AddSkillNode(stats, node, fmt::format("{}", node.skillTreeType));
    });
  }
}
